import { AUTOTILE_MASKS, SOLID_MASK } from "../../../maps/terrain/autotile-masks";
import { deepFreeze } from "../../../model/deep-freeze";
import type { CollisionKind, TileDefinition, Tileset } from "../../../model/tilesets";
import { seedsOf, toTile, toTileset } from "./seeded-tilesets";
import { type ArtStampCell, artStampCells } from "./stamp-designs";
import {
  ATLAS_COLUMNS,
  CONTOUR_PHASES,
  type ContourBand,
  contourBands,
  contourGroup,
  FIRST_STAMP_TILE,
  MATERIAL_BANDS,
  type MaterialBand,
  type MaterialKind,
} from "./tile-bands";
import { TILESET_SPECS, type TilesetWord } from "./tileset-specs";

const MATERIAL_COLORS: Readonly<Record<MaterialKind, string>> = {
  grass: "#5b9949",
  dirt: "#bd9468",
  stone: "#9b9fab",
  water: "#3683aa",
  wood: "#8f6049",
  floor: "#687086",
  wall: "#596077",
  carpet: "#8a3040",
};

const contourTags = (under: string, phase: number) => [
  "renaissance",
  `texture-${phase}`,
  "terrain-contour",
  `blend-under-${under}`,
];

/**
 * Creates a tile without edges. It has the autotile group of the material's first edges, so that painting it on a map
 * also adds the edges around it.
 */
function materialTile(
  kind: MaterialKind,
  variant: number,
  id: number,
  edges: ContourBand | undefined,
): TileDefinition {
  const joins = edges !== undefined && edges.masks.length > AUTOTILE_MASKS.length;
  const tile = toTile(
    {
      name: `Material ${kind} ${variant}`,
      color: MATERIAL_COLORS[kind],
      terrain: kind,
      category: "Materials",
      collisionKind: kind === "water" ? "water" : kind === "wall" ? "blocked" : "passable",
      tags: joins ? contourTags(edges.under, variant) : ["renaissance"],
    },
    id,
  );
  if (!edges) return tile;
  return { ...tile, autotileGroup: contourGroup(kind, edges.under), autotileMask: SOLID_MASK };
}

const materialTiles = ({ kind, variants, firstTile }: MaterialBand, bands: readonly ContourBand[]) => {
  const edges = bands.find(({ material }) => material === kind);
  return Array.from({ length: variants }, (_, variant) =>
    materialTile(kind, variant, firstTile + variant, edges),
  );
};

function contourTiles({ material, under, masks, firstTile }: ContourBand): TileDefinition[] {
  return masks.flatMap((mask, index) =>
    Array.from({ length: CONTOUR_PHASES }, (_, phase) =>
      toTile(
        {
          name: `Rounded ${material} on ${under} ${mask} · ${phase}`,
          color: MATERIAL_COLORS[material],
          terrain: material,
          category: "Rounded edges",
          collisionKind: material === "water" ? "water" : "passable",
          autotileGroup: contourGroup(material, under),
          autotileMask: mask,
          tags: contourTags(under, phase),
        },
        firstTile + index * CONTOUR_PHASES + phase,
      ),
    ),
  );
}

function kindOfStampTile({ design: { key, category }, solid, x }: ArtStampCell): CollisionKind {
  if (solid) return category === "Ponds" ? "water" : "blocked";
  // The steps open the cliff or wall below them, like a bridge opens water. Their stone sides don't.
  return key === "stairs" && x === 1 ? "bridge" : "passable";
}

const stampTiles = (): TileDefinition[] =>
  artStampCells().map((cell, index) => {
    const { design, layer, number } = cell;
    return toTile(
      {
        name: `${design.name} ${number}`,
        color: "#6f7f5c",
        terrain: design.key,
        category: design.category,
        layer,
        collisionKind: kindOfStampTile(cell),
        tags: ["renaissance", design.key],
      },
      FIRST_STAMP_TILE + index,
    );
  });

/**
 * Corrects the animation of the catacombs' water channel. Its original frames are the next tiles, which show a gate,
 * a chain and a torch.
 */
function namedTiles(word: TilesetWord, tiles: readonly TileDefinition[]): TileDefinition[] {
  if (word !== "dungeon") return [...tiles];
  const frameTileIds = tiles.filter(({ name }) => name.startsWith("Water Channel")).map(({ id }) => id);
  return tiles.map((tile) =>
    tile.animation
      ? { ...tile, animation: { ...tile.animation, frameTileIds: frameTileIds.slice(0, 4) } }
      : tile,
  );
}

let known: readonly Tileset[] | undefined;

/** The tilesets of the current art set. Frozen, because all callers share the same records. */
export function createStarterTilesets(): Tileset[] {
  known ??= deepFreeze(buildTilesets());
  return [...known];
}

function buildTilesets(): Tileset[] {
  return TILESET_SPECS.map(([word, name]) => {
    const [plainTiles, stamped] = tilesWithoutEdges(word);
    return {
      ...toTileset(word, name, []),
      name: `Verdant · ${name}`,
      columns: ATLAS_COLUMNS,
      tiles: [...plainTiles, ...contourBands(word).flatMap(contourTiles), ...stamped],
    };
  });
}

/**
 * The tiles of a set without its thousands of edges between grounds: first the named tiles and materials, then the
 * stamps.
 */
export function tilesWithoutEdges(word: TilesetWord): [plain: TileDefinition[], stamped: TileDefinition[]] {
  const bands = contourBands(word);
  const plainTiles = [
    ...namedTiles(word, seedsOf(word).map(toTile)),
    ...MATERIAL_BANDS.flatMap((band) => materialTiles(band, bands)),
  ];
  return [plainTiles, stampTiles()];
}
