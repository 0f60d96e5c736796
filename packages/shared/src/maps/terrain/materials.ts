import type { GameMap } from "../../model/maps";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { tilesetLookup } from "../tileset-lookup";
import { chooseVariant, SOLID_MASK } from "./autotile-masks";
import { retileContourTerrain } from "./contour-retiling";
import { contourTables, isContourTerrain } from "./contour-tables";

/**
 * The material in a tile's name: "Material grass 0" is plain grass. The variants of a material form a square that
 * repeats over the map.
 */
export const materialOf = (tileName: string): string | undefined =>
  tileName.startsWith("Material ") ? tileName.split(" ")[1] : undefined;

/** The tile ids of each material, in the order of its variants. */
export function materialsOf(tileset: Tileset): Map<string, number[]> {
  const materials = new Map<string, number[]>();
  for (const { id, name } of tileset.tiles) {
    const material = materialOf(name);
    if (material) materials.set(material, [...(materials.get(material) ?? []), id]);
  }
  return materials;
}

/** Returns the variant for a cell. The pattern also continues above and to the left of the map. */
export function materialTile(variants: readonly number[] = [], x: number, y: number): number {
  const side = Math.round(Math.sqrt(variants.length)) || 1;
  const place = (cell: number) => ((cell % side) + side) % side;
  return variants[place(y) * side + place(x)] ?? 0;
}

/** Returns the tiles that fill an area: the variants of the tile's material, or its terrain's piece without edges. */
export function variantsOf(tile: TileDefinition, tileset: Tileset): readonly number[] {
  const pieces = isContourTerrain(tile) ? [] : tilesetLookup(tileset).groups.get(tile.autotileGroup ?? "");
  const filling = chooseVariant(pieces ?? [], SOLID_MASK) ?? tile;
  return materialsOf(tileset).get(materialOf(tile.name) ?? "") ?? [filling.id];
}

/** The material toward which most of the tileset's other materials have edges. */
function commonGround(tileset: Tileset): string | undefined {
  const neighbors = new Map<string, Set<string>>();
  for (const tile of tileset.tiles) {
    const under = tile.tags.find((tag) => tag.startsWith("blend-under-"))?.slice("blend-under-".length);
    if (under) neighbors.set(under, (neighbors.get(under) ?? new Set()).add(tile.terrain));
  }
  return [...neighbors].sort(([, a], [, b]) => b.size - a.size)[0]?.[0];
}

/**
 * Returns the variants of the ground that the tileset's terrain brushes blend into. Undefined if it has no such
 * brushes. If that ground has no variants, returns the first tile of `terrain`.
 */
export function blendGround(tileset: Tileset, terrain?: string): readonly number[] | undefined {
  if (!contourTables(tileset).retiles) return undefined;
  const first = tileset.tiles.find((tile) => tile.terrain === terrain) ?? tileset.tiles[0]!;
  return materialsOf(tileset).get(commonGround(tileset) ?? "") ?? [first.id];
}

/**
 * Fills a new map's ground layer with the material that the terrain brushes blend into, so that the first stroke has
 * correct edges and no visible seam around it. If the tileset has no terrain brushes, the map doesn't change.
 */
export function fillBlendGround(map: GameMap, tileset: Tileset, terrain?: string): GameMap {
  const [ground, ...others] = map.layers;
  const variants = blendGround(tileset, terrain);
  if (!ground || !variants) return map;
  const data = ground.data.map((_, index) =>
    materialTile(variants, index % map.width, Math.floor(index / map.width)),
  );
  const laid = { ...map, layers: [{ ...ground, data }, ...others] };
  return retileContourTerrain(laid, ground.id, tileset);
}
