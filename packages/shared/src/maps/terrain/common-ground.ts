import type { GameMap } from "../../model/maps";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { layersFromBelow } from "../layers";
import { tilesetLookup } from "../tileset-lookup";

/** The number of cells to check. Larger maps are sampled, because the panel calls this after every stroke. */
const ENOUGH_CELLS = 250_000;

/** The tile that covers most of the lowest layer. All tiles of a terrain count as one. */
export function commonGround(map: Pick<GameMap, "layers">, tileset: Tileset): TileDefinition | undefined {
  const { tiles } = tilesetLookup(tileset);
  const cellsOfTile = new Uint32Array(tiles.length);
  const cells = layersFromBelow(map)[0]?.data ?? [];
  // An odd step reaches every column of most maps.
  const step = Math.floor(cells.length / ENOUGH_CELLS) | 1;
  for (let index = 0; index < cells.length; index += step) {
    const tileId = cells[index]!;
    if (tileId >= 0) cellsOfTile[tileId]! += 1;
  }

  const cellsOfTerrain = new Map<string, number>();
  const used = tiles.filter((tile) => tile !== undefined).filter(({ id }) => cellsOfTile[id]! > 0);
  for (const { id, terrain } of used) {
    cellsOfTerrain.set(terrain, (cellsOfTerrain.get(terrain) ?? 0) + cellsOfTile[id]!);
  }
  return used.sort(
    (a, b) =>
      cellsOfTerrain.get(b.terrain)! - cellsOfTerrain.get(a.terrain)! ||
      cellsOfTile[b.id]! - cellsOfTile[a.id]!,
  )[0];
}
