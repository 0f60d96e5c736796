import { writePreview } from "../drawing/shipped-picture";
import { composedMaps } from "../terrain/composed-maps";
import { mapPicture } from "../terrain/map-picture";

/**
 * `npx tsx tools/art/previews/maps.ts` draws the composed maps. Pass words to show only maps whose id contains one of
 * them.
 */
const words = process.argv.slice(2);

for (const map of composedMaps()) {
  if (words.length > 0 && !words.some((word) => map.id.includes(word))) continue;
  console.log(writePreview(`maps/${map.id}`, mapPicture(map)));
}
