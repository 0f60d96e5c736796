import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { EMPTY_TILE } from "./cells";
import { layersFromBelow, roleOf } from "./layers";
import { groundsOf } from "./terrain/grounds";
import { markOf } from "./tile-marks";

/**
 * What solid stands in a cell, as a number, since millions are compared: so many open parts of solid things, such as
 * treetops and roofs, or from `FIRST_MARK` on the uppermost tile that closes or opens the cell.
 */
export type Standing = number;

/** Of a tile that is never solid. */
const NOTHING: Standing = 0;
const OPEN_PART: Standing = 1;
/** Even, as are tiles that open their cells; those that close them are odd. */
const FIRST_MARK: Standing = 1 << 16;

export const isSolid = (standing: Standing): boolean => standing > FIRST_MARK && standing % 2 === 1;

/** Whether something solid has come or gone. An open part that comes, such as a treetop, leaves the cell as it is. */
export const hasChanged = (was: Standing, is: Standing): boolean => (is < FIRST_MARK ? was > is : was !== is);

const tablesOfTilesets = new WeakMap<Tileset, readonly Standing[]>();

/** By tile id. */
export function standingOfTiles(tileset: Tileset): readonly Standing[] {
  let table = tablesOfTilesets.get(tileset);
  if (!table) {
    table = listTiles(tileset);
    tablesOfTilesets.set(tileset, table);
  }
  return table;
}

/** A thing of several tiles is solid if one of them is. */
function listTiles(tileset: Tileset): Standing[] {
  const grounds = groundsOf(tileset);
  const solid = new Set(
    tileset.tiles.filter((tile) => markOf(tile) === "blocks").map(({ id }) => grounds[id]),
  );
  const table: Standing[] = [];
  for (const tile of tileset.tiles) {
    const ground = grounds[tile.id]!;
    const mark = markOf(tile);
    const unmarked = solid.has(ground) ? OPEN_PART : NOTHING;
    table[tile.id] ??= mark === "none" ? unmarked : FIRST_MARK + 2 * ground + (mark === "blocks" ? 1 : 2);
  }
  return table;
}

/** The layers of a map, the uppermost first. */
export interface Stack {
  tiles: readonly Standing[];
  cells: readonly (readonly number[])[];
  /** How many of them are over people's heads, where nothing closes a cell. */
  overhead: number;
}

export function stackOf(map: GameMap, tileset: Tileset): Stack {
  const layers = layersFromBelow(map).reverse();
  return {
    tiles: standingOfTiles(tileset),
    cells: layers.map(({ data }) => data),
    overhead: layers.filter((layer) => roleOf(layer) === "foreground").length,
  };
}

export function standingAt({ tiles, cells, overhead }: Stack, index: number): Standing {
  let parts = NOTHING;
  for (let depth = 0; depth < cells.length; depth += 1) {
    const tileId = cells[depth]![index] ?? EMPTY_TILE;
    const standing = tileId < 0 ? NOTHING : (tiles[tileId] ?? NOTHING);
    if (standing > FIRST_MARK && depth >= overhead) return standing;
    if (standing !== NOTHING) parts += OPEN_PART;
  }
  return parts;
}
