/*
 * Turns a list of materials into a numbered tile sheet. planGenreTileset walks the materials in
 * order, gives each the next free id or run of ids, and sizes a grid to hold them. tileFor fills
 * in a tile's defaults, and the autotile variants go through it too, adding a name, group and
 * mask. An id is both a position in the tile list and a position in the picture, so inserting a
 * material shifts the ids of the tiles after it.
 */
import { AUTOTILE_MASKS } from "../../../maps/terrain/autotile-masks";
import type { Asset } from "../../../model/assets";
import { PROJECT_SCHEMA_VERSION } from "../../../model/engine";
import type { CollisionKind, LayerRole, TileDefinition, Tileset } from "../../../model/tilesets";
import { originalPicture } from "../../original-picture";
import { STARTER_TILE_SIZE } from "../../starter/pictures/starter-sizes";
import { tilesetAssetId } from "../pack-paths";
import type { GenreMaterial, GenreTilesetSpec } from "../world-specs";

export const GENRE_TILESET_COLUMNS = 8;

/** The range of a material's tiles: one tile, or 47 in the order of `AUTOTILE_MASKS`. */
export interface PlannedMaterial {
  material: GenreMaterial;
  /**
   * The material's tiles are consecutive, so its last id is firstTileId + tileCount - 1.
   */
  firstTileId: number;
  tileCount: number;
}

/** A tileset record with the layout of its sheet. A tile's id is its position in the sheet. */
export interface GenreTilesetPlan {
  spec: GenreTilesetSpec;
  materials: PlannedMaterial[];
  columns: number;
  rows: number;
  tileSize: number;
  /** Size of the sheet in pixels. */
  width: number;
  height: number;
  tileset: Tileset;
}

/**
 * A kind set on the material wins, and a hazard stays a hazard even when its collision flag is
 * set. Walls have no case of their own here, because tileFor works out their flag before it calls.
 */
export function defaultCollisionKind(material: GenreMaterial): CollisionKind {
  if (material.collisionKind) return material.collisionKind;
  if (material.kind === "hazard") return "hazard";
  return material.collision ? "blocked" : "passable";
}

/**
 * Walls, hazards and other kinds without a layer of their own go to details, not to ground.
 */
export function defaultLayer(material: GenreMaterial): LayerRole {
  return material.layer ?? (material.kind === "ground" || material.kind === "floor" ? "ground" : "details");
}

export function tileFor(
  material: GenreMaterial,
  id: number,
  extra: Partial<TileDefinition> = {},
): TileDefinition {
  // A wall blocks even if its material leaves the flag out or sets it to false. The copy passed to
  // defaultCollisionKind carries this result, so that flag and kind start from the same value.
  const collision = material.collision === true || material.kind === "wall";
  return {
    id,
    name: material.name,
    color: material.color,
    atlasIndex: id,
    collision,
    collisionKind: defaultCollisionKind({ ...material, collision }),
    terrain: material.terrain ?? material.id,
    category: material.kind,
    layerRecommendation: defaultLayer(material),
    movementCost: material.movementCost ?? 1,
    region: 0,
    damage: material.damage ?? 0,
    tags: [material.kind, ...(material.tags ?? [])],
    ...extra,
  };
}

export function planGenreTileset(spec: GenreTilesetSpec): GenreTilesetPlan {
  const tiles: TileDefinition[] = [];
  const materials = spec.materials.map((material): PlannedMaterial => {
    // The list's length is the next free id. A plain, an autotile and another plain material start
    // at 0, 1 and 48, because the autotile takes ids 1 to 47.
    const firstTileId = tiles.length;
    if (material.autotile) tiles.push(...autotileVariants(material, firstTileId));
    else tiles.push(tileFor(material, firstTileId));
    return { material, firstTileId, tileCount: tiles.length - firstTileId };
  });
  const columns = spec.columns ?? GENRE_TILESET_COLUMNS;
  return {
    spec,
    materials,
    tileSize: STARTER_TILE_SIZE,
    ...sheetSize(tiles.length, columns),
    tileset: {
      schemaVersion: PROJECT_SCHEMA_VERSION,
      id: spec.id,
      name: spec.name,
      assetId: tilesetAssetId(spec.id),
      tileWidth: STARTER_TILE_SIZE,
      tileHeight: STARTER_TILE_SIZE,
      margin: 0,
      spacing: 0,
      columns,
      tiles,
    },
  };
}

export function sheetSize(tileCount: number, columns: number) {
  // 49 tiles in 8 columns need 7 rows, the last holding a single tile. An empty tileset still gets
  // one row, so the sheet's height is not zero.
  const rows = Math.max(1, Math.ceil(tileCount / columns));
  return { columns, rows, width: columns * STARTER_TILE_SIZE, height: rows * STARTER_TILE_SIZE };
}

/** The asset record of a planned sheet, whose cells have no spacing. */
export function tilesetAssetFor(plan: GenreTilesetPlan, path: string): Asset {
  // The asset id comes from the same function and spec id as the tileset's assetId, which is what
  // links the two records.
  const { id, name } = plan.spec;
  return originalPicture(
    {
      id: tilesetAssetId(id),
      name: `${name} Tiles`,
      category: "tilesets",
      path,
      tags: ["genre-pack", "tileset"],
    },
    {
      width: plan.width,
      height: plan.height,
      transparentExpected: false,
      role: "tileset",
      frameWidth: plan.tileSize,
      frameHeight: plan.tileSize,
      columns: plan.columns,
      rows: plan.rows,
    },
  );
}

function autotileVariants(material: GenreMaterial, firstTileId: number): TileDefinition[] {
  // The mask order fixes the tile order, so variant n of a material has the id firstTileId + n -
  // 1. Names count from 1, and the extra fields replace the plain name set by tileFor.
  return AUTOTILE_MASKS.map((autotileMask, index) =>
    tileFor(material, firstTileId + index, {
      name: `${material.name} ${index + 1}`,
      autotileGroup: material.id,
      autotileMask,
    }),
  );
}
