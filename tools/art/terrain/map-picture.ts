import { fileURLToPath } from "node:url";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import type { GameMap } from "@halvane/shared/model/maps";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, pastePicture } from "../drawing/picture";
import { readPng } from "../drawing/read-png";

const ART = fileURLToPath(
  new URL("../../../templates/sample-action-rpg/assets/renaissance/", import.meta.url),
);

export const readPicture = (name: string): ImageBuffer => readPng(`${ART}${name}.png`);

/** The whole map as the game draws it without figures: to look at what the composer and the tiles make. */
export function mapPicture(map: GameMap): ImageBuffer {
  const tileset = createStarterTilesets().find((candidate) => candidate.id === map.tilesetId)!;
  const atlas = readPicture(tileset.id);
  const picture = createImage(map.width * tileset.tileWidth, map.height * tileset.tileHeight);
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
  for (const role of ["ground", "details", "foreground"]) {
    for (const layer of map.layers.filter((candidate) => candidate.role === role)) {
      layer.data.forEach((id, index) => {
        const x = (index % map.width) * tileset.tileWidth;
        if (id >= 0)
          pastePicture(picture, tilePicture(id), x, Math.floor(index / map.width) * tileset.tileHeight);
      });
    }
  }
  return picture;
}
