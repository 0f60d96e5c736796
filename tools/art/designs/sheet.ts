import {
  actionColumn,
  characterSheetLayout,
  GENERATED_CHARACTER_ACTIONS,
} from "@halvane/shared/content/designs/people/generated-sheet";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture } from "../drawing/picture";
import { type DrawFrame, drawSheet } from "../figures/sheets";

/** A whole generated sheet: a row for each direction, the actions side by side. */
export function drawGeneratedSheet(draw: DrawFrame): ImageBuffer {
  const layout = characterSheetLayout();
  const sheet = createImage(layout.width, layout.height);
  for (const { id, frames } of GENERATED_CHARACTER_ACTIONS) {
    pastePicture(sheet, drawSheet(draw, { [id]: frames }, layout), actionColumn(id) * layout.frameWidth, 0);
  }
  return sheet;
}
