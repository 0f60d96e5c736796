import type { GameMap, TileLayer } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { copyCells, EMPTY_TILE } from "./cells";
import { type CellRange, differingRange, noteCopy } from "./copied-cells";
import { layersFromBelow, roleOf } from "./layers";
import { groundsOf } from "./terrain/grounds";
import { markOf, type TileMark } from "./tile-marks";

/** Why a cell is open or closed: the ground of a tile and its mark in one number, as millions of them are compared. */
type Reason = number;

const NOTHING: Reason = 0;
const MARKS: readonly TileMark[] = ["none", "blocks", "opens"];
const isMark = (reason: Reason): boolean => reason % MARKS.length !== 0;
const BLOCKS = MARKS.indexOf("blocks");
const isBlock = (reason: Reason): boolean => reason % MARKS.length === BLOCKS;

/** The reasons that tiles are in a cell, by tile id. */
interface TileReasons {
  /** Open ground is none: whoever closed a cell of it did so by hand. */
  lowest: readonly Reason[];
  above: readonly Reason[];
  /** Over people's heads nothing marks, but a stamped house may have only its wall's upper part over a closed cell. */
  foreground: readonly Reason[];
}

const reasonsOfTilesets = new WeakMap<Tileset, TileReasons>();

/**
 * The map with the collision marks that its tiles call for where they are others than before: walls close their cells,
 * and what is taken away frees them. A cell keeps its mark while the thing that it has it from is still there, if only
 * in another picture, and where there never was one: then its author has set it.
 */
export function markChangedCells(
  before: GameMap,
  after: GameMap,
  tileset: Tileset,
  copy = copyCells,
): GameMap {
  const reasonBefore = reasonsIn(before, tileset);
  const reasonAfter = reasonsIn(after, tileset);
  const written = { start: after.collision.length, end: 0 };
  let { collision } = after;
  visitChanges(before, after, tileset, (index) => {
    const is = reasonAfter(index);
    const blocked = isBlock(is);
    if (collision[index] === blocked) return;
    const was = reasonBefore(index);
    if (was === is || (was === NOTHING && !isMark(is))) return;
    if (collision === after.collision) {
      collision = copy(collision, after.width * after.height, false);
      noteCopy(collision, after.collision, written);
    }
    collision[index] = blocked;
    written.start = Math.min(written.start, index);
    written.end = Math.max(written.end, index + 1);
  });
  return collision === after.collision ? after : { ...after, collision };
}

/** Answers what decides about a cell: its uppermost tile that marks, else the lowest thing that stands on the ground. */
function reasonsIn(map: GameMap, tileset: Tileset): (index: number) => Reason {
  const layers = layersFromBelow(map).reverse();
  const cells = layers.map(({ data }) => data);
  const reasons = layers.map((layer) => reasonsOn(layer, map, tileset));
  return (index) => {
    let thing = NOTHING;
    for (let depth = 0; depth < cells.length; depth += 1) {
      const reason = reasonOf(cells[depth]![index], reasons[depth]!);
      if (isMark(reason)) return reason;
      if (reason !== NOTHING) thing = reason;
    }
    return thing;
  };
}

/** Visits the cells in which a layer holds something else than before. Other pictures of a ground are no change. */
function visitChanges(
  before: GameMap,
  after: GameMap,
  tileset: Tileset,
  visit: (index: number) => void,
): void {
  for (const layer of before.layers) {
    const { data } = layer;
    const changed = after.layers.find(({ id }) => id === layer.id)?.data ?? [];
    if (changed === data) continue;
    const reasons = reasonsOn(layer, before, tileset);
    const { start, end } = changed.length === data.length ? differingRange(data, changed) : wholeOf(data);
    for (let index = start; index < end; index += 1) {
      if (data[index] === changed[index]) continue;
      if (reasonOf(data[index], reasons) !== reasonOf(changed[index], reasons)) visit(index);
    }
  }
}

const wholeOf = (cells: readonly unknown[]): CellRange => ({ start: 0, end: cells.length });

const reasonOf = (tileId = EMPTY_TILE, reasons: readonly Reason[]): Reason =>
  tileId < 0 ? NOTHING : (reasons[tileId] ?? NOTHING);

function reasonsOn(layer: TileLayer, map: GameMap, tileset: Tileset): readonly Reason[] {
  const { foreground, lowest, above } = tileReasons(tileset);
  if (roleOf(layer) === "foreground") return foreground;
  return layer === layersFromBelow(map)[0] ? lowest : above;
}

function tileReasons(tileset: Tileset): TileReasons {
  let reasons = reasonsOfTilesets.get(tileset);
  if (!reasons) {
    reasons = listReasons(tileset);
    reasonsOfTilesets.set(tileset, reasons);
  }
  return reasons;
}

function listReasons(tileset: Tileset): TileReasons {
  const lowest: Reason[] = [];
  const above: Reason[] = [];
  const foreground: Reason[] = [];
  const grounds = groundsOf(tileset);
  for (const tile of tileset.tiles) {
    const unmarked = (grounds[tile.id]! + 1) * MARKS.length;
    const marked = unmarked + MARKS.indexOf(markOf(tile));
    lowest[tile.id] ??= marked === unmarked ? NOTHING : marked;
    above[tile.id] ??= marked;
    foreground[tile.id] ??= markOf(tile) === "blocks" ? unmarked : NOTHING;
  }
  return { lowest, above, foreground };
}
