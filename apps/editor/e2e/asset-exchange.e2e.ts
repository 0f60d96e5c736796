import { appendFile, mkdir, mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join, parse } from "node:path";
import { toneWave } from "@halvane/shared/fixtures/small-project-files";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { Locator } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import { type Editor, launchEditor, startAgain } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";
import { colorOf, drawNumberedSheet } from "./numbered-sheet";
import { openTool } from "./open-tool";

const CELL = 48;

let editor: Editor;
let root: string;
/** A folder outside the project. */
let desk: string;
let complaints: string[];

beforeAll(async () => {
  editor = await launchEditor();
  editor.page.on("pageerror", (error) => complaints.push(error.message));
});
afterAll(() => editor?.kill());
beforeEach(async () => {
  complaints = [];
  desk = await mkdtemp(join(tmpdir(), "halvane-desk-"));
  root = await writeMapProject();
  await startAgain(editor);
  await openProjectFolder(editor, root);
});
afterEach(() => expect(complaints).toEqual([]));

it("imports a sheet, cuts a walk from it, exports it and replaces it with an edited file", async () => {
  const drawn = join(desk, "fox.png");
  await writeFile(drawn, drawSheet(4, 2));
  const { page, answerDialog } = editor;

  await openTool(page, "Asset Manager");
  const cutOff = join(desk, "cut-off.png");
  await writeFile(cutOff, drawSheet(4, 2).subarray(0, 90));
  const license = join(desk, "License.txt");
  await writeFile(license, "Thanks.");
  await answerDialog([cutOff, license, drawn]);
  await page.getByRole("button", { name: "Import Asset" }).click();
  await page.getByText('"cut-off" can\'t be read as a picture').first().waitFor();
  await page.getByText(`Imported 1 asset(s). 1 can't be read: see "Output".`).first().waitFor();
  await page.getByText("Not imported, because games can't use these files: License.txt.").first().waitFor();
  const details = page.getByRole("complementary", { name: "Asset details" });
  await details.getByLabel("Name").and(page.locator("[value=fox]")).waitFor();
  await answerDialog([drawn]);
  await page.getByRole("button", { name: "Import Asset" }).click();
  await page.getByText('"fox" is already in the project. To recolor a copy,').first().waitFor();
  await details.getByLabel("Frame width").fill(String(CELL));
  await details.getByLabel("Frame height").fill(String(CELL));
  await details.getByText("4 columns × 2 rows · 8 frames.").waitFor();
  expect(await details.getByLabel("Foot origin X").inputValue()).toBe("24");

  await details.getByRole("button", { name: "Create animation" }).click();
  const dialog = page.getByRole("dialog", { name: "Create animation from sheet" });
  await dialog.getByLabel("New animation action").and(page.locator(":focus")).waitFor();
  await page.keyboard.type("walk");
  await dialog.getByLabel("Last frame").fill("9");
  await dialog.getByRole("button", { name: "Create clip" }).click();
  await dialog.getByText("frames between 0 and 7").waitFor();
  await dialog.getByLabel("First frame").fill("4");
  await dialog.getByLabel("Last frame").fill("7");
  await dialog.getByRole("button", { name: "Create clip" }).click();
  await page
    .getByText("Frame 1 / 4")
    .or(page.getByText(/Frame \d \/ 4/))
    .first()
    .waitFor();

  const outside = join(desk, "export");
  await mkdir(outside);
  await answerDialog([outside]);
  await page.getByRole("button", { name: "Export sheet…" }).click();
  await page.getByText("and its .sheet.json sidecar.").waitFor();
  const exported = join(outside, "fox.png");
  expect(await readFile(exported)).toEqual(await readFile(drawn));
  expect(JSON.parse(await readFile(join(outside, "fox.sheet.json"), "utf8")).unusedCells).toEqual([
    0, 1, 2, 3,
  ]);

  // A smaller sheet must not replace anything.
  await writeFile(exported, drawSheet(2, 1));
  await answerDialog([exported]);
  await page.getByRole("button", { name: "Replace from file…" }).click();
  await page.getByText("This image cannot replace the sheet.").waitFor();
  expect(await page.getByRole("button", { name: "Replace sheet" }).isDisabled()).toBe(true);

  // From here on, two assets share the file.
  await openTool(page, "Asset Manager");
  await page.getByRole("button", { name: "Duplicate Reference" }).click();
  // Waits until the details show the copy.
  await details.getByLabel("Name").and(page.locator('[value="fox Copy"]')).waitFor();
  await openTool(page, "Sprite & Animation Studio");
  const replaceWith = async (columns: number, rows: number, note: string) => {
    const redrawn = drawSheet(columns, rows);
    await writeFile(exported, redrawn);
    await answerDialog([exported]);
    await page.getByRole("button", { name: "Replace from file…" }).click();
    await page.getByText(note).waitFor();
    await page.getByText('Also changes "fox".').waitFor();
    // Someone who shares the project has just saved the same sheet.
    await appendFile(join(root, "assets/sprites/fox.png"), "painted");
    await page.getByRole("button", { name: "Replace sheet" }).click();
    await page.getByText("Another program has changed this sheet.").waitFor();
    await page.getByRole("button", { name: "Replace sheet" }).click();
    await page.getByText(`48×48 cells, ${columns}×${rows} grid`).waitFor();
    expect(await readFile(join(root, "assets/sprites/fox.png"))).toEqual(redrawn);
  };
  await replaceWith(4, 3, "The sheet grows from 2 to 3 rows: 4 new cells.");
  await replaceWith(6, 3, "Clips keep their rows and columns");

  await page.keyboard.press("Control+s");
  const stored = async (file: string) => JSON.parse(await readFile(join(root, "data", file), "utf8")).entries;
  const columnsOfFoxes = async () =>
    ((await stored("assets.json")) as Asset[])
      .filter(({ path }) => path.endsWith("fox.png"))
      .map(({ metadata }) => metadata.columns);
  // Polls the file, because an autosave may have just written an earlier state.
  await expect.poll(columnsOfFoxes).toEqual([6, 6]);
  const framesOfWalk = async () =>
    ((await stored("animations.json")) as AnimationClip[])
      .find(({ name }) => /fox/.test(name))
      ?.frames.map(({ frame }) => frame);
  await expect.poll(framesOfWalk).toEqual([6, 7, 8, 9]);

  // The last clip has frames 6 to 9. The dialog suggests the frames below them on the sheet.
  await openTool(page, "Asset Manager");
  await page.getByRole("option", { name: "fox assets/sprites/fox.png" }).click();
  await details.getByRole("button", { name: "Create animation" }).click();
  expect(await dialog.getByLabel("New animation action").inputValue()).toBe("walk");
  expect(await dialog.getByLabel("First frame").inputValue()).toBe("12");
  expect(await dialog.getByLabel("Last frame").inputValue()).toBe("15");
  const direction = dialog.getByLabel("New animation direction");
  expect(await direction.inputValue()).toBe("west");
  await dialog.getByLabel("New animation action").fill("idle");
  expect(await direction.inputValue()).toBe("south");
  await dialog.getByRole("button", { name: "Cancel" }).click();

  const role = page.getByLabel("Filter by role");
  await role.selectOption("Sprite sheet");
  await page.getByRole("button", { name: /^portraits/ }).click();
  await page.getByRole("button", { name: /^sprites/ }).click();
  expect(await role.inputValue()).toBe("");
});

