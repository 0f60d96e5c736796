import { PACKS } from "@halvane/shared/content/packs/registry";
import { enlargePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { packMapPictures } from "../packs/map-pictures";

/**
 * `npx tsx tools/art/previews/pack-maps.ts` draws the maps of the genre packs at 1× and 2×. Pass words to show only
 * maps whose id contains one of them.
 */
const words = process.argv.slice(2);

for (const pack of PACKS) {
  for (const [mapId, picture] of packMapPictures(pack, words)) {
    console.log(writePreview(`packs/${mapId}`, picture));
    writePreview(`packs/${mapId}-2x`, enlargePicture(picture, 2));
  }
}
