/*
 * Describes screen layouts made of positioned widgets, and holds the lists of widget types,
 * actions and screens that they may use. A layout is parsed as a whole: each widget gets its
 * defaults, so drawing code can read `text`, `binding`, `action` and `color` without testing for
 * undefined. Two helpers interpret plain strings, namely a widget's picture binding and its type.
 */
import { z } from "zod";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const GUI_WIDGET_TYPES = [
  "panel",
  "text",
  "button",
  "image",
  "hp-bar",
  "mp-bar",
  "list",
  "icon",
  "portrait",
  "progress-bar",
  "list-item",
  "grid",
  "scroll-container",
  "tab-bar",
] as const;
export type GuiWidgetType = (typeof GUI_WIDGET_TYPES)[number];

/** The types of widgets that the running game draws. */
export const RUNTIME_SUPPORTED_WIDGET_TYPES = [
  "button",
  "hp-bar",
  "image",
  "list",
  "mp-bar",
  "panel",
  "text",
  "grid",
  "icon",
  "list-item",
  "portrait",
  "progress-bar",
  "scroll-container",
  "tab-bar",
] as const;

export const GUI_ACTIONS = [
  "none",
  "close",
  "confirm",
  "cancel",
  "open-menu",
  "save",
  "load",
  "call-event",
] as const;

const GUI_SCREENS = [
  "title",
  "main-menu",
  "battle-hud",
  "dialogue",
  "game-over",
  "victory",
  "custom",
  "pause",
  "inventory",
  "equip",
  "status",
  "skills",
  "quests",
  "save",
  "options",
] as const;
const GuiScreenSchema = z.enum(GUI_SCREENS);
export type GuiScreen = z.infer<typeof GuiScreenSchema>;

/** The prefix of a widget's binding to a picture. The asset id follows. */
export const ASSET_BINDING = "asset:";

export function parseAssetBinding(binding: string): string | undefined {
  // "asset: hero " gives "hero". A prefix followed by nothing or just spaces leaves an empty
  // string, which `||` turns into undefined, the same result as for a binding of another sort. The
  // id's form isn't checked.
  return binding.startsWith(ASSET_BINDING)
    ? binding.slice(ASSET_BINDING.length).trim() || undefined
    : undefined;
}

export const GuiWidgetSchema = z.object({
  id: IdentifierSchema,
  type: z.enum(GUI_WIDGET_TYPES),
  name: RecordNameSchema,
  x: z.number(),
  y: z.number(),
  width: z.number().positive(),
  height: z.number().positive(),
  text: z.string().default(""),
  binding: z.string().default(""),
  action: z.enum(GUI_ACTIONS).default("none"),
  color: HexColorSchema.default("#ffffff"),
});
export type GuiWidget = z.infer<typeof GuiWidgetSchema>;

export const GuiLayoutSchema = z.object({
  schemaVersion: z.literal(1),
  id: IdentifierSchema,
  name: RecordNameSchema,
  screen: GuiScreenSchema,
  width: z.int().min(1),
  height: z.int().min(1),
  widgets: z.array(GuiWidgetSchema),
});
export type GuiLayout = z.infer<typeof GuiLayoutSchema>;

export function isRuntimeSupportedWidgetType(kind: string): boolean {
  // The cast lets `includes` take an arbitrary string, since the constant's own type would accept
  // just the listed names.
  return (RUNTIME_SUPPORTED_WIDGET_TYPES as readonly string[]).includes(kind);
}
