import type { Bench } from "./bench";
import {
  inWindow,
  LONGEST_PAUSE_MS,
  longestPause,
  type OpenEditor,
  openAgain,
  recoveryWritten,
} from "./window/open-editor";
import { processorMs } from "./window/processor-time";

type BenchWindow = Window & { clickedAt: number; changedAt: number };

const LARGE_MAP = "The whole continent";
/** Longer than any work that continues after an edit. */
const SETTLED_AFTER_MS = 1500;

async function showLargeMap({ page }: OpenEditor): Promise<void> {
  const map = page.getByLabel(`${LARGE_MAP} tile map`);
  if (!(await map.isVisible())) await page.getByText(LARGE_MAP).first().click();
  await map.waitFor();
}

/** Measures the time from the click on a project until the picture of its map stops changing. */
async function mapAppearing(editor: OpenEditor): Promise<number> {
  await showLargeMap(editor);
  await editor.page.evaluate(() => {
    const bench = window as unknown as BenchWindow;
    // An earlier round has already installed the listener.
    if (bench.clickedAt) return;
    window.addEventListener(
      "click",
      () => {
        bench.clickedAt = performance.now();
      },
      true,
    );
    const sample = new OffscreenCanvas(32, 24).getContext("2d", { willReadFrequently: true })!;
    // Replaces the previous sample even where the canvas is still transparent.
    sample.globalCompositeOperation = "copy";
    let before = "";
    // Samples the canvas right after a frame is shown, so the sample is what the author sees.
    const shown = new MessageChannel();
    shown.port1.onmessage = () => {
      requestAnimationFrame(() => shown.port2.postMessage(null));
      const picture = document.querySelector<HTMLCanvasElement>(".map-surface canvas");
      if (!picture?.width) {
        // Cleared, so that the next map's first picture counts even if it looks like the previous map's.
        before = "";
        return;
      }
      sample.drawImage(picture, 0, 0, 32, 24);
      const now = sample.getImageData(0, 0, 32, 24).data.join();
      if (now !== before) bench.changedAt = performance.now();
      before = now;
    };
    shown.port2.postMessage(null);
  });
  await openAgain(editor);
  await editor.page.waitForTimeout(SETTLED_AFTER_MS);
  return editor.page.evaluate(() => {
    const { clickedAt, changedAt } = window as unknown as BenchWindow;
    return changedAt - clickedAt;
  });
}

async function shiftMap(editor: OpenEditor): Promise<void> {
  await showLargeMap(editor);
  const shift = editor.page.getByRole("button", { name: "Shift →" });
  if (!(await shift.isVisible())) {
    await editor.page.getByRole("button", { name: "Layers & settings" }).click();
    await editor.page.locator(".panel-section-heading", { hasText: /Map$/ }).first().click();
  }
  await shift.click();
}

/** In the large project, every seventh tile blocks movement, starting with tile 0. */
const WALL = 0;
const GRASS = 1;
const PATH = 2;

async function chooseTile(editor: OpenEditor, tileId: number): Promise<void> {
  const { page } = editor;
  await showLargeMap(editor);
  await page.getByLabel("Individual terrain joins").check();
  await page.getByLabel("Search tiles").fill(`Tile ${tileId}`);
  await page.locator(`.tile-button[data-tile="${tileId}"]`).click();
  await page.waitForTimeout(SETTLED_AFTER_MS);
}

async function stroke(editor: OpenEditor): Promise<void> {
  await showLargeMap(editor);
  const { mouse } = editor.page;
  const box = (await editor.page.locator(".map-viewport").boundingBox())!;
  const y = box.y + 40;
  await mouse.move(box.x + 40, y);
  await mouse.down();
  await mouse.move(box.x + 200, y, { steps: 5 });
  await mouse.up();
}

/**
 * Returns the average processor time of two strokes: the first covers a path, the second restores it. The strokes don't
 * cover a wall, because removing a wall takes as long as building one, so grass would seem slow. The average evens out
 * garbage collection, which happens on every second stroke.
 */
async function strokeTime(editor: OpenEditor, tileId: number): Promise<number> {
  let sum = 0;
  for (const painted of [tileId, PATH]) {
    await chooseTile(editor, painted);
    const before = processorMs(editor.process.pid!);
    await stroke(editor);
    await recoveryWritten(editor, Date.now());
    sum += processorMs(editor.process.pid!) - before;
  }
  return sum / 2;
}

/** Shifts the map, then measures the time from pressing Ctrl+Z until the result is visible. */
async function undoShift(editor: OpenEditor): Promise<number> {
  const { page } = editor;
  await shiftMap(editor);
  // Waits until the edit is drawn, as an author does before undoing it.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  await page.waitForTimeout(SETTLED_AFTER_MS);
  const undone = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const map = document.querySelector<HTMLCanvasElement>(".map-surface canvas")!;
        const sample = new OffscreenCanvas(32, 24).getContext("2d", { willReadFrequently: true })!;
        let pressedAt = 0;
        let shifted = "";
        window.addEventListener(
          "keydown",
          ({ key }) => {
            if (key === "z") pressedAt = performance.now();
          },
          true,
        );
        const watch = setInterval(() => {
          sample.drawImage(map, 0, 0, 32, 24);
          const now = sample.getImageData(0, 0, 32, 24).data.join();
          if (pressedAt === 0) shifted = now;
          else if (now !== shifted) {
            clearInterval(watch);
            resolve(performance.now() - pressedAt);
          }
        });
      }),
  );
  await page.keyboard.press("Control+z");
  return undone;
}

export const benches: Bench[] = [
  inWindow("from the click on a project until its 2048² map is complete", 2000, mapAppearing),
  inWindow("undo a change to a whole 2048² map, until it is visible", 60, undoShift),
  inWindow("longest pause of the page after shifting a 2048² map", LONGEST_PAUSE_MS, async (editor) => {
    await shiftMap(editor);
    return longestPause(editor, () => recoveryWritten(editor, Date.now()));
  }),
  inWindow("processor time of a stroke on a 2048² map, recovery copy included", 400, (editor) =>
    strokeTime(editor, GRASS),
  ),
  inWindow("processor time of painting walls on a 2048² map, recovery copy included", 450, (editor) =>
    strokeTime(editor, WALL),
  ),
];
