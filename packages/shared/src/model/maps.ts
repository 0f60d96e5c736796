/*
 * Defines a whole map: its size, tile layers, collision, regions, events, and the settings for
 * weather, light, encounters, parallax and roofs. Parsing a map parses these parts with it, and
 * fills in the settings that a map may leave out. The size, layers, collision, regions and events
 * have no defaults and must be given.
 */
import { z } from "zod";
import { CollisionCellsSchema, RegionCellsSchema, TileCellsSchema } from "./cell-lists";
import { WeatherStateSchema } from "./event-values";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import { MapEventSchema } from "./map-events";
import { RecordNameSchema } from "./record-names";
import { LayerRoleSchema } from "./tilesets";

const MAP_TEMPLATES = [
  "town",
  "house",
  "dungeon",
  "field",
  "cave",
  "forest",
  "battle-arena",
  "cutscene",
  "interior",
  "custom",
] as const;
const MAP_COMBAT_MODES = ["inherit", "on-map", "separate-arena"] as const;

/**
 * Region numbers fit in 0 to 255, and the two encounter lists accept 0. A roof region starts at 1,
 * so region 0 can't be a roof.
 */
const regionNumber = z.int().min(0).max(255);

/**
 * A negative speed is valid. By default a layer repeats horizontally but not vertically.
 */
export const ParallaxLayerSchema = z.object({
  assetId: IdentifierSchema,
  speedX: z.number().min(-4).max(4).default(0.5),
  speedY: z.number().min(-4).max(4).default(0.5),
  repeatX: z.boolean().default(true),
  repeatY: z.boolean().default(false),
  opacity: z.number().min(0).max(1).default(1),
});
export type ParallaxLayer = z.infer<typeof ParallaxLayerSchema>;

const RoofRegionSchema = z.object({
  regionId: z.int().min(1).max(255),
  fadeOpacity: z.number().min(0).max(1).default(0.3),
});
export type RoofRegion = z.infer<typeof RoofRegionSchema>;

/**
 * An empty object gives a map with no ambient tint, no darkness and no light around the player,
 * but one that follows the time of day.
 */
export const MapLightingSchema = z.object({
  ambientColor: HexColorSchema.default("#000000"),
  ambientOpacity: z.number().min(0).max(1).default(0),
  darkness: z.number().min(0).max(1).default(0),
  playerLightRadius: z.number().min(0).max(64).default(0),
  playerLightColor: HexColorSchema.default("#ffe2b0"),
  followTimeOfDay: z.boolean().default(true),
});
export type MapLighting = z.infer<typeof MapLightingSchema>;

export const TileLayerSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(80),
  type: z.literal("tile"),
  role: LayerRoleSchema.optional(),
  visible: z.boolean(),
  locked: z.boolean(),
  opacity: z.number().min(0).max(1),
  data: TileCellsSchema,
});
export type TileLayer = z.infer<typeof TileLayerSchema>;

/**
 * A weight of 0 is rejected, so leaving out an encounter means removing its entry. A missing
 * region list becomes an empty one.
 */
export const MapEncounterSchema = z.object({
  troopId: IdentifierSchema,
  weight: z.int().min(1).max(1000).default(10),
  regionIds: z.array(regionNumber).max(32).default([]),
});
export type MapEncounter = z.infer<typeof MapEncounterSchema>;

/**
 * Unlike event positions, these coordinates have no minimum of 0. They leave out the map's `moved`
 * offset, so they can be negative after a shift.
 */
const HiddenMarkSchema = z.object({ x: z.int(), y: z.int(), isClosed: z.boolean(), tileId: z.int() });
export type HiddenMark = z.infer<typeof HiddenMarkSchema>;

/**
 * Fields are checked one by one, not against each other: an event at x 50 parses on a map 20 wide,
 * so code that reads a cell from a position must check the bounds. The default weather is written
 * out in full, whereas lighting starts from an empty object that its schema fills in. A missing
 * `moved` stays missing, so readers must treat it as no offset.
 */
export const MapSchema = z.object({
  schemaVersion: z.literal(1),
  id: IdentifierSchema,
  name: RecordNameSchema,
  folder: z.string().max(200).default(""),
  template: z.enum(MAP_TEMPLATES),
  width: z.int().min(4).max(2048),
  height: z.int().min(4).max(2048),
  tileWidth: z.int().min(4).max(512),
  tileHeight: z.int().min(4).max(512),
  /**
   * The total offset from resizing and shifting the map. Loading an older save shifts its cell positions accordingly.
   */
  moved: z.object({ x: z.int(), y: z.int() }).optional(),
  tilesetId: IdentifierSchema,
  backgroundColor: HexColorSchema,
  musicAssetId: IdentifierSchema.optional(),
  battleMusicAssetId: IdentifierSchema.optional(),
  battleBackgroundAssetId: IdentifierSchema.optional(),
  combatMode: z.enum(MAP_COMBAT_MODES),
  weather: WeatherStateSchema.default({ kind: "none", intensity: 0.5 }),
  lighting: MapLightingSchema.prefault({}),
  encounterSteps: z.int().min(0).max(9999).default(0),
  encounters: z.array(MapEncounterSchema).max(64).default([]),
  encounterFreeRegionIds: z.array(regionNumber).max(64).default([]),
  parallaxLayers: z.array(ParallaxLayerSchema).max(8).default([]),
  roofRegions: z.array(RoofRegionSchema).max(32).default([]),
  layers: z.array(TileLayerSchema).min(1),
  collision: CollisionCellsSchema,
  /** Collision marks set by hand that currently match the tiles. Their coordinates don't include `moved`. */
  hiddenMarks: z.array(HiddenMarkSchema).optional(),
  regions: RegionCellsSchema,
  events: z.array(MapEventSchema),
  tags: z.array(z.string()).default([]),
});
export type GameMap = z.infer<typeof MapSchema>;