it("imports a dropped picture, and reloads it when its file is overwritten, or restored by a new import", async () => {
  const { page } = editor;
  await openTool(page, "Asset Manager");
  const dropFox = async () => {
    const dropped = await page.evaluateHandle(
      (bytes) => {
        const data = new DataTransfer();
        data.items.add(new File([Uint8Array.from(bytes)], "fox.png", { type: "image/png" }));
        return data;
      },
      [...drawSheet(2, 1)],
    );
    const target = page.locator(".asset-scroller, .empty-state").first();
    await target.dispatchEvent("drop", { dataTransfer: dropped });
  };
  await dropFox();
  const details = page.getByRole("complementary", { name: "Asset details" });
  await details.getByLabel("Name").and(page.locator("[value=fox]")).waitFor();
  await details.getByText(`${2 * CELL} × ${CELL}px`, { exact: true }).waitFor();
  await details.getByLabel("Frame width").fill(String(CELL));
  await details.getByText("2 columns × 1 rows ").waitFor();

  const shown = () => details.locator(".asset-preview [style]").first().getAttribute("style");
  await expect.poll(shown).toContain("blob:");
  const before = await shown();
  // Simulates a switch to another program that overwrites the file, until the editor shows the new picture.
  await expect
    .poll(async () => {
      await page.evaluate(() => window.dispatchEvent(new Event("blur")));
      await writeFile(join(root, "assets/sprites/fox.png"), drawSheet(3, 2));
      await page.evaluate(() => window.dispatchEvent(new Event("focus")));
      return shown();
    })
    .not.toBe(before);
  // The sheet has a new column. Clips keep their cells until the author uses the column.
  await details.getByText("2 columns × 2 rows ").waitFor();
  await details.getByRole("button", { name: "Use all columns" }).click();
  await details.getByText("3 columns × 2 rows ").waitFor();
  await page.getByRole("button", { name: "Undo" }).click();
  await details.getByText("2 columns × 2 rows ").waitFor();
  // Reloading a changed file adds no undo step, so Undo restores the previous cut of the sheet.
  await page.getByRole("button", { name: "Undo" }).click();
  await page.getByText("Undone: Configure asset").first().waitFor();
  await details.getByText(`${3 * CELL} × ${2 * CELL}px`, { exact: true }).waitFor();

  await rm(join(root, "assets/sprites/fox.png"));
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  const missing = page.locator(".asset-scroller").getByText("⚠");
  await missing.waitFor();
  await dropFox();
  await missing.waitFor({ state: "detached" });
});

