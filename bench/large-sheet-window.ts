/*
 * Measures how the editor's window copes with a very large sprite sheet and a very large tileset.
 * The helpers bring the window to the right view and make an edit, and the benchmarks time either
 * the longest pause of the page or the typing of a letter. Rounds can find the window as an
 * earlier one left it, so the helpers open a view only if it isn't visible yet. The tileset
 * benchmarks use their own version of the large project.
 */
import { withPlainTiles } from "@halvane/shared/maps/plain-tiles";
import { LONGEST_RECOVERY_DELAY_MS } from "../apps/editor/src/page/app/saving/recovery-copy";
import type { Bench } from "./bench";
import { FRAME_MS, letterTime } from "./window/letter-time";
import {
  inWindow,
  LARGE_SHEET,
  LARGE_TILESET,
  LONGEST_PAUSE_MS,
  longestPause,
  type OpenEditor,
  writeLargeProject,
} from "./window/open-editor";

async function paint({ page }: OpenEditor): Promise<void> {
  const canvas = page.getByRole("img", { name: "Pixel canvas" });
  // The menus are needed only while the studio is closed. In a later round the canvas can still be
  // open.
  if (!(await canvas.isVisible())) {
    await page.getByRole("button", { name: "Tools", exact: true }).click();
    await page.getByRole("menuitem", { name: "Sprite & Animation Studio" }).click();
    await page.getByLabel("Sprite sheet").selectOption({ label: LARGE_SHEET });
    await page.getByRole("button", { name: "Paint pixels" }).click();
  }
  // Measured after the studio is open, because the mouse needs the canvas's position in the
  // window.
  const box = (await canvas.boundingBox())!;
  // Starts at a random place, because a stroke over an earlier one in the same color would change nothing.
  await page.mouse.move(box.x + 20 + Math.random() * 100, box.y + 100 + Math.random() * 400);
  await page.mouse.down();
  await page.mouse.move(box.x + 150, box.y + 90);
  await page.mouse.up();
}

const TILES_IN_A_ROW = 128;

/** Writes the large project with a tileset that cuts its whole sheet into 16,384 tiles. */
const writeLargeTileset = () =>
  writeLargeProject(({ tilesets }) => {
    const tileset = tilesets.find(({ name }) => name === LARGE_TILESET)!;
    tileset.columns = TILES_IN_A_ROW;
    // A square of 128 × 128 tiles gives 16,384. The columns set above must match this width.
    tileset.tiles = withPlainTiles(tileset.tiles, TILES_IN_A_ROW ** 2);
  });

async function showLargeTileset({ page }: OpenEditor): Promise<void> {
  const tileset = page.locator('[data-field="tileset"]');
  if (!(await tileset.isVisible())) {
    await page.getByRole("button", { name: "Map", exact: true }).first().click();
    await page.getByRole("menuitem", { name: "Tileset Editor" }).click();
  }
  // Goes to the first entry before the large tileset. If the large one is still selected from an
  // earlier round, choosing it alone would change nothing. This needs another tileset to be first
  // in the list.
  await tileset.selectOption({ index: 0 });
  await tileset.selectOption({ label: LARGE_TILESET });
  await page.getByRole("heading", { name: LARGE_TILESET }).waitFor();
}

export const benches: Bench[] = [
  inWindow(
    "longest pause while a painted sheet of 2,048 × 2,048 pixels is written to the recovery copy",
    LONGEST_PAUSE_MS,
    async (editor) => {
      await paint(editor);
      // Shift+click replaces the swatch's color in the whole sheet, which changes every frame.
      const otherColors = editor.page.locator('.paint-swatches button[aria-pressed="false"]');
      // The swatch is looked up at the moment of the click, so it is one that isn't selected at
      // that time.
      await otherColors.first().click({ modifiers: ["Shift"] });
      // Waits for twice the longest delay of the recovery copy, so that the writing falls within
      // the measured time.
      return longestPause(editor, () => editor.page.waitForTimeout(2 * LONGEST_RECOVERY_DELAY_MS));
    },
  ),
  inWindow(
    "longest pause while a sheet of 2,048 × 2,048 pixels is saved",
    LONGEST_PAUSE_MS,
    async (editor) => {
      // Gives the round unsaved changes. Otherwise the wait for their notice to disappear would
      // prove nothing.
      await paint(editor);
      return longestPause(editor, async () => {
        await editor.page.getByRole("button", { name: "Save sheet" }).click();
        await editor.page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
        // Waits until everything that shows the sheet has loaded the new picture.
        await editor.page.waitForTimeout(500);
      });
    },
  ),
  inWindow(
    "longest pause while a tileset of 16,384 tiles is opened",
    LONGEST_PAUSE_MS,
    (editor) => longestPause(editor, () => showLargeTileset(editor)),
    writeLargeTileset,
  ),
  inWindow(
    "type a letter in a tile's name, in a tileset of 16,384 tiles",
    2 * FRAME_MS,
    async (editor) => {
      // The tileset is opened and the tile chosen before letterTime is called, so that neither
      // counts towards the time of the letter.
      await showLargeTileset(editor);
      // The colon keeps the pattern from matching other tiles whose number starts with 1, such as
      // Tile 10.
      await editor.page.getByRole("button", { name: /^Tile 1:/ }).click();
      await editor.page.locator('[data-field="tile-name"]').click();
      return letterTime(editor.page);
    },
    writeLargeTileset,
  ),
];
