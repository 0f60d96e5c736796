import { EMPTY_TILE, mapIndex } from "../../../../maps/cells";
import {
  chooseVariant,
  NEIGHBOUR_BITS,
  neighbourMask,
  SOLID_MASK,
} from "../../../../maps/terrain/autotile-masks";
import type { GameMap } from "../../../../model/maps";
import type { LayerRole, TileDefinition } from "../../../../model/tilesets";
import type { JoinedWalls } from "../../scenery-specs";

const { N, E, NE, SE, SW } = NEIGHBOUR_BITS;

const cellsOf = ({ layers }: GameMap, role: LayerRole) => layers.find((layer) => layer.role === role)?.data;

const isWall = (tile: TileDefinition | undefined) => tile?.category === "wall";

/** The tile of the same wall for a different neighbor mask. */
function pieceFor(tiles: readonly TileDefinition[], wall: TileDefinition, mask: number): number {
  const pieces = tiles.filter(({ terrain, category }) => terrain === wall.terrain && category === "wall");
  return chooseVariant(pieces, mask)?.id ?? wall.id;
}

/** Connects the walls of rooms with those of the map, in place. Also draws a wall over sealed cells. */
export function joinWalls(
  map: GameMap,
  tiles: readonly TileDefinition[],
  { sealed, continueOutside = false, glazed = false }: JoinedWalls,
): void {
  const walls = cellsOf(map, "details");
  const above = cellsOf(map, "foreground");
  if (!walls || !above) return;
  const terrains = walls.map((id) => (isWall(tiles[id]) ? tiles[id]!.terrain : undefined));
  // Processes cells from left to right, so that each window in a row copies the wall material from its left neighbor.
  for (const [index, id] of walls.entries()) {
    if (glazed && tiles[id]?.category === "structure") terrains[index] = terrains[index - 1];
  }
  for (const [x, y] of sealed) {
    const beside = mapIndex(map, x - 1, y);
    terrains[mapIndex(map, x, y)] = terrains[beside];
    above[mapIndex(map, x, y)] = walls[beside]!;
  }
  const isFloor = walls.map((id) => id === EMPTY_TILE);
  for (const [index, terrain] of terrains.entries()) {
    const layer = isWall(tiles[walls[index]!]) ? walls : above;
    if (!terrain || !isWall(tiles[layer[index]!])) continue;
    const connects = (x: number, y: number) => {
      const neighbor = mapIndex(map, x, y);
      return neighbor < 0
        ? continueOutside === true || (continueOutside === "beside" && y >= 0 && y < map.height)
        : terrains[neighbor] === terrain;
    };
    const [x, y] = [index % map.width, Math.floor(index / map.width)];
    let mask = neighbourMask({ connects }, x, y);
    // Where a wall turns toward the player, its top fills the corner cell. Beside a window, the corner also shows the
    // wall's front, which is two cells high there.
    if (!(mask & N))
      mask |=
        (isFloor[mapIndex(map, x - 1, y + 1)] ? SW : 0) | (isFloor[mapIndex(map, x + 1, y + 1)] ? SE : 0);
    layer[index] = pieceFor(tiles, tiles[layer[index]!]!, mask);
    // Cells surrounded by walls are empty, like the area outside the map.
    if (continueOutside === true && mask === SOLID_MASK)
      for (const { data } of map.layers) data[index] = EMPTY_TILE;
  }
}

/**
 * Copies a cell's wall from `layer` to the floor below, so that there is no gap around an object that then replaces
 * the wall. If the map has no layer for laid floors, the wall replaces the ground, in the variant that fills its cell
 * up to the right edge.
 */
export function lowerWall(
  map: GameMap,
  tiles: readonly TileDefinition[],
  layer: LayerRole,
  index: number,
): void {
  const [ground, laidFloors] = map.layers.filter(({ role }) => role === "ground");
  const wall = tiles[cellsOf(map, layer)?.[index] ?? EMPTY_TILE];
  if (!ground || !wall || !isWall(wall)) return;
  if (laidFloors) laidFloors.data[index] = wall.id;
  else ground.data[index] = pieceFor(tiles, wall, (wall.autotileMask ?? 0) | E | NE | SE);
}
