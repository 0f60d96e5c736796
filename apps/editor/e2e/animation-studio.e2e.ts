import { readFile } from "node:fs/promises";
import { join } from "node:path";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, expect, it } from "vitest";
import { passFrames } from "../../runtime/e2e/served-game";
import { chooseFromMenu } from "./choose-from-menu";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { FRAME_WIDTH, stroke } from "./paint-stroke";
import { startPlaytest } from "./start-playtest";

const SHEET = "assets/sprites/hero.png";
/** The walk to the east starts at the first cell of the sheet's fourth row. */
const EAST_ROW_TOP = 72;

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("edits a walk in four directions, mirrors it, paints on it, and plays it", async () => {
  // On maps this large, an undo step stores only the differences.
  const root = await writeMapProject(createMapProject(500, 500));
  editor = await launchEditor();
  const { page } = editor;
  const failures: string[] = [];
  page.on("pageerror", (error) => failures.push(error.message));
  await openProjectFolder(editor, root);
  await chooseFromMenu(page, "Tools", "Sprite & Animation Studio");

  await page.getByRole("button", { name: /^Walk/ }).click();
  for (const direction of ["south", "north", "west", "east"]) {
    await page.getByLabel("Animation direction").selectOption(direction);
    await page.getByRole("button", { name: /^Frame 1,/ }).click();
    await page.getByLabel("Frame duration (ms)").fill("90");
  }
  await page.getByRole("button", { name: "Add attack box" }).click();
  await page.getByLabel("Box 3 width").fill("31");
  await page.getByRole("button", { name: "Mirror to west" }).click();
  await page.getByRole("button", { name: "Add attachment point" }).click();
  // Presses Ctrl+S while the name is still being typed.
  await page.getByLabel("Point 1 name").fill("sword tip");
  await page.keyboard.press("Control+s");
  await expect.poll(() => readFile(join(root, "data/animations.json"), "utf8")).toContain('"swordtip"');
  await page.getByLabel("Animation direction").selectOption("east");

  await page.getByRole("button", { name: "Paint pixels" }).click();
  // Dragging with the space bar held pans the view and doesn't paint.
  await page.getByRole("img", { name: "Pixel canvas" }).hover();
  await page.keyboard.down(" ");
  await stroke(page, [1, 9], [9, 9]);
  await page.keyboard.up(" ");
  expect(await page.getByRole("button", { name: "Save sheet" }).isDisabled()).toBe(true);
  // Escape cancels a stroke.
  await page.getByRole("img", { name: "Pixel canvas" }).hover();
  await page.mouse.down();
  await page.getByText("Unsaved pixel changes").waitFor();
  await page.keyboard.press("Escape");
  await page.mouse.up();
  await page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
  // Undo does nothing while a shape is being drawn, neither to the painting nor to the project.
  await page.getByRole("button", { name: "Rect", exact: true }).click();
  await page.getByRole("img", { name: "Pixel canvas" }).hover();
  await page.mouse.down();
  await page.keyboard.press("Control+z");
  await page.mouse.up();
  await page.getByText("Unsaved pixel changes").waitFor();
  expect(await page.getByText(/^Undone/).count()).toBe(0);
  await page.keyboard.press("Control+z");
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  // Ctrl+Z applies to the painting until something else is changed. It doesn't undo earlier changes to the clip.
  const undoAndRead = async (message: string) => {
    await page.keyboard.press("Control+z");
    await page.getByText(message).first().waitFor();
  };
  const duplicate = page.getByRole("toolbar", { name: "Frame editing" }).getByText("Duplicate");
  const unsaved = page.getByText("Unsaved pixel changes");
  const whitePixels = () =>
    page.getByRole("img", { name: /animation preview$/ }).evaluate((canvas: HTMLCanvasElement) => {
      const { data } = canvas.getContext("2d")!.getImageData(0, 0, canvas.width, canvas.height);
      return new Uint32Array(data.buffer).filter((pixel) => pixel === 0xffffffff).length;
    });
  const whiteBefore = await whitePixels();
  await stroke(page, [0, 1], [15, 1]);
  // The preview beside the painting shows even the top of the frame.
  await expect.poll(whitePixels).toBeGreaterThan(whiteBefore);
  for (const _ of "12") await duplicate.click();
  await page.keyboard.press("Control+z");
  await undoAndRead("Undone 2 steps: Duplicate frame");
  await page.keyboard.press("Control+z");
  await unsaved.waitFor({ state: "detached" });
  await undoAndRead("This painting has nothing more to undo.");
  await page.keyboard.press("Control+y");
  await unsaved.waitFor();
  await page.keyboard.press("Control+y");
  await page.getByText("Redone: Duplicate frame").first().waitFor();
  await undoAndRead("Undone: Duplicate frame");
  await page.keyboard.press("Control+z");
  await unsaved.waitFor({ state: "detached" });
  // After a visit to the map, Ctrl+Z still undoes only the painting.
  for (const tab of ["Meadow", "Sprite & Animation Studio"])
    await page.getByRole("tab", { name: tab }).click();
  await undoAndRead("This painting has nothing more to undo.");
  await page.keyboard.press("Control+y");
  await unsaved.waitFor();
  await page.keyboard.press("Control+z");
  await unsaved.waitFor({ state: "detached" });
  await stroke(page, [2, 1], [13, 1], [13, 6]);
  // Undo selects the painted frame, so that the author sees what changes.
  await page.getByRole("button", { name: /^Frame 2,/ }).click();
  await page.keyboard.press("Control+z");
  await page.locator("[aria-current=true][aria-label^='Frame 1,']").waitFor();
  await page.keyboard.press("Control+y");
  // Undo restores a discarded painting.
  await page.getByRole("button", { name: "Revert" }).click();
  await unsaved.waitFor({ state: "detached" });
  await page.keyboard.press("Control+z");
  await unsaved.waitFor();
  await page.getByRole("button", { name: "Close painting" }).click();
  await page.getByText('was discarded. To restore it, press "Paint pixels"').first().waitFor();
  await page.getByRole("button", { name: "Paint pixels" }).click();
  await page.keyboard.press("Control+z");
  await unsaved.waitFor();
  // Flipping pauses playback, so that the author sees which frame has changed.
  await page.getByRole("button", { name: "Play", exact: true }).click();
  await page.getByRole("button", { name: "Flip ↔" }).click();
  await page.getByRole("button", { name: "Play", exact: true }).waitFor();
  await page.keyboard.press("Control+z");
  // The editor asks before an action that would lose the stroke. If the author declines, the stroke stays.
  const opening = page.waitForEvent("dialog");
  void page.keyboard.press("Control+o");
  const question = await opening;
  expect(question.message()).toContain('You have painted pixels on "Hero sheet"');
  await question.dismiss();
  await page.getByRole("button", { name: "Save sheet" }).click();
  await unsaved.waitFor({ state: "detached" });
  const sheet = PNG.sync.read(await readFile(join(root, SHEET)));
  const isWhite = (x: number, y: number) =>
    sheet.data.readUInt32BE(((EAST_ROW_TOP + y) * sheet.width + x) * 4) === 0xffffffff;
  const line = Array.from({ length: FRAME_WIDTH }, (_, x) => isWhite(x, 1));
  expect(line).toEqual(Array.from({ length: FRAME_WIDTH }, (_, x) => x >= 2 && x <= 13));
  expect([2, 3, 4, 5, 6].every((y) => isWhite(13, y))).toBe(true);

  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  const { entries } = JSON.parse(await readFile(join(root, "data/animations.json"), "utf8"));
  const walks = (entries as AnimationClip[]).filter(({ action }) => action === "walk");
  expect(walks.map(({ frames }) => frames[0]!.durationMs)).toEqual([90, 90, 90, 90]);
  const west = walks.find(({ direction }) => direction === "west")!;
  expect(west).toMatchObject({ mirrored: true, mirrorSource: "clip-hero-walk-east" });
  expect(west.frames[0]!.boxes[2]!.shape).toMatchObject({ x: -FRAME_WIDTH, width: 31 });

  await page.getByRole("button", { name: "Close painting" }).click();
  await page.getByRole("button", { name: "Play", exact: true }).click();
  await startPlaytest(page);
  // The preview behind the game pauses.
  const caption = page.getByText(/Frame \d+ \/ \d+$/).first();
  const shownFrames = new Set<string | null>();
  for (let look = 0; look < 20; look += 1) {
    shownFrames.add(await caption.textContent());
    await passFrames(page, 2);
  }
  expect(shownFrames.size).toBe(1);
  // The game gets no keys until it has the focus again.
  await page.locator(".halv-runtime-root:focus").waitFor();
  for (const [key, clip, isFlipped] of [
    ["d", "clip-hero-walk-east", false],
    ["a", "clip-hero-walk-west", true],
  ] as const) {
    await page.keyboard.down(key);
    await expect.poll(() => walkingFigure(page)).toEqual({ clip, isFlipped });
    await page.keyboard.up(key);
  }
  expect(failures).toEqual([]);
});

function walkingFigure(page: Page) {
  return page.evaluate(() => {
    const { world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    const sprite = world.player as Phaser.GameObjects.Sprite;
    return { clip: sprite.anims.currentAnim?.key, isFlipped: sprite.flipX };
  });
}
