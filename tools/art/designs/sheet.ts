import {
  actionColumn,
  characterSheetLayout,
  GENERATED_CHARACTER_ACTIONS,
  type GeneratedSheetLayout,
} from "@halvane/shared/content/designs/people/generated-sheet";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture } from "../drawing/picture";
import { type DrawFrame, drawSheet } from "../figures/sheets";

/** The grid of a generated sheet, which can have additional frames below the default actions. */
export type SheetGrid = Omit<GeneratedSheetLayout, "width" | "height">;

/** Draws a generated sheet: a row for each direction, with the actions side by side. */
export function drawGeneratedSheet(draw: DrawFrame, grid: SheetGrid = characterSheetLayout()): ImageBuffer {
  const sheet = createImage(grid.columns * grid.frameWidth, grid.rows * grid.frameHeight);
  for (const { id, frames } of GENERATED_CHARACTER_ACTIONS) {
    pastePicture(sheet, drawSheet(draw, { [id]: frames }, grid), actionColumn(id) * grid.frameWidth, 0);
  }
  return sheet;
}
