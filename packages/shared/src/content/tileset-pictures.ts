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
  const { assetId: _, leftSheets = {}, ...record } = tileset;
  const sheet = ownValue(leftSheets, pathOf(picture)) ?? sheetOf(picture, tileset);
  const places = placesOn(sheet, picture);
  const tiles = picture?.source === "imported" ? withPlainTiles(sheet.tiles, places) : sheet.tiles;
  const ids = new Set(tiles.map(({ id }) => id));
  const missing = tileset.tiles.filter(({ id }) => !ids.has(id));

  const left = new Map(Object.entries(leftSheets));
  left.delete(pathOf(picture));
  if (!isAsShipped(tileset, before)) left.set(pathOf(before), tileSheet(tileset));
  return {
    ...record,
    ...tileSheet(sheet),
    tiles: [...tiles, ...missing.map(({ id }) => plainTile(id, Math.max(id, places)))],
    ...(picture && { assetId: picture.id }),
    ...(left.size > 0 && { leftSheets: Object.fromEntries(left) }),
  };
}

/** Tiles without a picture show their colours. */
const pathOf = (picture: Asset | undefined) => picture?.path ?? "";

function tileSheet({ tileWidth, tileHeight, margin, spacing, columns, tiles }: TileSheet): TileSheet {
  return { tileWidth, tileHeight, margin, spacing, columns, tiles };
}

function placesOn(sheet: TileSheet, picture: Asset | undefined): number {
  const { width = 0, height = 0 } = picture?.metadata ?? {};
  return sheetCapacity(sheet, width, height).rows * sheet.columns;
}

/** What a picture of the author's own that is as large as the tileset's first one was drawn over that, and joins as it does. */
function sheetOf(picture: Asset | undefined, tileset: Tileset): TileSheet {
  if (!picture) return tileset;
  const shipped = shippedSheets(picture, tileset).find((sheet) => isAsLarge(sheet, picture));
  if (shipped) return shipped;
  const { width = 0, height = 0 } = picture.metadata;
  return { ...tileset, columns: sheetCapacity(tileset, width, height).columns || tileset.columns, tiles: [] };
}

/** The one that belongs to the picture, and the one that the tileset came with. */
const shippedSheets = (picture: Asset | undefined, { id }: Tileset) =>
  [picture?.id.replace("asset-", "") ?? "", id].flatMap((tilesetId) => shippedTileset(tilesetId) ?? []);

const isAsLarge = ({ tileWidth, tileHeight, columns, tiles }: TileSheet, { metadata }: Asset) =>
  metadata.width === columns * tileWidth &&
  metadata.height === Math.ceil(tiles.length / columns) * tileHeight;

/** Then nothing of it is the author's. */
function isAsShipped(tileset: Tileset, picture: Asset | undefined): boolean {
  return shippedSheets(picture, tileset).some(({ tiles }) =>
    tiles.every((tile, position) => textOf(tile) === textOf(tileset.tiles[position])),
  );
}

/** Parsed, so that its fields stand in one order. */
const textOf = (tile: TileDefinition | undefined) => tile && JSON.stringify(TileDefinitionSchema.parse(tile));
