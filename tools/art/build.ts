/**
 * Draws every shipped picture that has changed, with its metadata, and renders every changed sound. Pass words to
 * include only assets whose id contains one of them.
 */
import { fileURLToPath } from "node:url";
import { STARTER_AUDIO_ASSETS } from "@halvane/shared/content/starter/audio/starter-audio";
import { writeShippedAudio } from "../audio/build";
import { drawCover } from "./cover/draw-cover";
import { drawFamily } from "./drawing/draw-family";
import { writeHandTable } from "./figures/hands";
import { drawTerrainTemplate } from "./terrain/draw-terrain-template";
import { writeStampTable } from "./terrain/tilesets";
import { drawEveningHills } from "./title/draw-evening-hills";

const FAMILIES = {
  figures: "./figures/pictures.ts",
  terrain: "./terrain/pictures.ts",
  "pack-icons": "./packs/icons.ts",
  "pack-objects": "./packs/objects.ts",
  "pack-themes": "./packs/themes.ts",
  "pack-people": "./packs/people.ts",
  "pack-portraits": "./packs/portraits.ts",
  "pack-creatures": "./packs/creatures.ts",
  "pack-grounds": "./packs/grounds.ts",
  "pack-battlegrounds": "./packs/battlegrounds.ts",
};

const words = process.argv.slice(2);

writeStampTable();
writeHandTable();
if (words.length === 0 || words.includes("cover")) drawCover();
if (words.length === 0 || words.includes("title")) drawEveningHills();
if (words.length === 0 || words.includes("terrain-template")) drawTerrainTemplate();

for (const [name, module] of Object.entries(FAMILIES)) {
  const start = performance.now();
  const count = await drawFamily(name, fileURLToPath(new URL(module, import.meta.url)), words);
  console.log(`${name}: ${count} pictures in ${((performance.now() - start) / 1000).toFixed(0)} s`);
}

const start = performance.now();
const soundCount = writeShippedAudio(words);
console.log(`audio: ${soundCount} sounds in ${((performance.now() - start) / 1000).toFixed(0)} s`);

// These modules read the metadata that was just written, so they can't be imported earlier.
const { RENAISSANCE_ART } = await import("@halvane/shared/content/starter/pictures/renaissance-art");
const { createSampleAssets } = await import("@halvane/shared/content/sample-game/furnishings/pictures");
const { writeAttribution } = await import("./attribution");
writeAttribution([...RENAISSANCE_ART.assets, ...STARTER_AUDIO_ASSETS, ...createSampleAssets()]);
