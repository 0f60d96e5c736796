import { memoize } from "../../model/memoize";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { isContourTerrain } from "./contour-tables";

/**
 * Assigns a number to each tile id. Tiles of the same ground get the same number: all edges and textures of a
 * terrain, all tiles of an autotile group, and tiles whose names differ only in a final number, such as "Wood Floor
 * 3".
 */
export const groundsOf = memoize(({ tiles }: Tileset): readonly number[] => {
  const contours = new Set(tiles.filter(isContourTerrain).map(({ terrain }) => terrain));
  const keyOf = ({ terrain, autotileGroup, name, layerRecommendation }: TileDefinition) => {
    // Detail tiles are excluded: a milestone isn't part of the stone ground.
    if (contours.has(terrain) && layerRecommendation !== "details") return terrain;
    return autotileGroup ? `group ${autotileGroup}` : `${terrain} named ${withoutNumber(name)}`;
  };
  const numbers = new Map<string, number>();
  const grounds: number[] = [];
  for (const tile of tiles) {
    const key = keyOf(tile);
    const number = numbers.get(key) ?? numbers.size;
    numbers.set(key, number);
    grounds[tile.id] ??= number;
  }
  return grounds;
});

/** "Crypt Floor · 3", "Oak 3" and "Village Inn 3,1" are pieces of "Crypt Floor", "Oak" and "Village Inn". */
const withoutNumber = (name: string) => name.replace(/[\s·]*[\d,]+$/, "");
