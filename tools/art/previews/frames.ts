/*
 * Draws character frames from the command words and stacks them into one enlarged picture. Words
 * are told apart by their form alone, so their order is free: a colon marks a character with its
 * actions, digits with commas mark headings, and x with one digit sets the scale. Each action
 * becomes a sheet of its own, and the sheets share the left edge.
 */
import { castFrame, ILLUSTRATED_CAST } from "@halvane/shared/content/starter/figures/cast";
import { npcActions } from "@halvane/shared/content/starter/figures/sprite-sheet-specs";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { HEADINGS, type Heading } from "../figures/heading";
import { DRAW_CHARACTER } from "../figures/pictures";
import { drawSheet } from "../figures/sheets";

/**
 * `npx tsx tools/art/previews/frames.ts lyra:walk,dodge tobble:run 0,2 x4` draws frames without shipping them, with
 * one row per action and heading. Headings are numbered clockwise from 0, south. By default, all eight are shown.
 */
const GROUND = [111, 154, 98, 255] as const;

const words = process.argv.slice(2);
const factor = Number(words.find((word) => /^x\d$/.test(word))?.slice(1) ?? 3);
const headings = words
  .find((word) => /^\d(,\d)*$/.test(word))
  ?.split(",")
  .map((digit) => Number(digit) as Heading);

/**
 * Looks for the frame count in the cast member first, then in the shared NPC actions, and uses 4
 * if neither lists the action.
 */
const countOf = (key: string, action: string): number =>
  ILLUSTRATED_CAST.find((member) => member.key === key)?.actions[action] ??
  npcActions.find(({ id }) => id === action)?.frames ??
  4;

const sheets: ImageBuffer[] = words
  .filter((word) => word.includes(":"))
  .flatMap((word) => {
    const [key = "", actions = ""] = word.split(":");
    return actions
      .split(",")
      .map((action) =>
        drawSheet(
          DRAW_CHARACTER[key]!,
          { [action]: countOf(key, action) },
          castFrame(key),
          headings ?? HEADINGS,
        ),
      );
  });

const width = Math.max(...sheets.map((sheet) => sheet.width));
const height = sheets.reduce((sum, sheet) => sum + sheet.height, 0);
/**
 * Without sheets, Math.max gives -Infinity as the width, so the picture becomes a single pixel
 * instead.
 */
const picture = sheets.length > 0 ? filledPicture(width, height, GROUND) : createImage(1, 1);
let top = 0;
for (const sheet of sheets) {
  pastePicture(picture, sheet, 0, top);
  top += sheet.height;
}
console.log(writePreview(`frames/${words.join("_").replaceAll(":", "-")}`, enlargePicture(picture, factor)));
