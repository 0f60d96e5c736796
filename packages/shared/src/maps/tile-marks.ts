import { type CollisionKind, collisionKindOf, type TileDefinition } from "../model/tilesets";

/**
 * Painting a tile makes its cell a wall, opens it whatever lies below, or leaves that to the layers below. Whoever
 * plays asks the marks of the map, never the tiles.
 */
export type TileMark = "blocks" | "opens" | "none";

const MARKS: Partial<Record<CollisionKind, TileMark>> = {
  blocked: "blocks",
  water: "blocks",
  door: "blocks",
  interaction: "blocks",
  destructible: "blocks",
  "low-obstacle": "blocks",
  "high-obstacle": "blocks",
  bridge: "opens",
};

export const markOf = (tile: TileDefinition): TileMark => MARKS[collisionKindOf(tile)] ?? "none";
