import type { GameMap, HiddenMark } from "../model/maps";
import type { TileDefinition, Tileset } from "../model/tilesets";
import { mapIndex } from "./cells";
import { CollisionMarks } from "./collision-marks";
import { roleOf } from "./layers";
import { markOf } from "./tile-marks";
import { isClosed, solidLayers } from "./tile-solidity";
import { tilesetLookup } from "./tileset-lookup";

/**
 * Updates a map's collision after its tileset's collision settings change. Cells that matched their tiles follow the
 * new settings. Marks set by hand stay, even if they match the tiles for a while. For example, a doorway in a wall
 * stays open after the author makes the wall's tiles passable and then solid again. Packed cells stay packed.
 */
export function updateCollisionForTileset(map: GameMap, before: Tileset, after: Tileset): GameMap {
  if (keepsCollision(before, after)) return map;
  const changed = tilesWithChangedCollision(before, after);
  if (!changed.includes(1)) return map;
  const solidBefore = solidLayers(map, before);
  const solidAfter = solidLayers(map, after);
  const { hiddenMarks = [], ...record } = map;
  const hiddenBefore = new Map(hiddenMarks.flatMap((mark) => placeOf(mark, map) ?? []));
  const hidden = new Map(hiddenBefore);
  const marks = new CollisionMarks(map);
  for (const layer of map.layers) {
    // Foreground tiles are overhead, so they never block a cell.
    if (roleOf(layer) === "foreground") continue;
    for (let index = 0; index < layer.data.length; index += 1) {
      const tileId = layer.data[index]!;
      if (!changed[tileId]) continue;
      const was = Boolean(map.collision[index]);
      const mark = isClosed(solidAfter, index);
      if (!hiddenBefore.has(index) && was === isClosed(solidBefore, index)) marks.set(index, mark);
      else if (was === mark) hidden.set(index, hiddenMark(map, index, tileId));
      else hidden.delete(index);
    }
  }
  if (marks.cells === map.collision && hidden.size === 0 && hiddenMarks.length === 0) return map;
  return {
    ...record,
    collision: marks.cells,
    ...(hidden.size > 0 && { hiddenMarks: [...hidden.values()] }),
  };
}

/** The offset of a map that was never resized or shifted. */
const NOT_MOVED = { x: 0, y: 0 };

function hiddenMark(
  { collision, width, moved = NOT_MOVED }: GameMap,
  index: number,
  tileId: number,
): HiddenMark {
  const [x, y] = [(index % width) - moved.x, Math.floor(index / width) - moved.y];
  return { x, y, isClosed: Boolean(collision[index]), tileId };
}

/** Returns a mark with the index of its cell. Undefined if the cell has been marked or painted since. */
function placeOf(mark: HiddenMark, map: GameMap): [[number, HiddenMark]] | undefined {
  const { moved = NOT_MOVED } = map;
  const index = mapIndex(map, mark.x + moved.x, mark.y + moved.y);
  const isThere = map.layers.some(({ data }) => data[index] === mark.tileId);
  return isThere && Boolean(map.collision[index]) === mark.isClosed ? [[index, mark]] : undefined;
}

/** Whether two tilesets have the same tiles with the same collision, as after renaming one. Fast, for each letter. */
function keepsCollision({ tiles: before }: Tileset, { tiles: after }: Tileset): boolean {
  const isSame = (tile: TileDefinition, other: TileDefinition) =>
    tile === other || (tile.id === other.id && markOf(tile) === markOf(other));
  return before.length === after.length && after.every((tile, position) => isSame(tile, before[position]!));
}

/** Returns a table by tile id, with 1 for each tile whose collision has changed. */
function tilesWithChangedCollision(before: Tileset, after: Tileset): Uint8Array {
  const { tiles } = tilesetLookup(before);
  const hasChanged = (tile: TileDefinition, id: number) => tiles[id] && markOf(tiles[id]) !== markOf(tile);
  return Uint8Array.from(tilesetLookup(after).tiles, (tile, id) => (tile && hasChanged(tile, id) ? 1 : 0));
}
