import {
  actionColumn,
  characterSheetLayout,
  GENERATED_CHARACTER_ACTIONS,
  type GeneratedSheetLayout,
} from "@halvane/shared/content/designs/people/generated-sheet";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture } from "../drawing/picture";
import { type DrawFrame, drawSheet } from "../figures/sheets";

/** What a sheet of designed figures is cut into; it may have room below for more than the usual actions. */
export type SheetGrid = Omit<GeneratedSheetLayout, "width" | "height">;

/** A whole generated sheet: a row for each direction, the actions side by side. */
export function drawGeneratedSheet(draw: DrawFrame, grid: SheetGrid = characterSheetLayout()): ImageBuffer {
  const sheet = createImage(grid.columns * grid.frameWidth, grid.rows * grid.frameHeight);
  for (const { id, frames } of GENERATED_CHARACTER_ACTIONS) {
    pastePicture(sheet, drawSheet(draw, { [id]: frames }, grid), actionColumn(id) * grid.frameWidth, 0);
  }
  return sheet;
}
