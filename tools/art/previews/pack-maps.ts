import type { GenreEnvironmentPlan } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { packTilesetPlans, planPackWorld } from "@halvane/shared/content/packs/planning/world";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { fromHex } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { tilePainter } from "../packs/grounds/tile-painter";
import { TILE } from "../terrain/tile-size";

/**
 * `npx tsx tools/art/previews/pack-maps.ts` composes the maps of the genre packs from tiles as the code draws them now,
 * at 1× and 2×. Words limit it to maps whose id holds one of them.
 */
const words = process.argv.slice(2);

for (const pack of PACKS) {
  const plans = packTilesetPlans(pack);
  const steps = planPackWorld(pack, plans);
  let step = steps.next();
  while (!step.done) step = steps.next();
  const painter = tilePainter(pack);
  for (const { map } of step.value.maps) {
    if (words.length > 0 && !words.some((word) => map.id.includes(word))) continue;
    const draw = painter(plans.get(map.tilesetId) as GenreEnvironmentPlan);
    const tiles = new Map<number, ImageBuffer>();
    const picture = filledPicture(map.width * TILE, map.height * TILE, fromHex(map.backgroundColor));
    for (const role of ["ground", "details", "foreground"]) {
      for (const layer of map.layers.filter((candidate) => candidate.role === role)) {
        layer.data.forEach((id, index) => {
          if (id < 0) return;
          const tile = tiles.get(id) ?? draw(id).toImage();
          tiles.set(id, tile);
          pastePicture(picture, tile, (index % map.width) * TILE, Math.floor(index / map.width) * TILE);
        });
      }
    }
    console.log(writePreview(`packs/${map.id}`, picture));
    writePreview(`packs/${map.id}-2x`, enlargePicture(picture, 2));
  }
}
