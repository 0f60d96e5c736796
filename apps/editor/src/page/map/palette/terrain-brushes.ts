import { SOLID_MASK } from "@halvane/shared/maps/terrain/autotile-masks";
import { isContourTerrain } from "@halvane/shared/maps/terrain/contour-tables";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { inWords } from "../../form/in-words";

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
  for (const [group, pieces] of tilesetLookup(tileset).groups) {
    const contour = pieces.filter(isContourTerrain);
    const tile = wholePiece(contour) ?? wholePiece(pieces) ?? pieces[0]!;
    const key = isContourTerrain(tile) ? `terrain ${tile.terrain}` : `group ${group}`;
    if (!brushes.has(key)) brushes.set(key, { tile, label: materialName(tile) });
  }
  const wanted = search.trim().toLowerCase();
  return [...brushes.values()].filter(({ label }) => label.toLowerCase().includes(wanted));
}

/** The piece without any edge. */
export const wholePiece = (pieces: readonly TileDefinition[]) =>
  pieces.find((tile) => tile.autotileMask === SOLID_MASK);

/** What the tile is a piece of: "Dirt Path Autotile 12" belongs to "Dirt Path". */
export function materialName(tile: TileDefinition): string {
  if (isContourTerrain(tile)) return inWords(tile.terrain);
  return tile.name.replace(/( autotile)?[ \d]+$/i, "") || tile.name;
}
