import type { GameMap } from "../../model/maps";
import type { Tileset } from "../../model/tilesets";

const TILE_NAMES = [
  "Grass",
  "Path",
  "Water",
  "Stone Wall",
  "Wood Floor",
  "Dungeon Floor",
  "Hazard",
  "Flowers",
] as const;

/** The outdoor tile that replaces each tile of the palette, by the palette tile's id. */
const ON_OUTDOOR: readonly number[] = [0, 23, 24, 40, 0, 0, 51, 44];
const ON_OTHERS: readonly number[] = [0, 1, 2, 32, 0, 0, 3, 44];

/** Whether this is the palette of eight colored tiles, used before tilesets had pictures. */
export function isLegacyBasicTileset({ id, tileWidth, tileHeight, tiles }: Tileset): boolean {
  return (
    id === "tileset-basic" &&
    tileWidth === 16 &&
    tileHeight === 16 &&
    tiles.length === TILE_NAMES.length &&
    tiles.every(({ name }, index) => name === TILE_NAMES[index])
  );
}

export const hasLegacyBasicTileset = (tilesets: readonly Tileset[]): boolean =>
  tilesets.some(isLegacyBasicTileset);

interface Destination {
  readonly tilesetId: string;
  readonly templates: readonly GameMap["template"][];
  /** Words in the map's name. */
  readonly words: readonly string[];
}

/** The first match is used. */
const DESTINATIONS: readonly Destination[] = [
  {
    tilesetId: "tileset-interior",
    templates: ["house", "interior"],
    words: ["house", "home", "shop", "inn", "workshop"],
  },
  {
    tilesetId: "tileset-dungeon",
    templates: ["dungeon", "cave"],
    words: ["dungeon", "crypt", "catacomb", "underground"],
  },
  { tilesetId: "tileset-battle-arena", templates: ["battle-arena"], words: ["arena", "battle"] },
  { tilesetId: "tileset-forest", templates: ["forest"], words: ["forest"] },
  { tilesetId: "tileset-graveyard", templates: [], words: ["grave"] },
  { tilesetId: "tileset-ruins", templates: [], words: ["ruin"] },
  { tilesetId: "tileset-village", templates: ["town"], words: ["village", "town"] },
];

/** Chooses the tileset for a map that was painted with the palette. */
export function targetTilesetId({ template, name }: Pick<GameMap, "template" | "name">): string {
  const lowerName = name.toLowerCase();
  const destination = DESTINATIONS.find(
    ({ templates, words }) => templates.includes(template) || words.some((word) => lowerName.includes(word)),
  );
  return destination?.tilesetId ?? "tileset-outdoor";
}

const tableOf = (tilesetId: string) => (tilesetId === "tileset-outdoor" ? ON_OUTDOOR : ON_OTHERS);

export function convertLegacyTileId(tileId: number, tilesetId: string): number {
  return tileId < 0 ? tileId : (tableOf(tilesetId)[tileId] ?? 0);
}

/** Whether a tileset has all tiles that replace the tiles of the palette. */
export function takesLegacyTiles({ id, tiles }: Tileset): boolean {
  const held = new Set(tiles.map((tile) => tile.id));
  return tableOf(id).every((tileId) => held.has(tileId));
}