it("cuts a walk from large sheets by frame number, and warns that a GIF isn't animated in the game", async () => {
  const { page, answerDialog } = editor;
  await openTool(page, "Asset Manager");
  const details = page.getByRole("complementary", { name: "Asset details" });
  const importFile = async (name: string, content: Buffer) => {
    await writeFile(join(desk, name), content);
    await answerDialog([join(desk, name)]);
    await page.getByRole("button", { name: "Import Asset" }).click();
    await details
      .getByLabel("Name")
      .and(page.locator(`[value=${parse(name).name}]`))
      .waitFor();
  };
  await importFile("torch.gif", TWO_PICTURES);
  await page.getByText('"torch" is animated, but the game shows only its first frame.').first().waitFor();

  for (const { name, columns, rows, size, line = 0, walk } of [
    { name: "everything", columns: 13, rows: 21, size: 64, walk: [130, 138] },
    { name: "eight-people", columns: 12, rows: 8, size: 33, line: 1, walk: [54, 56] },
  ] as const) {
    await importFile(`${name}.png`, drawNumberedSheet(columns, rows, { size, line }));
    await details.getByLabel("Frame width").fill(String(size));
    await details.getByLabel("Frame height").fill(String(size));
    await details.getByText(`${columns} columns × ${rows} rows · ${columns * rows} frames.`).waitFor();
    expect(await details.getByRole("alert").count()).toBe(0);
    await details.getByRole("button", { name: "Create animation" }).click();
    const dialog = page.getByRole("dialog", { name: "Create animation from sheet" });
    const frames = dialog.getByRole("img", { name: `Frames of ${name}` });
    const [first, last] = [
      await numberBelow(frames, colorOf(walk[0])),
      await numberBelow(frames, colorOf(walk[1])),
    ];
    expect([first, last]).toEqual(walk.map(String));
    await dialog.getByLabel("First frame").fill(first);
    await dialog.getByLabel("Last frame").fill(last);
    await expect.poll(() => frames.locator("[data-chosen]").count()).toBe(walk[1] - walk[0] + 1);
    await dialog.getByRole("button", { name: "Create clip" }).click();
    await page
      .getByText(new RegExp(`Frame \\d / ${walk[1] - walk[0] + 1}$`))
      .first()
      .waitFor();
    await openTool(page, "Asset Manager");
  }

  // A portrait that is scaled down is smoothed, because it would otherwise lose thin lines.
  await details.getByLabel("Asset role").selectOption("Portrait");
  const portrait = details.getByRole("img", { name: "eight-people", exact: true });
  await expect.poll(() => portrait.evaluate((image) => getComputedStyle(image).imageRendering)).toBe("auto");
});

