/*
 * Defines the project manifest and its nested settings for display, gameplay, accessibility and
 * equipment. Parsing runs from the manifest down through each group. Settings that older manifests
 * may lack have a default, while the others are required, so a new setting needs a default if
 * existing projects are to keep loading. Whole groups use `prefault`, which sends the default
 * through the schema as if it were input, so that inner defaults are filled in and each result
 * gets its own copy.
 */
import { z } from "zod";
import { HexColorSchema, IdentifierSchema, PointSchema, TimestampSchema } from "./identifiers";

export const ResolutionSchema = z.object({
  width: z.int().min(160).max(7680),
  height: z.int().min(90).max(4320),
});
export type Resolution = z.infer<typeof ResolutionSchema>;

export const SCREEN_TRANSITIONS = ["none", "fade", "wipe", "iris"] as const;

/** A transition that closes and opens the screen. Each half takes `durationMs`. */
export const ScreenTransitionSchema = z.object({
  style: z.enum(SCREEN_TRANSITIONS).default("fade"),
  durationMs: z.int().min(0).max(5000).default(280),
  color: HexColorSchema.default("#000000"),
});
export type ScreenTransition = z.infer<typeof ScreenTransitionSchema>;

/** The sky's tint at a time of day: 0 and 1 are midnight, 0.5 is noon. */
export const DayNightStopSchema = z.object({
  at: z.number().min(0).max(1),
  color: HexColorSchema,
  opacity: z.number().min(0).max(1),
});
type DayNightStop = z.infer<typeof DayNightStopSchema>;

/**
 * The four stops lie a quarter of a day apart. With `prefault` they are parsed anew for each
 * manifest, so changing a parsed stop doesn't change this list.
 */
export const DEFAULT_DAY_NIGHT_STOPS: DayNightStop[] = [
  { at: 0, color: "#0a1230", opacity: 0.55 },
  { at: 0.25, color: "#ff9d5c", opacity: 0.22 },
  { at: 0.5, color: "#ffffff", opacity: 0 },
  { at: 0.75, color: "#ff7a3c", opacity: 0.28 },
];

/**
 * With the defaults, a start time of 0.35 means 8:24, or 210 seconds into a day of 600. A day
 * length of 0 is also valid, so code that divides by it must handle that case. The list can't be
 * empty, so there is at least one stop to take a tint from.
 */
export const DayNightSettingsSchema = z.object({
  enabled: z.boolean().default(false),
  dayLengthSeconds: z.int().min(0).max(86_400).default(600),
  startTime: z.number().min(0).max(1).default(0.35),
  stops: z.array(DayNightStopSchema).min(1).max(12).prefault(DEFAULT_DAY_NIGHT_STOPS),
});

/**
 * The three `prefault` groups may be missing, and the other fields must be given. A missing
 * `battleTransition` becomes "iris", but one given without a style becomes "fade".
 */
export const DisplaySettingsSchema = z.object({
  resolution: ResolutionSchema,
  pixelPerfect: z.boolean(),
  integerScaling: z.boolean(),
  scalingMode: z.enum(["nearest", "bilinear"]),
  fullscreenMode: z.enum(["windowed", "fullscreen", "borderless"]),
  preserveAspectRatio: z.boolean(),
  letterbox: z.boolean(),
  backgroundColor: HexColorSchema,
  dayNight: DayNightSettingsSchema.prefault({}),
  mapTransition: ScreenTransitionSchema.prefault({}),
  battleTransition: ScreenTransitionSchema.prefault({ style: "iris" }),
});

/**
 * The last four numbers and the experience rate have defaults. `formationId` has none, so it stays
 * missing and readers must handle that.
 */
