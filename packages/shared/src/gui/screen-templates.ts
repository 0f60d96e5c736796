/*
 * Builds GUI layouts for menu screens from a fixed table of templates drawn at 640 × 360. Creating
 * a layout looks up the screen's template, scales each widget to the wanted resolution and gives
 * the layout and its widgets new ids, so the table itself stays unchanged. Shared helpers for the
 * frame and the gauges fill the table, and the same style constants supply the look of widgets
 * that are added one at a time.
 */
import {
  ASSET_BINDING,
  type GuiLayout,
  type GuiScreen,
  type GuiWidget,
  GuiWidgetSchema,
  type GuiWidgetType,
} from "../model/gui";
import type { Resolution } from "../model/manifest";
import { createId } from "../model/record-ids";
import type { VisualTheme } from "../model/visual-theme";

/** A widget, in the template's coordinates of 640 × 360. */
type TemplateWidget = Pick<GuiWidget, "type" | "name" | "x" | "y" | "width" | "height"> &
  Partial<Pick<GuiWidget, "text" | "binding" | "color">>;

export interface ScreenTemplate {
  readonly screen: GuiScreen;
  readonly name: string;
  readonly description: string;
  readonly widgets: readonly TemplateWidget[];
}

const DESIGN_WIDTH = 640;
const DESIGN_HEIGHT = 360;

type Look = Partial<Pick<GuiWidget, "binding" | "color">>;

/**
 * These objects are spread into the templates, but `defaultWidgetStyle` returns them as they are,
 * so a caller must copy a look before changing it.
 */
const FRAME: Look = { color: "#c49b4e" };
const HP: Look = { binding: "party.controlled.hp", color: "#53c46b" };
const MP: Look = { binding: "party.controlled.mp", color: "#5b8cd6" };
/** In the battle HUD, the color fills the panel; in menus it only colors the border. */
const HUD_PANEL_COLOR = "#263042";

/**
 * Returns the binding and color of a widget that an author adds to a screen. They are the same as in the templates.
 */
export function defaultWidgetStyle(type: GuiWidgetType, screen: GuiScreen, theme?: VisualTheme): Look {
  switch (type) {
    case "hp-bar":
      return HP;
    case "mp-bar":
      return MP;
    case "panel": {
      if (screen !== "battle-hud") return FRAME;
      const picture = theme?.panelAssetId;
      // Without a theme picture the spread adds nothing, so the result has no `binding` key at
      // all.
      return { color: HUD_PANEL_COLOR, ...(picture && { binding: `${ASSET_BINDING}${picture}` }) };
    }
    default:
      return {};
  }
}

/** The frame, title and content area that every menu screen starts with. */
export function menuFrame(title: string, contentType: GuiWidgetType = "scroll-container"): TemplateWidget[] {
  // The content area keeps a margin of 24 on the left, right and bottom: 24 + 592 + 24 = 640 and
  // 52 + 284 + 24 = 360. Templates put this list first, so their own widgets start at index 3.
  return [
    {
      type: "panel",
      name: "Frame",
      x: 0,
      y: 0,
      width: DESIGN_WIDTH,
      height: DESIGN_HEIGHT,
      ...FRAME,
    },
    { type: "text", name: "Title", x: 24, y: 18, width: 400, height: 24, text: title, color: "#f0d071" },
    { type: contentType, name: "Content", x: 24, y: 52, width: 592, height: 284 },
  ];
}

/**
 * Both bars share x and size. In the inventory, x = 430 clears the title, which ends at 424, and
 * the MP bar ends at 34 + 10 = 44, just above the tab strip at 46.
 */
function gauges(x: number, hpY: number, mpY: number, width: number, height: number): TemplateWidget[] {
  return [
    { type: "hp-bar", name: "HP", x, y: hpY, width, height, ...HP },
    { type: "mp-bar", name: "MP", x, y: mpY, width, height, ...MP },
  ];
}

