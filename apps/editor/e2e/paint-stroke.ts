import type { Page } from "playwright-core";

/** Of the small project's hero. */
export const FRAME_WIDTH = 16;

/** One stroke of the pencil through pixels of the frame, as fast as a hand can be. */
export async function stroke(page: Page, ...points: [x: number, y: number][]) {
  const canvas = page.getByRole("img", { name: "Pixel canvas" });
  const { x, y, width } = (await canvas.boundingBox())!;
  const zoom = width / FRAME_WIDTH;
  const moveTo = ([column, row]: [number, number]) =>
    page.mouse.move(x + (column + 0.5) * zoom, y + (row + 0.5) * zoom);
  await moveTo(points[0]!);
  await page.mouse.down();
  for (const point of points.slice(1)) await moveTo(point);
  await page.mouse.up();
}
