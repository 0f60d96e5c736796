import type { FrameSize } from "@halvane/shared/content/starter/figures/cast";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { alphaAt, cropPicture, pastePicture } from "../drawing/picture";
import { HEADINGS, type Heading } from "./heading";
import type { View } from "./render/part";

const STEADY = /idle|walk|run/;

export type DrawFrame = (
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
) => ImageBuffer;

/**
 * `MARGIN` is additional space around a frame, so that large drawings aren't cut off before they are moved into the
 * frame. `FREE_RIM` is the number of pixels that stay empty at the frame's edges.
 */
const MARGIN = 16;
const FREE_RIM = 1;

/** How far to shift pixels between `first` and `last` so that they fit into `length`. */
function shiftIntoFrame(first: number, last: number, length: number): number {
  const before = FREE_RIM - first;
  const after = length - 1 - FREE_RIM - last;
  if (before > 0 && after < 0) return Math.round((before + after) / 2);
  return before > 0 ? before : Math.min(0, after);
}

/**
 * Moves a drawing into its frame. In attacks and falls, the shift is less noticeable than a cut-off boot. Steady
 * actions such as walking aren't moved, so that the steps stay on a line.
 */
function fitIntoFrame(drawing: ImageBuffer, isSteady: boolean): ImageBuffer {
  const width = drawing.width - 2 * MARGIN;
  const height = drawing.height - 2 * MARGIN;
  const columns: number[] = [];
  const rows: number[] = [];
  for (let y = 0; y < drawing.height; y++) {
    for (let x = 0; x < drawing.width; x++) {
      if (alphaAt(drawing, x, y) === 0) continue;
      columns.push(x - MARGIN);
      rows.push(y - MARGIN);
    }
  }
  const range = (places: number[]) =>
    places.reduce(([first, last], place) => [Math.min(first, place), Math.max(last, place)], [1e9, -1e9]) as [
      number,
      number,
    ];
  const x = isSteady ? 0 : shiftIntoFrame(...range(columns), width);
  const y = isSteady ? 0 : shiftIntoFrame(...range(rows), height);
  return cropPicture(drawing, MARGIN - x, MARGIN - y, width, height);
}

/** Draws a sheet with a row for each action and heading, and a column for each frame. */
export function drawSheet(
  draw: DrawFrame,
  actions: Readonly<Record<string, number>>,
  frame: FrameSize,
  headings: readonly Heading[] = HEADINGS,
  columns = Math.max(...Object.values(actions)),
): ImageBuffer {
  const { frameWidth: width, frameHeight: height, originX, originY } = frame;
  const rows = Object.entries(actions).flatMap(([action, count]) =>
    headings.map((heading) => ({ action, count, heading })),
  );
  const sheet = createImage(columns * width, rows.length * height);
  rows.forEach(({ action, count, heading }, row) => {
    for (let index = 0; index < count; index++) {
      const drawing = draw(action, index, count, heading, {
        width: width + 2 * MARGIN,
        height: height + 2 * MARGIN,
        originX: originX + MARGIN,
        originY: originY + MARGIN,
      });
      const picture = fitIntoFrame(drawing, STEADY.test(action));
      pastePicture(sheet, picture, index * width, row * height);
    }
  });
  return sheet;
}
