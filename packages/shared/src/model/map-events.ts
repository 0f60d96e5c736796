/*
 * Defines the events placed on a map. An event holds its position, look and movement, and one or
 * more pages, each with its own conditions, trigger, graphic and commands. Look fields appear on
 * both the event and its pages, and are optional in both places. The facing is stored as a screen
 * direction and translated to a compass direction through the table at the end.
 */
import { z } from "zod";
import { EventCommandSchema } from "./commands";
import { EventConditionSchema } from "./conditions";
import type { VisualDirection } from "./directions";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

const EVENT_TRIGGERS = [
  "interaction",
  "player-touch",
  "event-touch",
  "automatic",
  "parallel",
  "battle-start",
  "battle-end",
  "map-enter",
  "map-exit",
  "timer",
  "signal",
] as const;
const EventTriggerSchema = z.enum(EVENT_TRIGGERS);
export type EventTrigger = z.infer<typeof EventTriggerSchema>;

const EVENT_PRIORITIES = ["below", "same", "above"] as const;
const EVENT_FACINGS = ["up", "down", "left", "right"] as const;
const EVENT_MOVEMENTS = ["stationary", "random", "approach", "avoid", "patrol"] as const;

/**
 * `conditions` and `commands` must be present but may be empty. The two flags of type
 * `literal(true)` accept no false: to clear one, remove the field, or the page won't parse.
 */
export const EventPageSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(80),
  conditions: z.array(EventConditionSchema),
  spriteAssetId: IdentifierSchema.optional(),
  /**
   * The author chose "None" as the graphic. Without this field, a page without a picture shows the picture of the
   * event or of another page.
   */
  showsNothing: z.literal(true).optional(),
  shadowAssetId: IdentifierSchema.optional(),
  animationAction: z.string().min(1).max(120).optional(),
  animationSetId: IdentifierSchema.optional(),
  trigger: EventTriggerSchema,
  priority: z.enum(EVENT_PRIORITIES),
  collision: z.boolean(),
  /** The author set the collision by hand, so choosing another graphic doesn't change it. */
  isCollisionChosen: z.literal(true).optional(),
  commands: z.array(EventCommandSchema),
});
export type EventPage = z.infer<typeof EventPageSchema>;

/**
 * These defaults apply once a light exists. An event with `light: {}` gets radius 3, full
 * intensity and no flicker, while an event without the field has no light.
 */
export const LightSourceSchema = z.object({
  color: HexColorSchema.default("#ffd9a0"),
  radius: z.number().min(0).max(64).default(3),
  intensity: z.number().min(0).max(1).default(1),
  flicker: z.number().min(0).max(1).default(0),
});

/**
 * Positions are whole cells from 0, with no upper limit here because the map's size isn't known to
 * this schema. At least one page is required, so `pages[0]` exists after parsing.
 */
export const MapEventSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  x: z.int().min(0),
  y: z.int().min(0),
  spriteAssetId: IdentifierSchema.optional(),
  shadowAssetId: IdentifierSchema.optional(),
  animationAction: z.string().min(1).max(120).optional(),
  animationSetId: IdentifierSchema.optional(),
  spriteScale: z.number().min(0.1).max(8).optional(),
  facing: z.enum(EVENT_FACINGS).default("down"),
  movement: z.enum(EVENT_MOVEMENTS).default("stationary"),
  interactionRange: z.number().min(0.25).max(20).default(1),
  light: LightSourceSchema.optional(),
  pages: z.array(EventPageSchema).min(1),
});
export type MapEvent = z.infer<typeof MapEventSchema>;

/** The direction of the sprite for each facing of an event. */
export const FACING_DIRECTIONS = {
  up: "north",
  down: "south",
  left: "west",
  right: "east",
} as const satisfies Record<MapEvent["facing"], VisualDirection>;
