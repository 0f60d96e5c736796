import {
  characterSheetLayout,
  GENERATED_CHARACTER_ACTIONS,
} from "@halvane/shared/content/designs/people/generated-sheet";
import { PACKS } from "@halvane/shared/content/packs/registry";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { colorDrawing, type DesignColors } from "../designs/colors";
import { breedOf } from "../designs/creatures/breeds";
import { creatureColors, drawCreature } from "../designs/creatures/draw-creature";
import { characterColors } from "../designs/people/colors";
import { drawCharacter } from "../designs/people/draw-character";
import { roleOf } from "../designs/people/roles";
import { GRASS } from "../drawing/contact-sheet";
import { cropPicture, enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import type { Heading } from "../figures/heading";
import { type DrawFrame, drawSheet } from "../figures/sheets";

/**
 * `npx tsx tools/art/previews/designs.ts fantasy` draws a pack's people and creatures with the current code, from the
 * front, the side and behind. More arguments select actions, which are shown frame by frame, and single characters:
 * `designs.ts modern attack,hurt courier stray-dog`.
 */
const HEADINGS: readonly Heading[] = [0, 1, 2, 4];
const FACTOR = 3;

const [packId = "fantasy", ...words] = process.argv.slice(2);
const pack = PACKS.find(({ id }) => id === packId);
if (!pack) throw new Error(`There is no pack "${packId}".`);

// "guard" is both a character and an action. The character takes priority.
const figures = [...pack.characters, ...pack.creatures].map(({ id }) => id);
const ids = words.filter((word) => figures.includes(word));
const shown = words.filter((word) => !ids.includes(word)).flatMap((word) => word.split(","));
const named = GENERATED_CHARACTER_ACTIONS.filter(({ id }) => shown.includes(id));
const actions = named.length > 0 ? named : [{ id: "idle", frames: 1 }];
const isWanted = ({ id }: { readonly id: string }) => ids.length === 0 || ids.includes(id);

const layout = characterSheetLayout();

/** Draws one character or creature: the actions side by side, each from four sides. */
function rowOf(draw: DrawFrame, colors: DesignColors): ImageBuffer {
  const { frameWidth, frameHeight } = layout;
  const strips = actions.flatMap(({ id, frames }) => {
    const sheet = colorDrawing(drawSheet(draw, { [id]: frames }, layout, HEADINGS), colors);
    return HEADINGS.map((_, row) =>
      cropPicture(sheet, 0, row * frameHeight, frames * frameWidth, frameHeight),
    );
  });
  const width = strips.reduce((sum, strip) => sum + strip.width, 0);
  const row = filledPicture(width, frameHeight, GRASS);
  let left = 0;
  for (const strip of strips) {
    pastePicture(row, strip, left, 0);
    left += strip.width;
  }
  return row;
}

const rows = [
  ...pack.characters
    .filter(isWanted)
    .map((one) => rowOf(drawCharacter(one.design, roleOf(pack.id, one)), characterColors(one.design))),
  ...pack.creatures
    .filter(isWanted)
    .map(({ id, design }) => rowOf(drawCreature(design, breedOf(design, id)), creatureColors(design))),
];
const sheet = filledPicture(rows[0]!.width, rows.length * layout.frameHeight, GRASS);
rows.forEach((row, index) => {
  pastePicture(sheet, row, 0, index * layout.frameHeight);
});
console.log(writePreview(`designs-${pack.id}`, enlargePicture(sheet, FACTOR)));
