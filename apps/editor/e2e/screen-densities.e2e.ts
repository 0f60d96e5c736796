/*
 * Checks that the editor's canvases match the screen pixel for pixel at several pixel densities.
 * One editor window is moved through the densities by emulation, and after each move the middle of
 * a screenshot is compared with the canvas's own bitmap. The same loop also wipes the canvas and
 * waits for it to be painted again. Tile previews are judged by their colors instead. The density
 * stays as last set, so it is put back to 1 before another tool is opened.
 */
import type { CDPSession, Locator, Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";

/** The pixel densities of ordinary screens, Windows laptops and phones. */
const DENSITIES = [1, 1.25, 1.5, 1.75, 2, 3];
/**
 * Used for the launch and for each override, so that a move changes the density and not the
 * layout.
 */
const WINDOW = { width: 1440, height: 900 };

let editor: Editor | undefined;

afterAll(() => editor?.kill());

/** Moves the window to a screen with a different density, without changing anything else. */
function moveTo(session: CDPSession, deviceScaleFactor: number) {
  return session.send("Emulation.setDeviceMetricsOverride", { ...WINDOW, deviceScaleFactor, mobile: false });
}

/** A screenshot of an element's center, without anything that overlaps its edges. */
async function middleOnScreen(session: CDPSession, element: Locator, density: number) {
  // The screenshot counts screen pixels while the bounding box counts CSS pixels, so positions are
  // multiplied by the density.
  const { data } = await session.send("Page.captureScreenshot", { format: "png" });
  const screen = PNG.sync.read(Buffer.from(data, "base64"));
  const { x, y, width, height } = (await element.boundingBox())!;
  const [left, top] = [Math.round(x * density), Math.round(y * density)];
  // Keeps the middle 30% in each direction. A width of 400 at density 1.5 gives columns 210 up to
  // 389.
  const inside = { left: 0.35 * width, top: 0.35 * height, right: 0.65 * width, bottom: 0.65 * height };
  const points: { column: number; row: number; color: number }[] = [];
  for (let row = Math.round(inside.top * density); row < inside.bottom * density; row += 1) {
    for (let column = Math.round(inside.left * density); column < inside.right * density; column += 1) {
      // Reads the four RGBA bytes as one number, so a single comparison covers all channels.
      const color = screen.data.readUInt32BE(((top + row) * screen.width + left + column) * 4);
      points.push({ column, row, color });
    }
  }
  return points;
}

/** The share of screen pixels that differ from the canvas, which may be offset by one pixel. */
async function blur(session: CDPSession, canvas: Locator, density: number): Promise<number> {
  const shown = await middleOnScreen(session, canvas, density);
  const address = await canvas.evaluate((element) => (element as HTMLCanvasElement).toDataURL());
  const drawn = PNG.sync.read(Buffer.from(address.split(",")[1]!, "base64"));
  // Column and row count screen pixels from the element's corner, so they serve as canvas pixels
  // too when the canvas has one pixel for each on the screen.
  const differing = (right: number, down: number) =>
    shown.filter(({ column, row, color }) => {
      const point = (row + down) * drawn.width + column + right;
      return drawn.data.readUInt32BE(point * 4) !== color;
    }).length;
  // Rounding the corner can land one pixel off, so the best of nine offsets counts. With 10,000
  // points, 9 differing ones give 0.0009 and pass, while 10 give 0.001 and fail.
  const asides = [0, -1, 1].flatMap((down) => [0, -1, 1].map((right) => differing(right, down)));
  return Math.min(...asides) / shown.length;
}

async function expectSharp(page: Page, session: CDPSession, canvas: Locator): Promise<void> {
  for (const density of DENSITIES) {
    await moveTo(session, density);
    // The second callback runs only after a whole frame has passed since the move.
    await page.evaluate(
      () => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))),
    );
    // The picture becomes sharp without any mouse movement.
    await expect.poll(() => blur(session, canvas, density), { message: `at ${density}` }).toBeLessThan(0.001);
    // An evenly colored middle would look sharp even on a coarse canvas, so the bitmap's width is
    // checked as well. At 1.25, a client width of 333 needs about 416 pixels; a canvas left at 333
    // fails.
    const isAsFine = await canvas.evaluate((element, points) => {
      const { width, clientWidth } = element as HTMLCanvasElement;
      return Math.abs(width - clientWidth * points) <= points;
    }, density);
    expect(isAsFine, `as fine as the screen at ${density}`).toBe(true);
    await expectDrawnAgain(canvas);
  }
  // Tools opened from now on start with this density. An open page isn't notified of the change.
  await moveTo(session, 1);
}

/** Canvases lose their contents when the graphics card is reset, as after sleep. */
async function expectDrawnAgain(canvas: Locator): Promise<void> {
  const picture = () => canvas.evaluate((element) => (element as HTMLCanvasElement).toDataURL());
  const before = await picture();
  await canvas.evaluate((element) => {
    // Resetting blanks the bitmap but fires no event, so the event is sent by hand. The old
    // picture can then only return if the editor paints it again.
    (element as HTMLCanvasElement).getContext("2d")!.reset();
    element.dispatchEvent(new Event("contextrestored"));
  });
  await expect.poll(picture).toBe(before);
}

it("draws map, palette, animation preview and painting sharply at every screen density, even when the window moves to another screen", async () => {
  editor = await launchEditor(WINDOW);
  const { page } = editor;
  await openProjectFolder(editor, await writeMapProject());
  const session = await page.context().newCDPSession(page);

  await page.getByLabel("Grid").check();
  await expectSharp(page, session, page.locator(".map-surface > canvas").first());

  const tile = page.locator(".tile-preview").first();
  const colors = async (density: number) => {
    await moveTo(session, density);
    return new Set((await middleOnScreen(session, tile, density)).map(({ color }) => color));
  };
  // The colors at density 1 are the reference. Smoothing between pixels would mix new ones, which
  // the loop reports; colors that are absent at some density don't matter.
  const own = await colors(1);
  for (const density of DENSITIES) {
    await expect
      .poll(async () => [...(await colors(density))].filter((color) => !own.has(color)))
      .toEqual([]);
  }
  await moveTo(session, 1);

  await openTool(page, "Sprite & Animation Studio");
  await expectSharp(page, session, page.locator(".preview-canvas"));
  await page.getByRole("button", { name: "Paint pixels" }).click();
  await expectSharp(page, session, page.getByRole("img", { name: "Pixel canvas" }));
});
