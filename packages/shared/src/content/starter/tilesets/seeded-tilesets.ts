/*
 * Turns the short tile seeds into full tile records and wraps them in a tileset. A seed's position
 * in its list becomes both its tile id and its place in the atlas, so the order of the seeds
 * decides what existing maps show.
 */
import { PROJECT_SCHEMA_VERSION } from "../../../model/engine";
import type { TileDefinition, Tileset } from "../../../model/tilesets";
import { STARTER_TILE_SIZE } from "../pictures/starter-sizes";
import { outdoorSeeds, solidaritySeeds, type TileSeed, thematicSeeds, villageSeeds } from "./tile-seeds";
import type { TilesetWord } from "./tileset-specs";

const SEEDED_TILES = 64;

/** Creates a tile, with movement rules that depend on its collision kind. */
export function toTile(seed: TileSeed, id: number): TileDefinition {
  const collisionKind = seed.collisionKind ?? "passable";
  // The collision flag is true for every kind but passable, even for slow ground and bridges, so
  // read collisionKind to learn whether a tile really blocks. The optional autotile fields are
  // tested against undefined because mask 0 is a real mask.
  return {
    id,
    name: seed.name,
    color: seed.color,
    atlasIndex: id,
    collision: collisionKind !== "passable",
    collisionKind,
    terrain: seed.terrain,
    category: seed.category,
    layerRecommendation: seed.layer ?? "ground",
    movementCost: collisionKind === "slow" ? 1.8 : collisionKind === "blocked" ? 100 : 1,
    region: collisionKind === "water" ? 1 : collisionKind === "hazard" ? 2 : 0,
    damage: collisionKind === "hazard" ? 5 : 0,
    ...(seed.autotileGroup !== undefined && { autotileGroup: seed.autotileGroup }),
    ...(seed.autotileMask !== undefined && { autotileMask: seed.autotileMask }),
    ...(seed.animation && { animation: structuredClone(seed.animation) }),
    tags: [...(seed.tags ?? [])],
  };
}

/**
 * Seeds after the 64th are dropped. An empty list gives a bare record, which the art tilesets fill
 * with their own tiles.
 */
export function toTileset(id: string, name: string, seeds: readonly TileSeed[]): Tileset {
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    id: `tileset-${id}`,
    name,
    assetId: `asset-tileset-${id}`,
    tileWidth: STARTER_TILE_SIZE,
    tileHeight: STARTER_TILE_SIZE,
    margin: 0,
    spacing: 0,
    columns: 8,
    tiles: seeds.slice(0, SEEDED_TILES).map(toTile),
  };
}

export function seedsOf(key: TilesetWord): readonly TileSeed[] {
  if (key === "outdoor") return outdoorSeeds;
  if (key === "village") return villageSeeds;
  return key === "solidarity-props" ? solidaritySeeds : thematicSeeds(key);
}
