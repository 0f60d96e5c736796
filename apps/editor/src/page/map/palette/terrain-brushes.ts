import { SOLID_MASK } from "@halvane/shared/maps/terrain/autotile-masks";
import { hasSurface, isContourTerrain } from "@halvane/shared/maps/terrain/contour-tables";
import { materialOf } from "@halvane/shared/maps/terrain/materials";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { inWords } from "@halvane/shared/text/in-words";
import { matchRank, NOT_FOUND } from "../../form/match-rank";
import { MAP_WORDS } from "../map-words";

interface TerrainBrush {
  tile: TileDefinition;
  label: string;
}

/**
 * One brush for each material that joins its edges. What a contour terrain joins to follows from its
 * surroundings, so that its edges towards grass, dirt and floor are one brush.
 */
export function terrainBrushes(tileset: Tileset, search = ""): TerrainBrush[] {
  const brushes = new Map<string, TerrainBrush>();
  for (const pieces of tilesetLookup(tileset).groups.values()) {
    const contour = pieces.filter(isContourTerrain);
    const tile = wholePiece(contour) ?? wholePiece(pieces) ?? pieces[0]!;
    const key = brushOf(tile);
    if (key && !brushes.has(key)) brushes.set(key, { tile, label: materialName(tile) });
  }
  const distance = matchRank(search, MAP_WORDS);
  return [...brushes.values()].filter(({ label }) => distance(label) < NOT_FOUND);
}

/** What all tiles have in common that one brush paints. Tiles without edges have no brush. */
export function brushOf(tile: TileDefinition): string | undefined {
  if (!tile.autotileGroup) return undefined;
  return isContourTerrain(tile) ? `terrain ${tile.terrain}` : `group ${tile.autotileGroup}`;
}

/** Contour terrain joins whatever tool paints it; of all others, only the terrain tool chooses the pieces. */
export const joinsByBrushOnly = (tile: TileDefinition) =>
  brushOf(tile) !== undefined && !isContourTerrain(tile);

/** Whatever edge or corner of a contour terrain is chosen, the cells around it decide which one is painted. */
export const changesWhenPainted = (tile: TileDefinition) =>
  isContourTerrain(tile) && tile.autotileMask !== SOLID_MASK;

/** The piece without any edge. */
export const wholePiece = (pieces: readonly TileDefinition[]) =>
  pieces.find((tile) => tile.autotileMask === SOLID_MASK);

/** What the tile is a piece of: "Dirt Path Autotile 12" and "Dirt Path · edge 37 · 2" belong to "Dirt Path". */
export function materialName(tile: TileDefinition): string {
  // Contour tiles without a surface of their own are named after how they were drawn: "Rounded stone on grass 255".
  if (isContourTerrain(tile) && !hasSurface(tile)) return inWords(tile.terrain);
  const material = materialOf(tile.name);
  if (material) return inWords(material);
  const name = tile.name.replace(/( autotile| · edge)?[ ·\d]+$/i, "");
  // Plain tiles are told apart by nothing but their numbers.
  return name === "Tile" || !name ? tile.name : name;
}