/**
 * A screen may appear only once: creating a layout takes the first match, so a second template for
 * the same screen would be listed but never used.
 */
const TEMPLATES: readonly ScreenTemplate[] = [
  {
    screen: "pause",
    name: "Pause Menu",
    description: "Framed root menu with the party summary along the bottom.",
    widgets: [
      ...menuFrame("Paused"),
      {
        type: "text",
        name: "Party summary",
        x: 24,
        y: 326,
        width: 592,
        height: 18,
        text: "",
        binding: "party.controlled.name",
        color: "#b9c9d4",
      },
    ],
  },
  {
    screen: "inventory",
    name: "Inventory",
    description: "Item list with a tab strip and the carrier’s vitals.",
    widgets: [
      ...menuFrame("Items"),
      { type: "tab-bar", name: "Categories", x: 24, y: 46, width: 592, height: 28 },
      ...gauges(430, 20, 34, 120, 10),
    ],
  },
  {
    screen: "equip",
    name: "Equip",
    description: "Slot list with the wearer’s portrait beside it.",
    widgets: [
      ...menuFrame("Equip"),
      { type: "portrait", name: "Portrait", x: 520, y: 60, width: 96, height: 96 },
    ],
  },
  {
    screen: "status",
    name: "Status",
    description: "Portrait, vitals, and the full stat sheet.",
    widgets: [
      ...menuFrame("Status"),
      { type: "portrait", name: "Portrait", x: 24, y: 56, width: 96, height: 96 },
      ...gauges(136, 84, 104, 180, 12),
    ],
  },
  {
    screen: "skills",
    name: "Skills",
    description: "Skill list with room for action-key bindings above it.",
    widgets: menuFrame("Skills"),
  },
  {
    screen: "quests",
    name: "Quest Log",
    description: "Quest list with state tabs.",
    widgets: [
      ...menuFrame("Quests"),
      { type: "tab-bar", name: "States", x: 24, y: 46, width: 592, height: 28 },
    ],
  },
  {
    screen: "save",
    name: "Save Slots",
    description: "Slot grid, two columns.",
    widgets: menuFrame("Save Game", "grid"),
  },
  { screen: "options", name: "Options", description: "Settings list.", widgets: menuFrame("Options") },
];

/** Returns the templates of one screen, or all of them. */
export function guiTemplatesFor(screen?: GuiScreen): ScreenTemplate[] {
  return TEMPLATES.filter((template) => screen === undefined || template.screen === screen);
}

/**
 * Creates a layout from the screen's template, scaled to the resolution. Returns undefined if the screen has no
 * template.
 */
export function createGuiLayoutFromTemplate(
  screen: GuiScreen,
  resolution: Resolution,
): GuiLayout | undefined {
  const template = TEMPLATES.find((candidate) => candidate.screen === screen);
  if (!template) return undefined;
  // Each axis has its own factor, so another aspect ratio stretches the widgets: at 640 × 480, a
  // title of 400 × 24 becomes 400 × 32.
  const scaleX = (value: number) => Math.round((value * resolution.width) / DESIGN_WIDTH);
  const scaleY = (value: number) => Math.round((value * resolution.height) / DESIGN_HEIGHT);
  // In each widget the spread comes first, so that the new id and the scaled numbers replace the
  // template's values. Sizes are at least 1 because rounding can give 0: a height of 10 becomes
  // 0.44 on a screen 16 pixels high. Parsing throws if a widget breaks the schema.
  return {
    schemaVersion: 1,
    id: createId("gui"),
    name: template.name,
    screen,
    width: resolution.width,
    height: resolution.height,
    widgets: template.widgets.map((widget) =>
      GuiWidgetSchema.parse({
        ...widget,
        id: createId("widget"),
        x: scaleX(widget.x),
        y: scaleY(widget.y),
        width: Math.max(1, scaleX(widget.width)),
        height: Math.max(1, scaleY(widget.height)),
      }),
    ),
  };
}
