import {
  type CollisionKind,
  collisionKindOf,
  type TileAnimation,
  type TileDefinition,
  TileDefinitionSchema,
} from "@halvane/shared/model/tilesets";
import { parseNumbers } from "../form/field-values";
import { boundsAt } from "../form/schema-bounds";

/** The movement cost of shipped walls. It is reset when an author makes a wall walkable. */
const NO_WAY = boundsAt(TileDefinitionSchema, "movementCost").max;

export function setCollisionKind(tile: TileDefinition, kind: CollisionKind): void {
  if (kind !== "blocked" && collisionKindOf(tile) === "blocked" && tile.movementCost === NO_WAY)
    tile.movementCost = 1;
  tile.collisionKind = kind;
  tile.collision = kind !== "passable";
}

/** Returns undefined for fewer than two tile ids: an animation needs two frames. */
export function parseFrameTileIds(text: string): number[] | undefined {
  const ids = parseNumbers(text).filter((id) => id >= 0);
  return ids.length >= 2 ? ids : undefined;
}

export function newAnimation(tile: TileDefinition): TileAnimation {
  return { frameTileIds: [tile.id, tile.id + 1], frameDurationMs: 200, loop: true };
}
