import { withPicture } from "@halvane/shared/content/tileset-pictures";
import { updateCollisionForTileset } from "@halvane/shared/maps/collision-for-tileset";
import { recordCopy } from "@halvane/shared/maps/copied-cells";
import { withPlainTiles } from "@halvane/shared/maps/plain-tiles";
import { sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import { withColumns } from "@halvane/shared/maps/tileset-columns";
import type { GameMap } from "@halvane/shared/model/maps";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { produce } from "immer";
import { applyChange, type Change } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";
import { replaceMap } from "../store/replace-map";
import { hideStampsOfOldPicture } from "./hide-stamps";

/** One labeled edit of all selected tiles, undone as one step. */
export type EditTiles = (label: string, change: Change<TileDefinition>) => void;

export function tileEditor({ id }: Tileset, tileIds: readonly number[]): EditTiles {
  return (label, change) => {
    const chosen = new Set(tileIds);
    editTileset(label, id, (tileset) => {
      const tiles = tileset.tiles.map((tile) =>
        chosen.has(tile.id) ? produce(tile, (draft) => applyChange(draft, change)) : tile,
      );
      const isChanged = (tile: TileDefinition, position: number) => tile !== tileset.tiles[position];
      const start = tiles.findIndex(isChanged);
      if (start < 0) return tileset;
      // Only the changed tiles are validated again.
      recordCopy(tiles, tileset.tiles, { start, end: tiles.findLastIndex(isChanged) + 1 });
      return { ...tileset, tiles };
    });
  };
}

/**
 * Edits a tileset, and updates its maps in the same undo step: their collision and their cell size follow the tiles.
 */
function editTileset(label: string, id: string, change: (tileset: Tileset) => Tileset): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const { tilesets, maps, assets } = openedProject!.bundle;
  const position = tilesets.findIndex((tileset) => tileset.id === id);
  const before = tilesets[position];
  const after = before && change(before);
  if (!after || after === before) return;
  mutateBundle(label, (bundle) => {
    // Frozen, so that Immer doesn't search the tileset's thousands of tiles for drafts.
    bundle.tilesets[position] = Object.freeze(after);
    for (const map of maps.filter(({ tilesetId }) => tilesetId === id)) {
      const followed = withCellsOf(updateCollisionForTileset(map, before, after), before, after);
      if (followed !== map) replaceMap(bundle, followed);
    }
    if (after.assetId !== before.assetId) hideStampsOfOldPicture(bundle, before, after, assets);
  });
}

/**
 * Gives a map's cells the new tile size. Maps whose cells already had a different size keep it, because the editor
 * has no field to set it again.
 */
function withCellsOf(map: GameMap, before: Tileset, { tileWidth, tileHeight }: Tileset): GameMap {
  const fits = map.tileWidth === before.tileWidth && map.tileHeight === before.tileHeight;
  const isNew = tileWidth !== before.tileWidth || tileHeight !== before.tileHeight;
  return fits && isNew ? { ...map, tileWidth, tileHeight } : map;
}

export function changeImage(tilesetId: string, assetId: string | undefined): void {
  const { openedProject, addOutput } = useEditorStore.getState();
  const { assets, maps, tilesets } = openedProject!.bundle;
  if (tilesets.find(({ id }) => id === tilesetId)?.assetId === assetId) return;
  const picture = (wanted: string | undefined) => assets.find(({ id }) => id === wanted);
  const madeOfIt = maps.filter((map) => map.tilesetId === tilesetId);
  editTileset("Change tileset image", tilesetId, (tileset) =>
    withPicture(tileset, picture(tileset.assetId), picture(assetId), madeOfIt),
  );
  // An author who only wanted to change one map doesn't see the others.
  if (madeOfIt.length > 1) {
    addOutput("info", `${madeOfIt.length} maps look different now, because they all use this tileset.`);
  }
}

/** The number of columns and rows of tiles on the tileset's sheet, or 0 if it has no sheet. */
function tilesOnSheet(tileset: Tileset) {
  const { assets } = useEditorStore.getState().openedProject!.bundle;
  const { width = 0, height = 0 } = assets.find(({ id }) => id === tileset.assetId)?.metadata ?? {};
  return sheetCapacity(tileset, width, height);
}

/**
 * Below this tile size, no missing tiles are added: the author is probably still typing the size, and a large sheet
 * would get hundreds of thousands of tiles.
 */
const SMALLEST_TILE = 8;

type GeometryField = "tileWidth" | "tileHeight" | "margin" | "spacing" | "columns";

export function changeGeometry(tilesetId: string, field: GeometryField, label: string, value: number): void {
  editTileset(label, tilesetId, (tileset) => {
    if (tileset[field] === value) return tileset;
    return field === "columns"
      ? withMoreColumns(tileset, value)
      : recutSheet(tileset, { ...tileset, [field]: value });
  });
}

/**
 * Changes the number of columns toward the width of the sheet, which another program may have resized. Tiles keep
 * their pictures.
 */
function withMoreColumns(tileset: Tileset, wanted: number): Tileset {
  const sheet = tilesOnSheet(tileset);
  const [least, most] = [tileset.columns, sheet.columns || wanted].sort((one, other) => one - other);
  const columns = Math.min(Math.max(wanted, least!), most!);
  return columns === tileset.columns ? tileset : withColumns(tileset, columns, sheet.rows);
}

/**
 * Cuts the sheet into tiles again. A tileset has as many columns as its sheet until the author sets a different
 * number. Adds the tiles that are missing, so that the author can paint with the whole sheet.
 */
function recutSheet(before: Tileset, tileset: Tileset): Tileset {
  const sheet = tilesOnSheet(tileset);
  // A sheet can be narrower than one tile until the tile size is changed.
  const isCutByBreadth = [before.columns, 0].includes(tilesOnSheet(before).columns);
  const columns = (isCutByBreadth && sheet.columns) || tileset.columns;
  const places = Math.min(tileset.tileWidth, tileset.tileHeight) < SMALLEST_TILE ? 0 : sheet.rows * columns;
  return { ...tileset, columns, tiles: withPlainTiles(tileset.tiles, places) };
}
