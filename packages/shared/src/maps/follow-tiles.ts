import type { GameMap } from "../model/maps";
import type { TileDefinition, Tileset } from "../model/tilesets";
import { noteCopy } from "./copied-cells";
import { roleOf } from "./layers";
import { isClosed, solidLayers } from "./solid-things";
import { markOf } from "./tile-marks";
import { tilesetLookup } from "./tileset-lookup";

/**
 * The map with the collision marks that a change of its tileset calls for: cells that are marked as their tiles said
 * follow what these say now. What was marked by hand stays.
 */
export function followTiles(map: GameMap, before: Tileset, after: Tileset): GameMap {
  const changed = tilesWithOtherMarks(before, after);
  if (!changed.includes(1)) return map;
  const said = solidLayers(map, before);
  const says = solidLayers(map, after);
  const written = { start: map.collision.length, end: 0 };
  let { collision } = map;
  for (const layer of map.layers) {
    // Over people's heads nothing closes a cell.
    if (roleOf(layer) === "foreground") continue;
    for (let index = 0; index < layer.data.length; index += 1) {
      if (!changed[layer.data[index]!]) continue;
      const mark = isClosed(says, index);
      if (collision[index] === mark || collision[index] !== isClosed(said, index)) continue;
      if (collision === map.collision) {
        collision = map.collision.slice();
        noteCopy(collision, map.collision, written);
      }
      collision[index] = mark;
      written.start = Math.min(written.start, index);
      written.end = Math.max(written.end, index + 1);
    }
  }
  return collision === map.collision ? map : { ...map, collision };
}

/** By tile id: 1 for those that mark cells otherwise than before. */
function tilesWithOtherMarks(before: Tileset, after: Tileset): Uint8Array {
  const { tiles } = tilesetLookup(before);
  const marksElse = (tile: TileDefinition, id: number) => tiles[id] && markOf(tiles[id]) !== markOf(tile);
  return Uint8Array.from(tilesetLookup(after).tiles, (tile, id) => (tile && marksElse(tile, id) ? 1 : 0));
}
