import type { Page } from "playwright-core";

/** The frame width of the small project's hero. */
export const FRAME_WIDTH = 16;

/** Draws one fast stroke through pixels of the frame. */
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
