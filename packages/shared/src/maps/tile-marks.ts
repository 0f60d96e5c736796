import { type CollisionKind, collisionKindOf, type TileDefinition } from "../model/tilesets";

/**
 * How painting a tile changes the collision of its cell: it blocks the cell, opens it, or leaves the decision to the
 * layers below. The running game only uses the map's collision, never the tiles.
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
