import { SOLID_MASK } from "@halvane/shared/maps/terrain/autotile-masks";
import { hasSurface, isContourTerrain } from "@halvane/shared/maps/terrain/contour-tables";
import { materialOf } from "@halvane/shared/maps/terrain/materials";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { humanize } from "@halvane/shared/text/humanize";
import { matchRank, NOT_FOUND } from "../../form/match-rank";
import { MAP_SYNONYMS } from "../map-synonyms";

interface TerrainBrush {
  tile: TileDefinition;
  label: string;
}

/**
 * Returns one brush for each material that joins its edges. A contour terrain adapts to its surroundings, so its
 * edges toward grass, dirt and floor share one brush.
 */
export function terrainBrushes(tileset: Tileset, search = ""): TerrainBrush[] {
  const brushes = new Map<string, TerrainBrush>();
  for (const pieces of tilesetLookup(tileset).groups.values()) {
    const contour = pieces.filter(isContourTerrain);
    const tile = wholePiece(contour) ?? wholePiece(pieces) ?? pieces[0]!;
    const key = brushOf(tile);
    if (key && !brushes.has(key)) brushes.set(key, { tile, label: materialName(tile) });
  }
  const distance = matchRank(search, MAP_SYNONYMS);
  return [...brushes.values()].filter(({ label }) => distance(label) < NOT_FOUND);
}

/** The key of the brush that paints the tile, or undefined for tiles without edges. */
export function brushOf(tile: TileDefinition): string | undefined {
  if (!tile.autotileGroup) return undefined;
  return isContourTerrain(tile) ? `terrain ${tile.terrain}` : `group ${tile.autotileGroup}`;
}

/** Whether the tile's edges are only joined by the terrain tool. Contour terrain joins with every tool. */
export const joinsByBrushOnly = (tile: TileDefinition) =>
  brushOf(tile) !== undefined && !isContourTerrain(tile);

/** Whether painting may replace the selected edge or corner with the piece that fits the surrounding cells. */
export const changesWhenPainted = (tile: TileDefinition) =>
  isContourTerrain(tile) && tile.autotileMask !== SOLID_MASK;

/** The piece without edges. */
export const wholePiece = (pieces: readonly TileDefinition[]) =>
  pieces.find((tile) => tile.autotileMask === SOLID_MASK);

/**
 * The material's name: "Dirt Path Autotile 12" and "Dirt Path · edge 37 · 2" belong to "Dirt Path". A part of an object,
 * such as "Well 1,2", has the object's name.
 */
export function materialName(tile: TileDefinition): string {
  // Contour tiles without their own surface have names that describe their shape, such as "Rounded stone on grass
  // 255". Their terrain is the better name.
  if (isContourTerrain(tile) && !hasSurface(tile)) return humanize(tile.terrain);
  const material = materialOf(tile.name);
  if (material) return humanize(material);
  const name = tile.name.replace(/( autotile| · edge)?[ ·,\d]+$/i, "");
  // Tiles that are only numbered, such as "Tile 12", keep their number.
  return name === "Tile" || !name ? tile.name : name;
}
