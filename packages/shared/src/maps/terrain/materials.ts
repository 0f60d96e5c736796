import type { GameMap } from "../../model/maps";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { retileContourTerrain } from "./contour-retiling";
import { contourTables } from "./contour-tables";

/** A tile named "Material grass 0" shows plain grass; its variants form a square that repeats over the map. */
export const materialOf = (tileName: string): string | undefined =>
  tileName.startsWith("Material ") ? tileName.split(" ")[1] : undefined;

/** The tile ids of each material, variant by variant. */
export function materialsOf(tileset: Tileset): Map<string, number[]> {
  const materials = new Map<string, number[]>();
  for (const { id, name } of tileset.tiles) {
    const material = materialOf(name);
    if (material) materials.set(material, [...(materials.get(material) ?? []), id]);
  }
  return materials;
}

/** Of the tiles that show the same surface, the one for a cell; the square goes on above and left of the map. */
export function materialTile(variants: readonly number[] = [], x: number, y: number): number {
  const side = Math.round(Math.sqrt(variants.length)) || 1;
  const place = (cell: number) => ((cell % side) + side) % side;
  return variants[place(y) * side + place(x)] ?? 0;
}

/** The tiles that make the same surface as the given one, which may be all of them. */
export function variantsOf(tile: TileDefinition, tileset: Tileset): readonly number[] {
  return materialsOf(tileset).get(materialOf(tile.name) ?? "") ?? [tile.id];
}

/** The material that most others of a tileset have edges towards. */
function commonGround(tileset: Tileset): string | undefined {
  const neighbours = new Map<string, Set<string>>();
  for (const tile of tileset.tiles) {
    const under = tile.tags.find((tag) => tag.startsWith("blend-under-"))?.slice("blend-under-".length);
    if (under) neighbours.set(under, (neighbours.get(under) ?? new Set()).add(tile.terrain));
  }
  return [...neighbours].sort(([, a], [, b]) => b.size - a.size)[0]?.[0];
}

/**
 * The tiles of the ground that a tileset's terrain brushes join to, variant by variant; nothing without such brushes.
 * `terrain` names that ground where the tiles themselves don't tell.
 */
export function joiningGround(tileset: Tileset, terrain?: string): readonly number[] | undefined {
  if (!contourTables(tileset).retiles) return undefined;
  const first = tileset.tiles.find((tile) => tile.terrain === terrain) ?? tileset.tiles[0]!;
  return materialsOf(tileset).get(commonGround(tileset) ?? "") ?? [first.id];
}

/**
 * Lays the ground of a new map with what the brushes join to, in the textures that any edit would give it, so that the
 * very first stroke has its edges and no rim of another texture around it. A tileset without joining grounds keeps its
 * first tile.
 */
export function layJoiningGround(map: GameMap, tileset: Tileset, terrain?: string): GameMap {
  const [ground, ...others] = map.layers;
  const variants = joiningGround(tileset, terrain);
  if (!ground || !variants) return map;
  const data = ground.data.map((_, index) =>
    materialTile(variants, index % map.width, Math.floor(index / map.width)),
  );
  const laid = { ...map, layers: [{ ...ground, data }, ...others] };
  return retileContourTerrain(laid, ground.id, tileset);
}
