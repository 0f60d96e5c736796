import { PACK_ENVIRONMENTS } from "@halvane/shared/content/packs/environments";
import { tilesetAssetId, tilesetAssetPath } from "@halvane/shared/content/packs/pack-paths";
import {
  type GenreEnvironmentPlan,
  planGenreEnvironment,
} from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture } from "../drawing/picture";
import type { PicturesOfPack } from "../drawing/picture-family";
import type { Surface } from "../terrain/surface";
import { TILE } from "../terrain/tile-size";
import { tilePainter } from "./grounds/tile-painter";

function drawSheet(
  { width, height, columns, cells }: GenreEnvironmentPlan,
  draw: (tileId: number) => Surface,
): ImageBuffer {
  const sheet = createImage(width, height);
  for (let id = 0; id < cells.length; id++) {
    pastePicture(sheet, draw(id).toImage(), (id % columns) * TILE, Math.floor(id / columns) * TILE);
  }
  return sheet;
}

/** Draws the tileset sheets of a pack: grounds and walls with all their edges, then the scenery. */
export const picturesOf: PicturesOfPack = (pack) => {
  const scenery = PACK_ENVIRONMENTS.find(({ id }) => id === pack.id)?.scenery ?? [];
  const painter = tilePainter(pack);
  return pack.tilesetSpecs.map((spec) => ({
    assetId: tilesetAssetId(spec.id),
    path: tilesetAssetPath(spec.id),
    // Includes all tilesets, because the scenery in each sheet uses the colors of all the pack's materials.
    record: { id: spec.id, tilesets: pack.tilesetSpecs, scenery },
    draw: () => {
      const plan = planGenreEnvironment(spec, scenery);
      return drawSheet(plan, painter(plan));
    },
  }));
};
