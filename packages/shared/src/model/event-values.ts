/*
 * Validates the small values behind event effects: route steps, targets, tint, weather, tile
 * changes, picture coordinates and operations. The types are inferred from the schemas or constant
 * lists beside them, so a changed range or field has just one place to edit. Discriminated unions
 * pick a variant by its `type` or `kind`, then check that variant's fields alone. Fields with a
 * default may be missing from the input but are present in the result.
 */
import { z } from "zod";
import { HexColorSchema, IdentifierSchema } from "./identifiers";

export const SELF_SWITCH_KEYS = ["A", "B", "C", "D"] as const;
export type SelfSwitchLetter = (typeof SELF_SWITCH_KEYS)[number];

/** The key of an event's self switch in the game state and in saves. */
export function selfSwitchKey(mapId: string, eventId: string, key: string): string {
  // Nothing is checked or escaped here. Ids that pass `IdentifierSchema` contain no colon, so the
  // three parts can't run into each other: "map", "event" and "B" give "map:event:B".
  return `${mapId}:${eventId}:${key}`;
}

const MOVE_DIRECTIONS = [
  "north",
  "south",
  "east",
  "west",
  "northeast",
  "northwest",
  "southeast",
  "southwest",
  "toward-player",
  "away-from-player",
  "random",
  "forward",
  "backward",
] as const;

const TURN_DIRECTIONS = [
  "north",
  "south",
  "east",
  "west",
  "toward-player",
  "away-from-player",
  "random",
  "right",
  "left",
  "around",
] as const;

/**
 * The limits are inclusive: a wait of 60,000 ms passes and 60,001 fails. A move without a distance
 * gets 1, while a distance of 0.2 is rejected, not raised to 0.25. Jump coordinates have no range
 * and may be negative or fractional.
 */
export const MoveRouteStepSchema = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("move"),
    direction: z.enum(MOVE_DIRECTIONS),
    distance: z.number().min(0.25).max(64).default(1),
  }),
  z.object({ type: z.literal("turn"), direction: z.enum(TURN_DIRECTIONS) }),
  z.object({ type: z.literal("jump"), x: z.number(), y: z.number() }),
  z.object({ type: z.literal("wait"), durationMs: z.int().min(0).max(60_000) }),
  z.object({ type: z.literal("speed"), value: z.number().min(1).max(2000) }),
  z.object({ type: z.literal("frequency"), value: z.int().min(0).max(60_000) }),
  z.object({ type: z.literal("walking"), enabled: z.boolean() }),
  z.object({ type: z.literal("through"), enabled: z.boolean() }),
  z.object({ type: z.literal("opacity"), value: z.number().min(0).max(1) }),
  z.object({
    type: z.literal("graphic"),
    assetId: IdentifierSchema,
    animationSetId: IdentifierSchema.optional(),
  }),
]);
export type MoveRouteStep = z.infer<typeof MoveRouteStepSchema>;

/**
 * `eventId` is required for "event" alone. On the other kinds it is an unknown key, which parsing
 * drops.
 */
export const MoveTargetSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("player") }),
  z.object({ kind: z.literal("this-event") }),
  z.object({ kind: z.literal("event"), eventId: IdentifierSchema }),
]);
export type MoveTarget = z.infer<typeof MoveTargetSchema>;

export const WEATHER_KINDS = ["none", "rain", "storm", "snow", "fog", "ash"] as const;
export type WeatherKind = (typeof WEATHER_KINDS)[number];

export const ScreenTintSchema = z.object({
  color: HexColorSchema.default("#000000"),
  opacity: z.number().min(0).max(1).default(0),
});
export type ScreenTint = z.infer<typeof ScreenTintSchema>;

/**
 * An empty object becomes no weather at intensity 0.5, so check `kind`, not `intensity`, to tell
 * whether there is weather.
 */
export const WeatherStateSchema = z.object({
  kind: z.enum(WEATHER_KINDS).default("none"),
  intensity: z.number().min(0).max(1).default(0.5),
});
export type WeatherState = z.infer<typeof WeatherStateSchema>;

/** A tile that an event has changed while the game runs. Without `collides`, the cell keeps its collision. */
export const MapTileChangeSchema = z.object({
  layerId: IdentifierSchema,
  x: z.int().min(0),
  y: z.int().min(0),
  tileId: z.int().min(-1),
  collides: z.boolean().optional(),
});
export type MapTileChange = z.infer<typeof MapTileChangeSchema>;

/** A position as a fraction of the screen, up to one screen beyond its edges. */
export const PictureCoordinateSchema = z.number().min(-1).max(2);

export const ActorTargetSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("leader") }),
  z.object({ kind: z.literal("party") }),
  z.object({ kind: z.literal("actor"), actorId: IdentifierSchema }),
]);
export type ActorTarget = z.infer<typeof ActorTargetSchema>;

export const VALUE_OPERATIONS = ["set", "add", "subtract"] as const;
export const ValueOperationSchema = z.enum(VALUE_OPERATIONS);
export type ValueOperation = z.infer<typeof ValueOperationSchema>;
