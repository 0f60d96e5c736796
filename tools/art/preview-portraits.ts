/*
 * Draws the chosen sitters into a grid of up to four columns and prints what writePreview returns.
 */
import { enlargePicture, filledPicture, pastePicture } from "./drawing/picture";
import { writePreview } from "./drawing/shipped-picture";
import { CARD_SIZE } from "./figures/portraits/card";
import { drawPortrait } from "./figures/portraits/portrait";
import { SITTERS } from "./figures/portraits/sitters";

/** `npx tsx tools/art/preview-portraits.ts` shows all sitters side by side, as the code draws them now. */
const GROUND = [58, 56, 84, 255] as const;
const COLUMNS = 4;
const words = process.argv.slice(2);
/**
 * A word must equal a sitter's key; without words all sitters are kept.
 */
const sitters = Object.entries(SITTERS).filter(([key]) => words.length === 0 || words.includes(key));
const rows = Math.ceil(sitters.length / COLUMNS);
/**
 * Fewer than four sitters make the picture narrower, so no column stays empty.
 */
const picture = filledPicture(CARD_SIZE * Math.min(COLUMNS, sitters.length), CARD_SIZE * rows, GROUND);
sitters.forEach(([, sitter], index) => {
  const x = (index % COLUMNS) * CARD_SIZE;
  pastePicture(picture, drawPortrait(sitter), x, Math.floor(index / COLUMNS) * CARD_SIZE);
});
// One or two sitters are enlarged six times, more of them three times.
console.log(writePreview("portraits", enlargePicture(picture, sitters.length > 2 ? 3 : 6)));
