/*
 * Extends a plain tileset plan with textured grounds, blended edges and scenery. Tiles and their
 * art are appended in pairs to two parallel lists, and the length of the list gives the next free
 * tile id. The plain tiles therefore go first and keep their ids, the texture tiles are derived
 * from them, and scenery takes the ids after that. The sheet size is known only once the last tile
 * is added.
 */
import { AUTOTILE_MASKS, EVERY_MASK, SOLID_MASK } from "../../../../maps/terrain/autotile-masks";
import type { MapStamp } from "../../../../model/map-stamps";
import type { TileDefinition } from "../../../../model/tilesets";
import type { SceneryObject } from "../../scenery-specs";
import type { GenreMaterial, GenreTilesetSpec } from "../../world-specs";
import { planSceneryObject } from "../scenery/plan-scenery-object";
import { type GenreTilesetPlan, type PlannedMaterial, planGenreTileset, sheetSize } from "../tilesets";
import { contourPartners } from "./contour-partners";
import type { TileArtCell } from "./tile-art";

/**
 * `phaseTiles` uses the position in this list as the phase, so the values must stay equal to their
 * indexes.
 */
const TEXTURE_PHASES = [0, 1, 2, 3];
/** Sheets with more tiles are twice as wide, so that their height stays within texture limits. */
const NARROW_SHEET_MAX_TILES = 4096;

/**
 * A tileset whose grounds have four textures and blended edges, with all scenery of its pack. Order of the tiles:
 * those of the plain plan, then textures and edges by material, then scenery by object.
 */
export interface GenreEnvironmentPlan extends GenreTilesetPlan {
  /** The content of each tile's picture, by tile id. */
  cells: TileArtCell[];
  sceneryStamps: MapStamp[];
  /** The scenery that authors can place. Some stamps show only a part of the piece. */
  offeredStamps: MapStamp[];
}

/**
 * A tile and its picture travel together, so that neither list can get an entry without the other.
 */
interface DrawnTile {
  tile: TileDefinition;
  art: TileArtCell;
}

export function planGenreEnvironment(
  spec: GenreTilesetSpec,
  scenery: readonly SceneryObject[],
): GenreEnvironmentPlan {
  const plan = planGenreTileset(spec);
  const partnersOf = contourPartners(spec.materials);
  const tiles: TileDefinition[] = [];
  const cells: TileArtCell[] = [];
  const add = ({ tile, art }: DrawnTile) => {
    tiles.push(tile);
    cells.push(art);
  };

  // Positions match the ids of the plain plan only if its materials are listed in tile order
  // without gaps. A tile has room for one autotile group, so the first partner wins.
  for (const planned of plan.materials) {
    const [partner] = partnersOf.get(planned.material.id) ?? [];
    for (const tile of tilesOf(planned, plan.tileset.tiles)) add(baseTile(planned.material, tile, partner));
  }
  // Needs a loop of its own: adding textures during the first one would push later plain tiles off
  // their ids.
  for (const { material, firstTileId } of plan.materials) {
    if (material.shape) continue;
    // A ground without partners still gets one pass, with plain textures instead of edges.
    const partners = partnersOf.get(material.id) ?? [undefined];
    for (const partner of partners) {
      // `tiles.length` is read before the call, and the whole batch is returned before any of it
      // is added, so it's the id of the batch's first tile.
      for (const drawn of phaseTiles(material, tiles[firstTileId]!, partner, tiles.length)) add(drawn);
    }
  }
  const offeredStamps: MapStamp[] = [];
  const sceneryStamps = scenery.map((object) => {
    const { pieces, stamp, offered } = planSceneryObject(object, spec.id, tiles.length);
    offeredStamps.push(offered);
    // Piece n is the picture of the stamp's cell n, so both lists must keep the same order.
    for (const [index, tile] of pieces.entries()) {
      const { x, y } = stamp.cells[index]!;
      add({ tile, art: { materialId: object.id, phase: 0, scenery: { x, y } } });
    }
    return stamp;
  });

  // For example, 4565 tiles would need 143 rows at 32 columns, but need 72 at 64.
  const size = sheetSize(tiles.length, tiles.length > NARROW_SHEET_MAX_TILES ? 64 : 32);
  const tileset = { ...plan.tileset, columns: size.columns, tiles };
  return { ...plan, ...size, tileset, cells, sceneryStamps, offeredStamps };
}