/** Finds a frame by its color, as an author would, and returns the number below it. */
async function numberBelow(frames: Locator, color: readonly number[]): Promise<string> {
  await frames.evaluate((scroller) => scroller.scrollTo(0, 0));
  for (;;) {
    const { data, width } = PNG.sync.read(await frames.screenshot({ scale: "css" }));
    const shown = await frames.evaluate((scroller) => {
      const { left, top, bottom } = scroller.getBoundingClientRect();
      return [...scroller.querySelectorAll("figure")].flatMap((figure) => {
        const picture = figure.querySelector("span")!.getBoundingClientRect();
        const [x, y] = [picture.x + picture.width / 2, picture.y + picture.height / 2];
        if (y <= top || y >= bottom) return [];
        return { x: Math.floor(x - left), y: Math.floor(y - top), number: figure.textContent };
      });
    });
    const found = shown.find(({ x, y }) => {
      const start = (y * width + x) * 4;
      return color.every((part, index) => part === data[start + index]);
    });
    if (found) return found.number;
    const isAtEnd = await frames.evaluate((scroller) => {
      const before = scroller.scrollTop;
      scroller.scrollBy(0, scroller.clientHeight / 2);
      return scroller.scrollTop === before;
    });
    if (isAtEnd) throw new Error(`No frame shows ${color}.`);
  }
}

/** The smallest animated GIF. */
const TWO_PICTURES = Buffer.from(
  `47494638396101000100800000000000ffffff${"2c0000000001000100000202440100".repeat(2)}3b`,
  "hex",
);

it("imports a sound, and removes it with its settings", async () => {
  const { page, answerDialog } = editor;
  const [broken, ding] = [join(desk, "broken.wav"), join(desk, "ding.wav")];
  await writeFile(broken, "no sound at all");
  await writeFile(ding, toneWave(440, 0.1));
  await openTool(page, "Audio Manager");
  const entries = page.getByText("configured entries");
  const countBefore = await entries.textContent();
  await answerDialog([broken]);
  await page.getByRole("button", { name: "Import Sound Effect" }).click();
  await page.getByText(`"broken" can't be played`).first().waitFor();
  await answerDialog([ding]);
  await page.getByRole("button", { name: "Import Sound Effect" }).press("Enter");
  await page.getByLabel("Name").and(page.locator("[value=ding]")).waitFor();
  // The audio player doesn't take the editor's shortcuts.
  await page.locator("audio").click({ position: { x: 20, y: 20 } });
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  // Imports the same file again. Its settings already exist.
  const countWithDing = await entries.textContent();
  await page.getByLabel("Name").fill("Doorbell");
  await answerDialog([ding]);
  await page.getByRole("button", { name: "Import Sound Effect" }).click();
  await page.getByText('already in the project, as "Doorbell"').first().waitFor();
  expect(await entries.textContent()).toBe(countWithDing);
  // Another program overwrites the file, and the author returns to the editor.
  await writeFile(join(root, "assets/sounds/ding.wav"), toneWave(440, 3));
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  await expect
    .poll(() => page.locator("audio").evaluate((player) => (player as HTMLAudioElement).duration))
    .toBeCloseTo(3);

  await openTool(page, "Asset Manager");
  await page.getByRole("button", { name: /^sounds/ }).click();
  await page.getByLabel("Search assets").fill("doorbell");
  await page.getByRole("option", { name: "Doorbell assets/sounds/ding.wav" }).click();
  const asked = page.waitForEvent("dialog");
  const removed = page.getByRole("button", { name: "Remove from Project" }).click();
  const question = await asked;
  expect(question.message()).toContain('Remove "Doorbell" from the project catalog?');
  await question.accept();
  await removed;
  await openTool(page, "Audio Manager");
  await expect.poll(() => entries.textContent()).toBe(countBefore);
});

/** Draws a character in a different color in each cell. */
function drawSheet(columns: number, rows: number): Buffer {
  const png = new PNG({ width: columns * CELL, height: rows * CELL });
  for (let y = 0; y < png.height; y += 1) {
    for (let x = 0; x < png.width; x += 1) {
      const isFigure = x % CELL > 15 && x % CELL < 33 && y % CELL > 11;
      const cell = Math.floor(y / CELL) * columns + Math.floor(x / CELL);
      png.data.set(isFigure ? [255 - cell * 20, 90, cell * 20, 255] : [0, 0, 0, 0], (y * png.width + x) * 4);
    }
  }
  return PNG.sync.write(png);
}
