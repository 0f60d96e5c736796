/*
 * Composes whole maps of a pack into images. The pack is planned first, and the same plans then
 * feed the assets, the world and the tile painter. For each chosen map, tiles are drawn by code
 * and pasted layer by layer, while the sprites of events are cut from PNG files on disk. The order
 * of pasting decides what covers what.
 */
import { existsSync } from "node:fs";
import { packAssets } from "@halvane/shared/content/packs/pack-assets";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { GenreEnvironmentPlan } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { packTilesetPlans, planPackWorld } from "@halvane/shared/content/packs/planning/world";
import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { runSync } from "@halvane/shared/model/sliced-work";
import type { LayerRole } from "@halvane/shared/model/tilesets";
import { fromHex } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, filledPicture, pastePicture } from "../drawing/picture";
import { readPng } from "../drawing/read-png";
import { packFile } from "../drawing/shipped-picture";
import type { Surface } from "../terrain/surface";
import { TILE } from "../terrain/tile-size";
import { tilePainter } from "./grounds/tile-painter";

/** Draws the events in their cells with the look of their first page, from back to front. */
function drawEvents(picture: ImageBuffer, map: GameMap, pack: GenrePack, assets: readonly Asset[]): void {
  // Sorts a copy, because `sort` would reorder the map's own events. Events further down are
  // pasted later and so cover those behind them.
  for (const { x, y, pages } of [...map.events].sort((a, b) => a.y - b.y)) {
    const [page] = pages;
    const asset = assets.find(({ id }) => id === page?.spriteAssetId);
    const file = asset && packFile(pack.id, asset.path);
    // Events without a page, a matching asset or a file on disk are left out silently. This check
    // also makes `page!` below valid, since a missing page finds no asset.
    if (!file || !existsSync(file)) continue;
    const { frameWidth = 48, frameHeight = 48, originX = 24, originY = 44 } = asset.metadata;
    const row = page!.animationAction === "active" ? frameHeight : 0;
    const frame = cropPicture(readPng(file), 0, row, frameWidth, frameHeight);
    // Puts the frame's origin at the middle of the cell's lower edge. With the default origin of
    // 24 and 44, the frame starts 24 pixels left of the cell's center and 44 above its lower edge.
    pastePicture(picture, frame, (x + 0.5) * TILE - originX, (y + 1) * TILE - originY);
  }
}

/**
 * Draws a map of the pack: tiles from the current code, and the characters and objects of its events from the shipped
 * sheets.
 */
export function packMapPicture(
  map: GameMap,
  pack: GenrePack,
  assets: readonly Asset[],
  draw: (tileId: number) => Surface,
): ImageBuffer {
  // Each tile id is drawn once per map and then reused for all its cells.
  const tiles = new Map<number, ImageBuffer>();
  const picture = filledPicture(map.width * TILE, map.height * TILE, fromHex(map.backgroundColor));
  const drawLayers = (role: LayerRole) => {
    for (const layer of map.layers.filter((candidate) => candidate.role === role)) {
      layer.data.forEach((id, index) => {
        // Negative ids mark empty cells, so whatever lies below stays visible.
        if (id < 0) return;
        const tile = tiles.get(id) ?? draw(id).toImage();
        tiles.set(id, tile);
        // Layer data runs row by row. On a map 20 cells wide, index 43 is column 3 of row 2.
        pastePicture(picture, tile, (index % map.width) * TILE, Math.floor(index / map.width) * TILE);
      });
    }
  };
  drawLayers("ground");
  drawLayers("details");
  // Events go between the details and the foreground, so foreground tiles can hide them.
  drawEvents(picture, map, pack, assets);
  drawLayers("foreground");
  return picture;
}

/** Draws the composed maps of a pack, by id. With `words`, only includes maps whose id contains one of them. */
export function packMapPictures(pack: GenrePack, words: readonly string[] = []): Map<string, ImageBuffer> {
  const plans = packTilesetPlans(pack);
  const assets = packAssets(pack, plans);
  const { maps } = runSync(planPackWorld(pack, plans));
  const painter = tilePainter(pack);
  const pictures = new Map<string, ImageBuffer>();
  for (const { map } of maps) {
    if (words.length > 0 && !words.some((word) => map.id.includes(word))) continue;
    // The cast drops the `undefined` that `get` may return, so every planned map must name a
    // tileset from `plans`.
    const draw = painter(plans.get(map.tilesetId) as GenreEnvironmentPlan);
    pictures.set(map.id, packMapPicture(map, pack, assets, draw));
  }
  return pictures;
}