export const GameplaySettingsSchema = z.object({
  movementMode: z.enum(["four-direction", "eight-direction", "grid", "free"]),
  combatMode: z.enum(["on-map", "separate-arena"]),
  partyMode: z.enum(["single", "party"]),
  maxActiveParty: z.int().min(1).max(8),
  maxReserveParty: z.int().min(0).max(99),
  characterSwitching: z.boolean(),
  switchingCooldownMs: z.int().min(0).max(60_000),
  formationId: IdentifierSchema.optional(),
  reserveExperienceRate: z.number().min(0).max(1).default(0.5),
  maximumSimultaneousAttackers: z.int().min(1).max(12).default(2),
  parryWindowMs: z.int().min(0).max(2000).default(220),
  counterWindowMs: z.int().min(0).max(5000).default(1200),
  counterDamageMultiplier: z.number().min(1).max(10).default(1.75),
});
export type GameplaySettings = z.infer<typeof GameplaySettingsSchema>;

/** The defaults for players who haven't changed their options. */
export const AccessibilitySettingsSchema = z.object({
  textSpeed: z.int().min(0).max(100),
  screenShake: z.number().min(0).max(1),
  flashIntensity: z.number().min(0).max(1),
  uiScale: z.number().min(0.75).max(2),
  highContrast: z.boolean(),
  instantText: z.boolean(),
});
export type AccessibilitySettings = z.infer<typeof AccessibilitySettingsSchema>;

export const EquipSlotSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(60),
  acceptedItemCategories: z.array(z.enum(["weapon", "armor", "material", "battle", "field"])).min(1),
});
export type EquipSlot = z.infer<typeof EquipSlotSchema>;

/**
 * A weapon fits the first two slots. Armor fits all but the first, and material fits just the
 * accessory slot.
 */
export const DEFAULT_EQUIP_SLOTS: EquipSlot[] = [
  { id: "slot-weapon", name: "Weapon", acceptedItemCategories: ["weapon"] },
  { id: "slot-offhand", name: "Off Hand", acceptedItemCategories: ["weapon", "armor"] },
  { id: "slot-head", name: "Head", acceptedItemCategories: ["armor"] },
  { id: "slot-body", name: "Body", acceptedItemCategories: ["armor"] },
  { id: "slot-accessory", name: "Accessory", acceptedItemCategories: ["armor", "material"] },
];

/** Items of these categories are equipment and need an equip slot. */
export const EQUIPPABLE_ITEM_CATEGORIES = ["weapon", "armor"] as const;

/**
 * The starting ids are checked for form, not for whether the map or actor exists. Autosaving can't
 * be set below 15 seconds, so 0 isn't a way to turn it off. An empty slot list is kept as it is.
 */
const ProjectSettingsSchema = z.object({
  display: DisplaySettingsSchema,
  gameplay: GameplaySettingsSchema,
  accessibility: AccessibilitySettingsSchema,
  startingMapId: IdentifierSchema,
  startingPosition: PointSchema,
  startingActorId: IdentifierSchema,
  autosaveIntervalSeconds: z.int().min(15).max(3600),
  saveSlots: z.int().min(1).max(99),
  equipSlots: z.array(EquipSlotSchema).max(24).prefault(DEFAULT_EQUIP_SLOTS),
});
export type ProjectSettings = z.infer<typeof ProjectSettingsSchema>;

/**
 * Another schema version fails to parse instead of being converted. The 1 is written here apart
 * from `PROJECT_SCHEMA_VERSION`, so the two must change together. `gameVersion` is free text, not
 * a `VersionSchema`, so "beta" is valid.
 */
export const ProjectManifestSchema = z.object({
  schemaVersion: z.literal(1),
  engineVersion: z.string(),
  id: IdentifierSchema,
  projectName: z.string().min(1).max(120),
  gameTitle: z.string().min(1).max(120),
  developer: z.string().max(120),
  gameVersion: z.string().min(1).max(40),
  defaultLanguage: z.string().min(2).max(20),
  createdAt: TimestampSchema,
  modifiedAt: TimestampSchema,
  settings: ProjectSettingsSchema,
});
export type ProjectManifest = z.infer<typeof ProjectManifestSchema>;
