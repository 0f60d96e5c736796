/*
 * Builds a small layout for the battle screen and recolors it later. Both widgets are measured
 * from the bottom edge, so they stay at the foot of the screen whatever height the resolution has.
 * A new layout starts with plain colors; applyRenaissanceArt then passes each layout of the
 * project to restyleBattleHud, which changes it in place.
 */
import { PROJECT_SCHEMA_VERSION } from "../../model/engine";
import type { GuiLayout } from "../../model/gui";
import type { Resolution } from "../../model/manifest";

export function createBattleHud({ width, height }: Resolution): GuiLayout {
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    id: "gui-battle-hud",
    name: "Battle HUD",
    screen: "battle-hud",
    width,
    height,
    widgets: [
      {
        id: "widget-hero-name",
        type: "text",
        name: "Hero Name",
        x: 16,
        y: height - 58,
        width: 120,
        height: 20,
        text: "Actor",
        binding: "party.controlled.name",
        action: "none",
        color: "#ffffff",
      },
      {
        id: "widget-hero-hp",
        type: "hp-bar",
        name: "Hero HP",
        x: 16,
        y: height - 34,
        width: 160,
        height: 12,
        text: "",
        binding: "party.controlled.hp",
        action: "none",
        color: "#53c46b",
      },
    ],
  };
}

/** Gives a battle HUD the colors and panel of the current art, in place. Does nothing to other screens. */
export function restyleBattleHud(layout: GuiLayout): void {
  if (layout.screen !== "battle-hud") return;
  for (const widget of layout.widgets) {
    if (widget.type === "text") widget.color = "#e8efda";
    else if (widget.type === "hp-bar") widget.color = "#9fcf95";
    else if (widget.type === "mp-bar") widget.color = "#78b9c6";
    else if (widget.type === "panel") {
      // Narrows a wide panel but never widens a narrow one. With a layout height of 360, the panel
      // spans 284 to 348, around the name at 302 and the HP bar at 326.
      widget.width = Math.min(widget.width, 215);
      widget.height = 64;
      widget.x = 12;
      widget.y = layout.height - 76;
    }
  }
}
