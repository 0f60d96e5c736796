import type { GameMap } from "../model/maps";
import { memoize } from "../model/memoize";
import type { Tileset } from "../model/tilesets";
import { EMPTY_TILE } from "./cells";
import { layersFromBelow, roleOf } from "./layers";
import { groundsOf } from "./terrain/grounds";
import { markOf } from "./tile-marks";

/**
 * How a tile affects the collision of its cell. It's a number, because millions of them are compared. 0: the tile is
 * never solid. 1: it's a passable part of something solid, such as a treetop or roof. From `FIRST_MARK` on: it blocks
 * its cell (a wall) or opens it (a bridge).
 */
type Solidity = number;

const NEVER: Solidity = 0;
export const OPEN_PART: Solidity = 1;
/**
 * Tiles of the same ground (`groundsOf`) share two numbers: an even one for tiles that open their cell, and an odd
 * one for tiles that block it.
 */
const FIRST_MARK: Solidity = 2;

/** The solidity of each tile, by tile id. */
interface SolidityTables {
  below: readonly Solidity[];
  /** For foreground layers: tiles overhead never block a cell. */
  overhead: readonly Solidity[];
}

/** Cached, because a brush needs it on every move. */
const soliditiesOf = memoize((tileset: Tileset): SolidityTables => {
  const below = listSolidities(tileset);
  return { below, overhead: below.map((solidity) => Math.min(solidity, OPEN_PART)) };
});

/** If one tile of an object blocks, the object's passable tiles count as parts of something solid. */
function listSolidities(tileset: Tileset): Solidity[] {
  const grounds = groundsOf(tileset);
  const walls = tileset.tiles.filter((tile) => markOf(tile) === "blocks");
  const solid = new Set(walls.map(({ id }) => grounds[id]));
  const solidities: Solidity[] = [];
  for (const tile of tileset.tiles) {
    const ground = grounds[tile.id]!;
    const mark = markOf(tile);
    const unmarked = solid.has(ground) ? OPEN_PART : NEVER;
    solidities[tile.id] ??=
      mark === "none" ? unmarked : FIRST_MARK + 2 * ground + (mark === "blocks" ? 1 : 0);
  }
  return solidities;
}

export const solidityOf = (tileId = -1, solidities: readonly Solidity[]): Solidity =>
  tileId < 0 ? NEVER : (solidities[tileId] ?? NEVER);

/** A layer with the solidity of its tiles. */
export interface SolidLayer {
  id: string;
  data: readonly number[];
  solidities: readonly Solidity[];
}

/** The layers with their solidities, topmost first. */
export function solidLayers(map: GameMap, tileset: Tileset): SolidLayer[] {
  const { below, overhead } = soliditiesOf(tileset);
  const layers = layersFromBelow(map).reverse();
  return layers.map((layer) => ({
    id: layer.id,
    data: layer.data,
    solidities: roleOf(layer) === "foreground" ? overhead : below,
  }));
}

/** Whether a cell is blocked. The topmost tile that blocks or opens it decides. */
export function isClosed(layers: readonly SolidLayer[], index: number): boolean {
  for (let depth = 0; depth < layers.length; depth += 1) {
    const { data, solidities } = layers[depth]!;
    const solidity = solidityOf(data[index], solidities);
    if (solidity >= FIRST_MARK) return solidity % 2 === 1;
  }
  return false;
}

/**
 * Returns a function that tells whether a cell has no solid tile, and ground that is open elsewhere on the map. At the
 * map's edge, such a cell is only blocked because the map ends there. Other blocked cells are walls, also those that the
 * author has blocked by hand.
 */
export function findOpenGround(map: GameMap, tileset: Tileset): (index: number) => boolean {
  const standing = solidLayers(map, tileset);
  const grounds = groundsOf(tileset);
  const walkable = layersFromBelow(map)
    .filter((layer) => roleOf(layer) !== "foreground")
    .reverse();
  const groundAt = (index: number) => {
    for (const { data } of walkable) if (data[index]! >= 0) return grounds[data[index]!];
    return undefined;
  };
  const open = new Set<number | undefined>();
  for (const index of map.collision.keys()) if (!map.collision[index]) open.add(groundAt(index));
  open.delete(undefined);
  return (index) => !isClosed(standing, index) && open.has(groundAt(index));
}

export const isEmptyCell = (layers: readonly SolidLayer[], index: number): boolean =>
  layers.every(({ data }) => (data[index] ?? EMPTY_TILE) < 0);

/** Whether the change can affect the cell's collision. Adding a passable part, such as a treetop, can't. */
export const hasChanged = (was: Solidity, is: Solidity): boolean => (is > OPEN_PART ? was !== is : was > is);

/** Like `hasChanged`, for a cell in two versions of a map with the same layers. */
export const changesCell = (before: readonly SolidLayer[], after: readonly SolidLayer[], index: number) =>
  before.some(({ data, solidities }, depth) =>
    hasChanged(solidityOf(data[index], solidities), solidityOf(after[depth]!.data[index], solidities)),
  );