const tilesOf = ({ firstTileId, tileCount }: PlannedMaterial, tiles: readonly TileDefinition[]) =>
  tiles.slice(firstTileId, firstTileId + tileCount);

function baseTile(material: GenreMaterial, tile: TileDefinition, partner: string | undefined): DrawnTile {
  // A mask from the plain plan wins. A ground with a partner but no mask counts as fully
  // surrounded by itself, and one with neither stays without a mask.
  const mask = tile.autotileMask ?? (partner === undefined ? undefined : SOLID_MASK);
  return {
    tile: {
      ...tile,
      ...surfaceFields(material, 0, partner, tile.tags),
      ...(mask !== undefined && { autotileMask: mask }),
      ...(material.shape && { category: "Compact scenery" }),
    },
    art: tileArt(material, 0, mask, partner),
  };
}

/**
 * Creates one tile for each mask and texture of a material. With `partner`, the tiles are edges between the two
 * materials.
 */
function phaseTiles(
  material: GenreMaterial,
  first: TileDefinition,
  partner: string | undefined,
  firstId: number,
): DrawnTile[] {
  // Starts from the material's tags, because those of `first` already include `texture-0` and
  // possibly the tag of another partner.
  const surfaces = TEXTURE_PHASES.map((phase) => surfaceFields(material, phase, partner, material.tags));
  return masksOf(material, partner).flatMap((mask, maskIndex) =>
    surfaces.map((surface, phase) => {
      // With `firstId` 102, mask index 37 and phase 1, the id is 102 + 37 × 4 + 1 = 251.
      const id = firstId + maskIndex * surfaces.length + phase;
      const edge = mask === undefined ? "" : ` · edge ${mask}`;
      const tile = {
        ...first,
        ...surface,
        id,
        atlasIndex: id,
        name: `${material.name}${edge} · ${phase + 1}`,
        ...(mask !== undefined && { autotileMask: mask }),
      };
      return { tile, art: tileArt(material, phase, mask, partner) };
    }),
  );
}

function masksOf(material: GenreMaterial, partner: string | undefined): readonly (number | undefined)[] {
  // Checked first, so an autotile material with a partner also gets the full set of masks rather
  // than the 47.
  if (partner !== undefined) return EVERY_MASK;
  return material.autotile ? AUTOTILE_MASKS : [undefined];
}

/** The fields by which autotiling finds a tile. */
function surfaceFields(
  { id }: GenreMaterial,
  phase: number,
  partner: string | undefined,
  tags: readonly string[] = [],
): Partial<TileDefinition> {
  const surfaceTags = ["renaissance", `phase-group:${id}`, `texture-${phase}`];
  // Sets no `autotileGroup`, so the tile keeps the one it was planned with. The set drops repeated
  // tags and keeps the order.
  if (partner === undefined) return { terrain: id, tags: [...new Set([...tags, ...surfaceTags])] };
  return {
    terrain: id,
    autotileGroup: `${id}-on-${partner}`,
    tags: [...new Set([...tags, ...surfaceTags, "terrain-contour", `blend-under-${partner}`])],
  };
}

function tileArt(
  { id, kind, shape, autotile, base }: GenreMaterial,
  phase: number,
  mask: number | undefined,
  partner: string | undefined,
): TileArtCell {
  // A blending partner takes precedence over the material's own base, which counts only for
  // autotiles.
  const under = partner ?? (autotile ? base : undefined);
  return {
    materialId: id,
    phase,
    ...(mask !== undefined && { mask }),
    ...(under !== undefined && { under }),
    ...(partner !== undefined && { contour: true }),
    ...(kind === "wall" && { transparent: true }),
    ...(shape && { scenery: { x: 0, y: 0, small: true } }),
  };
}
