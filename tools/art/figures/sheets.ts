import { createImage, type ImageBuffer } from "@halvane/shared/library/image-buffer";
import type { FrameSize } from "@halvane/shared/library/production-cast";
import { pastePicture } from "../drawing/picture";
import { HEADINGS, type Heading } from "./heading";
import type { View } from "./render/part";

export type DrawFrame = (
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
) => ImageBuffer;

/** One sheet: a row for each action and heading, a column for each frame. */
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
      const picture = draw(action, index, count, heading, { width, height, originX, originY });
      pastePicture(sheet, picture, index * width, row * height);
    }
  });
  return sheet;
}
