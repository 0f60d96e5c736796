import { plainTile, withPlainTiles } from "../maps/plain-tiles";
import { geometryOf, sheetCapacity } from "../maps/sheet-geometry";
import type { Asset } from "../model/assets";
import type { GameMap } from "../model/maps";
import { ownValue } from "../model/own-value";
import { type TileDefinition, TileDefinitionSchema, type TileSheet, type Tileset } from "../model/tilesets";
import { shippedTileset } from "./shipped-tilesets";

/**
 * Changes a tileset's picture, and its tiles to match. If the author has edited the new picture's tiles before, they
 * are restored. Otherwise, shipped pictures get their shipped tiles, and the author's own pictures get plain ones.
 * Tiles that are used on maps but missing from the new picture are added at the end.
 */
export function withPicture(
  tileset: Tileset,
  before: Asset | undefined,
  picture: Asset | undefined,
  maps: readonly GameMap[],
): Tileset {
  const { assetId: _, leftSheets = {}, ...record } = tileset;
  const path = picture?.path ?? NO_PICTURE;
  // Two assets can share a file.
  if (picture && path === before?.path) return { ...tileset, assetId: picture.id };
  const sheet = ownValue(leftSheets, path) ?? shippedSheet(picture, tileset) ?? plainSheet(picture, tileset);
  const places = placesOn(sheet, picture);
  // If a shipped picture has room for another row of tiles, the author has drawn more tiles on it.
  const hasMoreTiles = picture?.source === "imported" || places - sheet.tiles.length >= sheet.columns;
  const tiles = hasMoreTiles ? withPlainTiles(sheet.tiles, places) : sheet.tiles;
  const ids = new Set(tiles.map(({ id }) => id));
  const missing = tileset.tiles.flatMap(({ id }) => (ids.has(id) ? [] : id));
  // The author may still cut an imported picture into smaller tiles, which then need the missing ids. So all ids
  // stay.
  const kept = picture?.source === "imported" ? missing : usedOnMaps(missing, maps);

  const { [path]: __, ...left } = editedTileSheets(tileset, before);
  return {
    ...record,
    ...tileSheet(sheet),
    tiles: [...tiles, ...kept.map((id) => plainTile(id, Math.max(id, places)))],
    ...(picture && { assetId: picture.id }),
    ...(Object.keys(left).length > 0 && { leftSheets: left }),
  };
}

/** Returns the author's edited tiles for every picture of this tileset, including the current one. */
export function editedTileSheets(
  tileset: Tileset,
  picture: Asset | undefined,
): Readonly<Record<string, TileSheet>> {
  const { leftSheets = {}, assetId = NO_PICTURE } = tileset;
  if (isAsShipped(tileset, picture)) return leftSheets;
  const sheet = tileSheet(tileset);
  const tiles = picture?.source === "imported" ? withoutPlainEnd(sheet.tiles) : sheet.tiles;
  return { ...leftSheets, [picture?.path ?? assetId]: { ...sheet, tiles } };
}

/**
 * Removes unedited tiles at the end, because they can be created again from the picture. Keeps the first tile if all
 * are unedited.
 */
function withoutPlainEnd(tiles: TileDefinition[]): TileDefinition[] {
  if (tiles.some(({ id }, position) => id !== position)) return tiles;
  const lastMade = tiles.findLastIndex((tile) => textOf(tile) !== textOf(plainTile(tile.id)));
  return tiles.slice(0, Math.max(lastMade, 0) + 1);
}

function usedOnMaps(tileIds: readonly number[], maps: readonly GameMap[]): readonly number[] {
  if (tileIds.length === 0) return tileIds;
  const shown = new Set(maps.flatMap(({ layers }) => layers.flatMap(({ data }) => [...new Set(data)])));
  return tileIds.filter((id) => shown.has(id));
}

/** Key for a tileset without a picture, whose tiles show plain colors. */
const NO_PICTURE = "";

function tileSheet({ tileWidth, tileHeight, margin, spacing, columns, tiles }: TileSheet): TileSheet {
  return { tileWidth, tileHeight, margin, spacing, columns, tiles };
}

function placesOn(sheet: TileSheet, picture: Asset | undefined): number {
  const { width = 0, height = 0 } = picture?.metadata ?? {};
  return sheetCapacity(sheet, width, height).rows * sheet.columns;
}

/**
 * Returns the shipped tiles of a picture. An imported picture with the size of the tileset's original one counts as
 * an edited version of it, and gets the same tiles with their terrain edges.
 */
function shippedSheet(picture: Asset | undefined, { id }: Tileset): TileSheet | undefined {
  const ids = picture ? [picture.id.replace("asset-", ""), id] : [id];
  const sheets = ids.flatMap((tilesetId) => shippedTileset(tilesetId) ?? []);
  return picture ? sheets.find((sheet) => fits(sheet, picture)) : sheets[0];
}

/**
 * Whether a picture has the size of the shipped sheet. A shipped picture may be taller, because authors can draw more
 * tiles on it.
 */
function fits({ tileWidth, tileHeight, columns, tiles }: TileSheet, { metadata, source }: Asset): boolean {
  const { width = 0, height = 0 } = metadata;
  const shippedHeight = Math.ceil(tiles.length / columns) * tileHeight;
  const isAsHigh = source === "imported" ? height === shippedHeight : height >= shippedHeight;
  return width === columns * tileWidth && isAsHigh;
}

function plainSheet(picture: Asset | undefined, tileset: Tileset): TileSheet {
  if (!picture) return tileset;
  const { width = 0, height = 0 } = picture.metadata;
  const sheet = { ...tileset, columns: sheetCapacity(tileset, width, height).columns || tileset.columns };
  return { ...sheet, tiles: withPlainTiles([], placesOn(sheet, picture)) };
}

function isAsShipped(tileset: Tileset, picture: Asset | undefined): boolean {
  const shipped = shippedSheet(picture, tileset);
  if (!shipped || JSON.stringify(geometryOf(shipped)) !== JSON.stringify(geometryOf(tileset))) return false;
  return tileset.tiles.every((tile, position) => {
    const came = shipped.tiles[position] ?? plainTile(tile.id, tile.atlasIndex);
    return textOf(tile) === textOf(came);
  });
}

/** Parsing puts the fields in the same order, so that the texts can be compared. */
const textOf = (tile: TileDefinition) => JSON.stringify(TileDefinitionSchema.parse(tile));
