/*
 * Puts a whole map together as one image, from sheets read off disk. `mapPicture` crops tiles out
 * of the tileset's atlas and pastes them layer by layer; on the way, `drawEvents` adds a still
 * frame for each event whose asset is known. File names are derived from tileset and asset ids, so
 * renaming one means renaming the other.
 */
import { fileURLToPath } from "node:url";
import {
  createSampleAssets,
  createSampleClips,
} from "@halvane/shared/content/sample-game/furnishings/pictures";
import { RENAISSANCE_ART } from "@halvane/shared/content/starter/pictures/renaissance-art";
import { CARDINAL_DIRECTIONS } from "@halvane/shared/content/starter/pictures/starter-sizes";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import type { Asset } from "@halvane/shared/model/assets";
import { ENGINE_DIRECTIONS_8 } from "@halvane/shared/model/directions";
import { FACING_DIRECTIONS, type MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, pastePicture } from "../drawing/picture";
import { readPng } from "../drawing/read-png";
import { TILE } from "./tile-size";

const ART = fileURLToPath(
  new URL("../../../templates/sample-action-rpg/assets/renaissance/", import.meta.url),
);

export const readPicture = (name: string): ImageBuffer => readPng(`${ART}${name}.png`);

/**
 * When both lists contain the same id, the sample asset wins because it comes later.
 */
const SHOWN_ASSETS = new Map(
  [...RENAISSANCE_ART.assets, ...createSampleAssets()].map((asset) => [asset.id, asset]),
);
const SAMPLE_CLIPS = createSampleClips();

/** Draws the events in their cells with the look of their first page, from back to front. */
function drawEvents(picture: ImageBuffer, { events }: GameMap): void {
  // Sorting a copy leaves the map's own event order untouched. Events further down are pasted
  // later and cover those behind them.
  for (const { x, y, facing, pages, ...event } of [...events].sort((a, b) => a.y - b.y)) {
    const action = pages[0]?.animationAction ?? event.animationAction ?? "";
    const asset = SHOWN_ASSETS.get(pages[0]?.spriteAssetId ?? event.spriteAssetId ?? "");
    if (!asset) continue;
    const { frameWidth = TILE, frameHeight = TILE, originX = 0, originY = 0, columns = 1 } = asset.metadata;
    const clip = SAMPLE_CLIPS.find(
      (candidate) => candidate.assetId === asset.id && candidate.action === action,
    );
    // A clip's first frame is already a cell number; otherwise the row is multiplied by the
    // columns to reach its first cell. Row 2 of a four-column sheet gives cell 8, so `left` is 0
    // and `top` is two frames down.
    const cell =
      clip?.frames[0]?.frame ?? (/^(active|lit)$/.test(action) ? 1 : rowOf(asset, facing)) * columns;
    const left = (cell % columns) * frameWidth;
    const top = Math.floor(cell / columns) * frameHeight;
    const frame = cropPicture(
      readPicture(asset.id.replace("asset-", "")),
      left,
      top,
      frameWidth,
      frameHeight,
    );
    // The asset's origin lands on the middle of the cell's lower edge, so tall sprites rise above
    // their cell.
    pastePicture(picture, frame, (x + 0.5) * TILE - originX, (y + 1) * TILE - originY);
  }
}

/**
 * Returns the sheet row for a direction. Villagers have four rows per action, the cast has eight, and objects have
 * one.
 */
function rowOf({ id }: Asset, facing: MapEvent["facing"]): number {
  // The sheets' rows must keep the order of the direction lists, since the index is used as the
  // row.
  if (!id.startsWith("asset-sprite-")) return 0;
  const isCast = id.endsWith("-idle");
  const heading = FACING_DIRECTIONS[facing];
  return isCast
    ? ENGINE_DIRECTIONS_8.indexOf(heading)
    : (CARDINAL_DIRECTIONS as readonly string[]).indexOf(heading);
}

/** Draws a whole map as it is at the start of the game, for checking the tiles and the composition. */
export function mapPicture(map: GameMap): ImageBuffer {
  // The map must use one of the starter tilesets.
  const tileset = createStarterTilesets().find((candidate) => candidate.id === map.tilesetId)!;
  const atlas = readPicture(tileset.id);
  const picture = createImage(map.width * tileset.tileWidth, map.height * tileset.tileHeight);
  // Each tile id is cropped once per map, however many cells show it.
  const tiles = new Map<number, ImageBuffer>();
  const tilePicture = (id: number): ImageBuffer => {
    const known = tiles.get(id);
    if (known) return known;
    const left = (id % tileset.columns) * tileset.tileWidth;
    const top = Math.floor(id / tileset.columns) * tileset.tileHeight;
    const tile = cropPicture(atlas, left, top, tileset.tileWidth, tileset.tileHeight);
    tiles.set(id, tile);
    return tile;
  };
  // This order decides what covers what: events lie over ground and details but under the
  // foreground. Layers with another role are not drawn.
  for (const role of ["ground", "details", "foreground"]) {
    if (role === "foreground") drawEvents(picture, map);
    for (const layer of map.layers.filter((candidate) => candidate.role === role)) {
      layer.data.forEach((id, index) => {
        const x = (index % map.width) * tileset.tileWidth;
        // Negative ids mark empty cells, while 0 is the atlas's first tile.
        if (id >= 0)
          pastePicture(picture, tilePicture(id), x, Math.floor(index / map.width) * tileset.tileHeight);
      });
    }
  }
  return picture;
}
