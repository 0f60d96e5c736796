import { memoize } from "../../model/memoize";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { normalizeMask } from "./autotile-masks";

/** Each surface has four textures that alternate in a 2 × 2 pattern. */
const TEXTURE_PHASES = 4;

/** A neighboring material, and the edge tiles toward it. */
export interface ContourPartner {
  terrain: number;
  /** Tile ids by neighbor mask × 4 + texture phase. -1 if the tileset has no such tile. */
  variants: Int32Array | undefined;
}

export interface TileContour {
  /** The terrain as a number, which is faster to compare than a string. */
  terrain: number;
  /** Only for contour tiles. In a tie, the first partner wins. */
  partners: readonly ContourPartner[];
  /** Only for other tiles: the tile with the same surface for each texture phase. */
  phases: readonly (number | undefined)[] | undefined;
}

export interface ContourTables {
  /** One entry per tile, by tile id. */
  tiles: readonly (TileContour | undefined)[];
  /** Whether any tile of the tileset depends on its neighbors. */
  retiles: boolean;
}

export function isContourTerrain(tile: TileDefinition | undefined): boolean {
  return tile?.tags.includes("terrain-contour") ?? false;
}

/** Whether the tile shows a named ground that has several textures. */
export function hasSurface(tile: TileDefinition): boolean {
  return tagWith(tile, "phase-group:") !== undefined;
}

/** The lookup tables of a tileset. If several tiles have the same purpose, the last one is used. */
export const contourTables = memoize(({ tiles: definitions }: Tileset): ContourTables => {
  const terrainNumber = numberTexts();
  const variants = contourVariants(definitions);
  const partnersOf = contourPartners(definitions, variants, terrainNumber);
  const phases = surfacePhases(definitions);

  const tiles: (TileContour | undefined)[] = [];
  for (const tile of definitions) {
    const contour = isContourTerrain(tile);
    const phaseKey = contour ? undefined : phaseSurface(tile);
    tiles[tile.id] = {
      terrain: terrainNumber(tile.terrain),
      partners: contour ? (partnersOf.get(tile.terrain) ?? []) : [],
      phases: phaseKey === undefined ? undefined : phases.get(phaseKey),
    };
  }
  const retiles = definitions.some((tile) => isContourTerrain(tile) || hasSurface(tile));
  return { tiles, retiles };
});

function contourVariants(definitions: readonly TileDefinition[]): Map<string, Int32Array> {
  const groups = new Map<string, Int32Array>();
  for (const tile of definitions) {
    const phase = texturePhase(tile, "texture-0");
    const { autotileGroup, autotileMask } = tile;
    if (!isContourTerrain(tile) || autotileGroup === undefined) continue;
    if (autotileMask === undefined || phase === undefined) continue;
    let variants = groups.get(autotileGroup);
    if (!variants) {
      variants = new Int32Array(256 * TEXTURE_PHASES).fill(-1);
      groups.set(autotileGroup, variants);
    }
    variants[autotileMask * TEXTURE_PHASES + phase] = tile.id;
  }
  for (const variants of groups.values()) fillFromReducedMasks(variants);
  return groups;
}

/** Tilesets with tiles for only the 47 normalized masks use them for all other masks as well. */
function fillFromReducedMasks(variants: Int32Array): void {
  for (let mask = 0; mask < 256; mask += 1) {
    for (let phase = 0; phase < TEXTURE_PHASES; phase += 1) {
      const place = mask * TEXTURE_PHASES + phase;
      if (variants[place] === -1) variants[place] = variants[normalizeMask(mask) * TEXTURE_PHASES + phase]!;
    }
  }
}

function contourPartners(
  definitions: readonly TileDefinition[],
  variants: Map<string, Int32Array>,
  terrainNumber: (terrain: string) => number,
): Map<string, ContourPartner[]> {
  const groupsByTerrain = new Map<string, Map<string, string>>();
  for (const tile of definitions) {
    const partner = tagWith(tile, "blend-under-")?.slice("blend-under-".length);
    if (!isContourTerrain(tile) || partner === undefined || tile.autotileGroup === undefined) continue;
    const groups = groupsByTerrain.get(tile.terrain) ?? new Map<string, string>();
    groupsByTerrain.set(tile.terrain, groups.set(partner, tile.autotileGroup));
  }
  const partnersOf = new Map<string, ContourPartner[]>();
  for (const [terrain, groups] of groupsByTerrain) {
    const ordered = [...groups].sort(([a], [b]) => a.localeCompare(b, "en"));
    partnersOf.set(
      terrain,
      ordered.map(([partner, group]) => ({ terrain: terrainNumber(partner), variants: variants.get(group) })),
    );
  }
  return partnersOf;
}

function surfacePhases(definitions: readonly TileDefinition[]): Map<string, (number | undefined)[]> {
  const surfaces = new Map<string, (number | undefined)[]>();
  for (const tile of definitions) {
    const surface = phaseSurface(tile);
    const phase = texturePhase(tile, undefined);
    if (surface === undefined || phase === undefined) continue;
    const phases = surfaces.get(surface) ?? new Array<number | undefined>(TEXTURE_PHASES).fill(undefined);
    phases[phase] = tile.id;
    surfaces.set(surface, phases);
  }
  return surfaces;
}

function phaseSurface(tile: TileDefinition): string | undefined {
  const group = tagWith(tile, "phase-group:");
  return group === undefined ? undefined : `${tile.autotileMask ?? "solid"} ${group}`;
}

function texturePhase(tile: TileDefinition, otherwise: string | undefined): number | undefined {
  const tag = tagWith(tile, "texture-") ?? otherwise;
  const phase = ["texture-0", "texture-1", "texture-2", "texture-3"].indexOf(tag ?? "");
  return phase < 0 ? undefined : phase;
}

function tagWith(tile: TileDefinition, prefix: string): string | undefined {
  return tile.tags.find((tag) => tag.startsWith(prefix));
}

function numberTexts(): (text: string) => number {
  const numbers = new Map<string, number>();
  return (text) => {
    const number = numbers.get(text) ?? numbers.size;
    numbers.set(text, number);
    return number;
  };
}
