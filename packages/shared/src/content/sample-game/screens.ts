/*
 * Describes the sample's two screens as plain data: the title screen and the battle HUD. Small
 * helpers fill in the fields that widgets and layouts have in common, so the lists below give only
 * what differs.
 */
import { DEFAULT_SAMPLE_TITLE, PROJECT_SCHEMA_VERSION } from "../../model/engine";
import type { GuiLayout, GuiWidget } from "../../model/gui";

/**
 * Pixels on the 640 by 360 screen. All four are numbers, so the compiler does not notice a swapped
 * pair.
 */
type Place = readonly [x: number, y: number, width: number, height: number];

/**
 * The changes come after the empty defaults and override them. Only text, binding and action can
 * be changed this way.
 */
const widget = (
  id: string,
  type: GuiWidget["type"],
  name: string,
  [x, y, width, height]: Place,
  color: string,
  changes: Partial<Pick<GuiWidget, "text" | "binding" | "action">> = {},
): GuiWidget => ({
  id,
  type,
  name,
  x,
  y,
  width,
  height,
  text: "",
  binding: "",
  action: "none",
  ...changes,
  color,
});

/**
 * The widget places below are worked out for this size. A button 168 wide is centred at x 236,
 * since (640 - 168) / 2 = 236, and the buttons start 46 apart, which leaves 8 between them.
 */
const screen = (id: string, name: string, shown: GuiLayout["screen"], widgets: GuiWidget[]): GuiLayout => ({
  schemaVersion: PROJECT_SCHEMA_VERSION,
  id,
  name,
  screen: shown,
  width: 640,
  height: 360,
  widgets,
});

const IVORY = "#fff4d6";

/** The title screen and the battle HUD. */
export const createSampleScreens = (): GuiLayout[] => [
  screen("gui-title", `${DEFAULT_SAMPLE_TITLE} Title`, "title", [
    widget("title-background", "image", "Title Background", [0, 0, 640, 360], "#ffffff", {
      binding: "asset:asset-title-background",
    }),
    widget("title-logo", "image", "Game Logo", [80, 28, 480, 112], "#ffffff", {
      binding: "asset:asset-title-logo",
    }),
    widget("new-game", "button", "New Game", [236, 185, 168, 38], IVORY, {
      text: "New Game",
      action: "confirm",
    }),
    widget("continue", "button", "Continue", [236, 231, 168, 38], IVORY, {
      text: "Continue",
      binding: "save.hasAny",
      action: "load",
    }),
    widget("options", "button", "Options", [236, 277, 168, 38], IVORY, {
      text: "Options",
      action: "open-menu",
    }),
  ]),
  screen("gui-battle-hud", "Starter Battle HUD", "battle-hud", [
    widget("hud-panel", "panel", "Party Panel", [12, 288, 250, 62], "#1b2029", {
      binding: "asset:asset-gui-panel",
    }),
    widget("hud-name", "text", "Controlled Actor", [28, 297, 120, 18], IVORY, {
      text: "Tobble",
      binding: "party.controlled.name",
    }),
    widget("hud-hp", "hp-bar", "HP", [28, 321, 190, 12], "#c94f55", { binding: "party.controlled.hp" }),
    widget("hud-mp", "mp-bar", "MP", [28, 337, 190, 8], "#556fd2", { binding: "party.controlled.mp" }),
  ]),
];
