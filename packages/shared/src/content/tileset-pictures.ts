import { plainTile, withPlainTiles } from "../maps/plain-tiles";
import { sheetCapacity } from "../maps/sheet-geometry";
import type { Asset } from "../model/assets";
import { ownValue } from "../model/own-value";
import { type TileDefinition, TileDefinitionSchema, type TileSheet, type Tileset } from "../model/tilesets";
import { shippedTileset } from "./shipped-tilesets";

/**
 * The tileset with another picture, and so with the tiles that belong to it: as the author has left them, as they are
 * shipped, or, on a picture of his own, plain ones. Maps may show tiles that the picture lacks: these come last.
 */
export function withPicture(
  tileset: Tileset,
  before: Asset | undefined,
  picture: Asset | undefined,
): Tileset {
  const { assetId, leftSheets = {}, ...record } = tileset;
  const path = picture?.path ?? NO_PICTURE;
  const sheet = ownValue(leftSheets, path) ?? sheetOf(picture, tileset);
  const places = placesOn(sheet, picture);
  // He may have drawn on since.
  const tiles = picture?.source === "imported" ? withPlainTiles(sheet.tiles, places) : sheet.tiles;
  const ids = new Set(tiles.map(({ id }) => id));
  const missing = tileset.tiles.filter(({ id }) => !ids.has(id));

  const left = new Map(Object.entries(leftSheets));
  left.delete(path);
  const made = madeByAuthor(tileset, before);
  if (made) left.set(before?.path ?? assetId ?? NO_PICTURE, made);
  return {
    ...record,
    ...tileSheet(sheet),
    tiles: [...tiles, ...missing.map(({ id }) => plainTile(id, Math.max(id, places)))],
    ...(picture && { assetId: picture.id }),
    ...(left.size > 0 && { leftSheets: Object.fromEntries(left) }),
  };
}

/** Then tiles show their colours. */
const NO_PICTURE = "";

function tileSheet({ tileWidth, tileHeight, margin, spacing, columns, tiles }: TileSheet): TileSheet {
  return { tileWidth, tileHeight, margin, spacing, columns, tiles };
}

function placesOn(sheet: TileSheet, picture: Asset | undefined): number {
  const { width = 0, height = 0 } = picture?.metadata ?? {};
  return sheetCapacity(sheet, width, height).rows * sheet.columns;
}

/** A picture of the author's own that is as large as the tileset's first one was drawn over that, and joins as it does. */
function sheetOf(picture: Asset | undefined, tileset: Tileset): TileSheet {
  if (!picture) return tileset;
  const shipped = shippedSheets(picture, tileset).find((sheet) => isAsLarge(sheet, picture));
  if (shipped) return shipped;
  const { width = 0, height = 0 } = picture.metadata;
  const sheet = { ...tileset, columns: sheetCapacity(tileset, width, height).columns || tileset.columns };
  return { ...sheet, tiles: withPlainTiles([], placesOn(sheet, picture)) };
}

/** The one that belongs to the picture, and the one that the tileset came with. */
const shippedSheets = (picture: Asset | undefined, { id }: Tileset) =>
  [picture?.id.replace("asset-", "") ?? "", id].flatMap((tilesetId) => shippedTileset(tilesetId) ?? []);

const isAsLarge = ({ tileWidth, tileHeight, columns, tiles }: TileSheet, { metadata }: Asset) =>
  metadata.width === columns * tileWidth &&
  metadata.height === Math.ceil(tiles.length / columns) * tileHeight;

/**
 * What to keep of a picture's tiles; nothing where they are as they were shipped. Earlier versions of the editor left
 * another picture's tiles on a bought sheet: of these, only those stay that the author has changed.
 */
function madeByAuthor(tileset: Tileset, picture: Asset | undefined): TileSheet | undefined {
  const shipped = shippedSheets(picture, tileset);
  const isShipped = (tile: TileDefinition, position: number) =>
    shipped.some(({ tiles }) => textOf(tile) === textOf(tiles[position]));
  if (picture?.source === "imported" && !shipped.some((sheet) => isAsLarge(sheet, picture))) {
    const tiles = tileset.tiles.map((tile, position) =>
      isShipped(tile, position) ? plainTile(tile.id) : tile,
    );
    return { ...tileSheet(tileset), tiles };
  }
  const isPlain = (tile: TileDefinition) => textOf(tile) === textOf(plainTile(tile.id, tile.atlasIndex));
  const isAsItCame = tileset.tiles.every((tile, position) => isShipped(tile, position) || isPlain(tile));
  return isAsItCame ? undefined : tileSheet(tileset);
}

/** Parsed, so that its fields stand in one order. */
const textOf = (tile: TileDefinition | undefined) => tile && JSON.stringify(TileDefinitionSchema.parse(tile));
