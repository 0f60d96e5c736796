import { z } from "zod";
import { IdentifierSchema, PointSchema } from "./identifiers";
import { MapEventSchema } from "./map-events";
import { RecordNameSchema } from "./record-names";
import { LayerRoleSchema } from "./tilesets";

export const MapStampCellSchema = z.object({
  x: z.int().min(0),
  y: z.int().min(0),
  layer: LayerRoleSchema,
  tileId: z.int().min(0),
});
export type MapStampCell = z.infer<typeof MapStampCellSchema>;

export const MapStampSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  /** Shown to authors instead of the name, if the name doesn't match the picture. */
  displayName: RecordNameSchema.optional(),
  category: z.string().min(1).max(120),
  tilesetId: IdentifierSchema,
  /** The path of the picture that the stamp's tiles belong to, while the tileset uses another picture. */
  picturePath: z.string().optional(),
  width: z.int().min(1).max(128),
  height: z.int().min(1).max(128),
  cells: z.array(MapStampCellSchema).min(1),
  collisionCells: z.array(PointSchema).default([]),
  events: z.array(MapEventSchema).default([]),
  tags: z.array(z.string()).default([]),
});
export type MapStamp = z.infer<typeof MapStampSchema>;
