import { z } from "zod";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const COLLISION_KINDS = [
  "passable",
  "blocked",
  "north",
  "south",
  "east",
  "west",
  "passable-above",
  "passable-below",
  "water",
  "hazard",
  "slow",
  "ladder",
  "bridge",
  "door",
  "interaction",
  "destructible",
  "low-obstacle",
  "high-obstacle",
] as const;
const CollisionKindSchema = z.enum(COLLISION_KINDS);
export type CollisionKind = z.infer<typeof CollisionKindSchema>;

/** The roles of map layers. A tile's `layerRecommendation` is the role of the layers that it's intended for. */
export const LAYER_ROLES = ["ground", "details", "foreground"] as const;
export const LayerRoleSchema = z.enum(LAYER_ROLES);
export type LayerRole = z.infer<typeof LayerRoleSchema>;

export const TileAnimationSchema = z.object({
  frameTileIds: z.array(z.int().min(0)).min(2),
  frameDurationMs: z.int().min(40).max(10_000),
  loop: z.boolean().optional(),
});
export type TileAnimation = z.infer<typeof TileAnimationSchema>;

export const TileDefinitionSchema = z.object({
  id: z.int().min(0),
  name: z.string().min(1),
  color: HexColorSchema,
  atlasIndex: z.int().min(0).optional(),
  collision: z.boolean().default(false),
  collisionKind: CollisionKindSchema.optional(),
  terrain: z.string().default("ground"),
  category: z.string().optional(),
  layerRecommendation: LayerRoleSchema.optional(),
  movementCost: z.number().min(0.1).max(100).default(1),
  region: z.int().min(0).max(255).default(0),
  damage: z.int().min(0).default(0),
  autotileGroup: z.string().max(120).optional(),
  autotileMask: z.int().min(0).max(255).optional(),
  animation: TileAnimationSchema.optional(),
  tags: z.array(z.string()).default([]),
});
export type TileDefinition = z.infer<typeof TileDefinitionSchema>;

/** Tiles in older projects only have `collision`. */
export const collisionKindOf = ({ collisionKind, collision }: TileDefinition): CollisionKind =>
  collisionKind ?? (collision ? "blocked" : "passable");

/** The part of a tileset that depends on its picture: how it is cut into tiles, and their settings. */
const TileSheetSchema = z.object({
  tileWidth: z.int().min(4).max(512),
  tileHeight: z.int().min(4).max(512),
  margin: z.int().min(0).max(512).default(0),
  spacing: z.int().min(0).max(512).default(0),
  columns: z.int().min(1).max(1024).default(1),
  tiles: z.array(TileDefinitionSchema).min(1),
});
export type TileSheet = z.infer<typeof TileSheetSchema>;

export const TilesetSchema = z.object({
  schemaVersion: z.literal(1),
  id: IdentifierSchema,
  name: RecordNameSchema,
  assetId: IdentifierSchema.optional(),
  ...TileSheetSchema.shape,
  /**
   * The settings for pictures that the tileset used before, by path. They are restored when the author switches back.
   */
  leftSheets: z.record(z.string(), TileSheetSchema).optional(),
});
export type Tileset = z.infer<typeof TilesetSchema>;
