/*
 * These end-to-end tests paint on a sprite sheet in running editors and then decode the sheet's
 * PNG from the disk to count which pixels changed. Between painting and counting, they kill
 * editors, delay or break saves, and change files as another program would. Recovery copies in the
 * project's folder carry unsaved strokes from a killed editor to the next one that opens the
 * project. The tests share the two editor variables, which the hook after each test uses to end
 * the processes. A test that delays a save has to install the delay before it presses "Save
 * sheet".
 */
import { copyFile, mkdtemp, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Locator, Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterEach, expect, it } from "vitest";
import { acceptDialogs } from "./accept-dialogs";
import { chooseFromMenu } from "./choose-from-menu";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { FRAME_WIDTH, stroke } from "./paint-stroke";
import {
  blockCopies,
  openStudio,
  paintedCopies,
  questionOnClosing,
  recoveryQuestion,
  unblockCopies,
} from "./unsaved-changes";

/**
 * Holds the editor launched last. A test that launches another one has to end the old one before
 * assigning, because the hook after each test can't reach an overwritten editor.
 */
let editor: Editor | undefined;
let secondEditor: Editor | undefined;

// The variables aren't reset, so this also runs for editors that a test has already ended, and
// kill has to tolerate that. The optional calls cover a test that failed before its launch.
afterEach(() => Promise.all([editor?.kill(), secondEditor?.kill()]));

const SHEET = "assets/sprites/hero.png";

/**
 * Returns without waiting for the dialog to disappear, because a conflict makes the same dialog
 * ask for another step. Callers wait for it to be detached themselves.
 */
async function restore({ page }: Editor): Promise<void> {
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
}

it("recovers painted pixels when the editor is killed, until their sheet is saved", async () => {
  const root = await writeMapProject();
  const sheetFile = join(root, SHEET);
  // Decoded pixels are compared instead of file bytes, since encoding the same picture again may
  // give different bytes.
  const before = PNG.sync.read(await readFile(sheetFile));
  const copies = () => paintedCopies(root);

  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await openStudio(editor);
  await editor.page.getByRole("button", { name: "Paint pixels" }).click();
  await stroke(editor.page, [2, 1], [13, 1]);
  await expect.poll(copies).toHaveLength(1);
  await editor.page.keyboard.press("Control+z");
  // The only stroke is undone, so nothing is left to recover and the copy has to go. Redoing the
  // stroke has to bring it back.
  await expect.poll(copies).toEqual([]);
  await editor.page.keyboard.press("Control+y");
  await expect.poll(copies).toHaveLength(1);
  // Saving the project doesn't save the sheet.
  await editor.page.keyboard.press("Control+s");
  // The folder may not exist yet, so a failed read counts as empty and the poll tries again.
  await expect.poll(() => readdir(join(root, ".halvane/backups")).catch(() => [])).toHaveLength(1);
  // Without the exact match, the name would also fit the "Save sheet" button.
  await editor.page.getByRole("button", { name: "Save", exact: true }).waitFor();
  await editor.kill();
  // The file still has its old pixels, so whatever the next editor restores must come from the
  // recovery copy.
  expect(PNG.sync.read(await readFile(sheetFile)).data).toEqual(before.data);

  editor = await launchEditor();
  await openProjectFolder(editor, root);
  const { page } = editor;
  await recoveryQuestion(page).getByText("painted pixels").waitFor();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).waitFor({ state: "detached" });
  await openStudio(editor);
  await page.getByText("Unsaved pixel changes").waitFor();
  // Starts one pixel below the end of the restored row, so the two strokes share no pixel and
  // their lengths can be added.
  await stroke(page, [13, 2], [13, 6]);
  await page.getByRole("button", { name: "Save sheet" }).click();
  // The file is read after this label has gone. Reading it earlier could return the picture from
  // before the save.
  await page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
  const saved = PNG.sync.read(await readFile(sheetFile));
  // Compares the four bytes of a pixel as one number, over the whole picture and not just the
  // first frame, so a stray change anywhere would raise the count.
  const changed = Array.from({ length: saved.width * saved.height }, (_, pixel) => pixel).filter(
    (pixel) => saved.data.readUInt32BE(pixel * 4) !== before.data.readUInt32BE(pixel * 4),
  );
  // The restored row covers columns 2 to 13, which is 12 pixels, and the new stroke covers rows 2
  // to 6, which is 5.
  expect(changed).toHaveLength(12 + 5);
  await expect.poll(copies).toEqual([]);

  // From now on, neither a save nor a recovery copy can store the painting.
  await blockCopies(root);
  await stroke(page, [2, 8], [13, 8]);
  await page.getByText("Your latest changes are not on the disk.").waitFor();
  // The question is dismissed, so the window stays open and the hook ends this editor.
  expect(await questionOnClosing(page)).toBe("beforeunload");
});

/** Returns functions that change the sheet's file and compare it with its first version. */
async function sheetOf(root: string) {
  // The comparison base is read once, at this call, so call this function before anything changes
  // the sheet.
  const file = join(root, SHEET);
  const first = PNG.sync.read(await readFile(file));
  // Gives the byte offset of a pixel at four bytes each: (4, 3) is at (3 * width + 4) * 4. It uses
  // the width of the first version, so it no longer fits once the file has been resized.
  const place = (x: number, y: number) => (y * first.width + x) * 4;
  return {
    /** The number of pixels in a row that differ from the first version. */
    async changedIn(y: number): Promise<number> {
      // Reads the file again on each call, so a poll notices a save as soon as it is written.
      const now = PNG.sync.read(await readFile(file));
      const columns = Array.from({ length: FRAME_WIDTH }, (_, x) => x);
      return columns.filter(
        (x) => now.data.readUInt32BE(place(x, y)) !== first.data.readUInt32BE(place(x, y)),
      ).length;
    },
    // The hexadecimal text has no leading zeros: 0xff0000ff gives "ff0000ff", but 0x00ff00ff would
    // give "ff00ff".
    colorAt: async (x: number, y: number) =>
      PNG.sync
        .read(await readFile(file))
        .data.readUInt32BE(place(x, y))
        .toString(16),
    /** Changes the file as another program would. */
    async paintOver(y: number, color: number): Promise<void> {
      // Starts from the current file instead of the first version, so rows that the editor has
      // already saved stay in it.
      const now = PNG.sync.read(await readFile(file));
      // The color's bytes are red, green, blue and alpha, so 0xff0000ff is opaque red.
      for (let x = 0; x < FRAME_WIDTH; x += 1) now.data.writeUInt32BE(color, place(x, y));
      await writeFile(file, PNG.sync.write(now));
    },
  };
}

/** Opens the project and paints a row across the first frame of its sheet. */
async function paintRow(opened: Editor, root: string, row: number): Promise<void> {
  await openProjectFolder(opened, root);
  await openStudio(opened);
  await opened.page.getByRole("button", { name: "Paint pixels" }).click();
  // Columns 0 to 15 make 16 pixels, the number that the tests expect from changedIn after a save.
  // The stroke is left unsaved.
  await stroke(opened.page, [0, row], [15, row]);
}

/**
 * Finishes only if the save succeeds and leaves nothing unsaved. Tests that expect a refused save
 * press the button directly, because this wait would time out.
 */
async function saveSheet({ page }: Editor): Promise<void> {
  await page.getByRole("button", { name: "Save sheet" }).click();
  await page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
}

/** Restores the painting in a new editor and saves the sheet. */
async function restoreIntoSheet(root: string): Promise<void> {
  // Replaces the shared editor, so the previous one must have ended before this call.
  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await restore(editor);
  await recoveryQuestion(editor.page).waitFor({ state: "detached" });
  await openStudio(editor);
  await saveSheet(editor);
}

it("merges recovered pixels into a sheet that two editors and another program have changed", async () => {
  const root = await writeMapProject();
  const sheet = await sheetOf(root);
  editor = await launchEditor();
  await paintRow(editor, root, 1);
  await expect.poll(() => paintedCopies(root)).toHaveLength(1);
  secondEditor = await launchEditor();
  // The second editor opens the project while the first one is running and has a copy there. No
  // recovery question is answered here.
  await paintRow(secondEditor, root, 3);
  await expect.poll(() => paintedCopies(root)).toHaveLength(2);
  await Promise.all([editor.kill(), secondEditor.kill()]);
  // Row 5 is in neither painting, so it has to survive both merges.
  await sheet.paintOver(5, 0xff0000ff);

  // Each launch restores one painting, the later one first. One copy is left after row 3 and none
  // after row 1.
  for (const row of [3, 1]) {
    editor = await launchEditor();
    await openProjectFolder(editor, root);
    // Changes the painted row itself after the project was opened but before the restore, so all
    // 16 recovered pixels collide with the other program's.
    if (row === 1) await sheet.paintOver(1, 0x00ff00ff);
    await restore(editor);
    if (row === 1) {
      await recoveryQuestion(editor.page).getByText("16 pixels that you painted were also changed").waitFor();
      await recoveryQuestion(editor.page).getByRole("button", { name: "Continue" }).click();
    }
    await recoveryQuestion(editor.page).waitFor({ state: "detached" });
    await openStudio(editor);
    await saveSheet(editor);
    expect([await sheet.changedIn(row), await sheet.colorAt(0, 5)]).toEqual([16, "ff0000ff"]);
    // A recovery copy that was being written during the save is deleted a moment later.
    await expect.poll(() => paintedCopies(root)).toHaveLength(row === 3 ? 1 : 0);
    await editor.kill();
  }
  // The second merge must not lose the row that the first round saved.
  expect(await sheet.changedIn(3)).toBe(16);
  // Continuing keeps the author's white pixels. The other program's green would read "ff00ff".
  expect(await sheet.colorAt(0, 1)).toBe("ffffffff");
});

/** Presses buttons and then paints a dot immediately, before any file can be written. */
const dotRightAfter = ({ page }: Editor, buttons: string[], x: number, y: number) =>
  page.evaluate(
    async ([names, column, row, frameWidth]) => {
      for (const name of names) {
        [...document.querySelectorAll("button")].find(({ textContent }) => textContent === name)!.click();
        // Waits until the page shows the effect of the press.
        await null;
      }
      // Looked up after the presses, because one of them may be what opens the painting.
      const canvas = document.querySelector('[aria-label="Pixel canvas"]')!;
      const shown = canvas.getBoundingClientRect();
      // The canvas shows one frame across its width. If it were 320 screen pixels wide for 16
      // columns, the zoom would be 20, and column 4 would be hit at its center, 90 pixels from the
      // left edge.
      const zoom = shown.width / frameWidth;
      const [clientX, clientY] = [shown.left + (column + 0.5) * zoom, shown.top + (row + 0.5) * zoom];
      // The pointer id of the mouse is always 1.
      const event = { pointerId: 1, isPrimary: true, bubbles: true, clientX, clientY };
      canvas.dispatchEvent(new PointerEvent("pointerdown", event));
      // Ends the stroke, since no real mouse button is released after the made-up press.
      canvas.dispatchEvent(new PointerEvent("lostpointercapture", event));
    },
    [buttons, x, y, FRAME_WIDTH] as const,
  );

/** Delays the next save of a sheet before its file is written, until the returned function is called. */
async function holdSave(page: Page): Promise<() => Promise<void>> {
  const held = await page.evaluateHandle(() => {
    // Bound to its object, because the browser's digest function fails when it is called without
    // it.
    const digest = crypto.subtle.digest.bind(crypto.subtle);
    const gate = new EventTarget();
    const opened = new Promise((resolve) => gate.addEventListener("open", resolve));
    // The save waits here because it computes a digest before its file is written. The replacement
    // stays in the page, but once the gate has opened, its promise stays resolved and later
    // digests pass at once.
    crypto.subtle.digest = async (...data) => {
      await opened;
      return digest(...data);
    };
    return gate;
  });
  // The returned function resolves when the gate opens, not when the file is written, so callers
  // still have to wait for the result of the save.
  return () => held.evaluate((gate) => void gate.dispatchEvent(new Event("open")));
}

it("keeps pixels that are painted while the sheet is being saved", async () => {
  const root = await writeMapProject();
  const sheet = await sheetOf(root);
  editor = await launchEditor();
  await paintRow(editor, root, 1);
  await dotRightAfter(editor, ["Save sheet"], 4, 3);
  await expect.poll(() => sheet.changedIn(1)).toBe(16);
  // The dot came after the press, so the first save must not contain it.
  expect(await sheet.changedIn(3)).toBe(0);
  await editor.page.getByRole("button", { name: "Save sheet", disabled: false }).waitFor();
  await saveSheet(editor);
  expect([await sheet.changedIn(1), await sheet.changedIn(3)]).toEqual([16, 1]);

  // Opening another tool or closing the painting doesn't interrupt the save.
  const { page } = editor;
  await stroke(page, [0, 5], [15, 5]);
  const goOn = await holdSave(page);
  await page.getByRole("button", { name: "Save sheet" }).click();
  await page.getByRole("button", { name: "Saving…", disabled: true }).waitFor();
  await page.getByRole("tab", { name: "Meadow" }).click();
  // The button disappears because another tool is shown. The save itself is still held.
  await page.getByRole("button", { name: "Saving…" }).waitFor({ state: "detached" });
  await openStudio(editor);
  await page.getByRole("button", { name: "Close painting" }).click();
  await page.getByRole("button", { name: "Paint pixels" }).click();
  // The reopened painting still has to know about the save in progress.
  await page.getByRole("button", { name: "Saving…", disabled: true }).waitFor();
  await stroke(page, [0, 7], [15, 7]);
  await goOn();
  await page.getByRole("button", { name: "Save sheet", disabled: false }).waitFor();
  expect([await sheet.changedIn(5), await sheet.changedIn(7)]).toEqual([16, 0]);
  await saveSheet(editor);
  expect([await sheet.changedIn(5), await sheet.changedIn(7)]).toEqual([16, 16]);

  // The recovery copy always has the new stroke, even right after the file was written.
  await stroke(page, [0, 9], [15, 9]);
  const endSave = await holdSave(page);
  await page.getByRole("button", { name: "Save sheet" }).click();
  await stroke(page, [0, 11], [15, 11]);
  await expect.poll(() => paintedCopies(root)).toHaveLength(1);
  await endSave();
  // The short interval notices the write within milliseconds, so that the kill follows it as
  // closely as possible.
  await expect.poll(() => sheet.changedIn(9), { interval: 5 }).toBe(16);
  await editor.kill();
  await restoreIntoSheet(root);
  expect([await sheet.changedIn(9), await sheet.changedIn(11)]).toEqual([16, 16]);
});

it("loses no pixels if the window closes during a save, and finishes the save if another project is opened", async () => {
  const root = await writeMapProject();
  const sheet = await sheetOf(root);
  editor = await launchEditor();
  const { page } = editor;
  await paintRow(editor, root, 9);
  // A closing window stays alive for a moment. If the save were sent then, it could still reach the disk.
  const leave = await holdSave(page);
  await page.getByRole("button", { name: "Save sheet" }).click();
  await stroke(page, [0, 11], [15, 11]);
  // The page gets the event of a closing window without being closed, so its reaction to the held
  // save can be checked.
  await page.evaluate(() => void dispatchEvent(new Event("beforeunload", { cancelable: true })));
  await leave();
  await page.getByRole("alert").getByText("the editor was about to close").waitFor();
  await editor.close();
  await restoreIntoSheet(root);
  expect([await sheet.changedIn(9), await sheet.changedIn(11)]).toEqual([16, 16]);

  // A save in progress still writes to its own project, even if the author discards newer strokes and opens another
  // project.
  await stroke(editor.page, [0, 13], [15, 13]);
  const endSave = await holdSave(editor.page);
  await editor.page.getByRole("button", { name: "Save sheet" }).click();
  await stroke(editor.page, [0, 15], [15, 15]);
  acceptDialogs(editor.page);
  const nextRoot = await writeMapProject();
  // The answer has to be ready before the shortcut opens the file dialog.
  await editor.answerDialog([join(nextRoot, "project.halv")]);
  await editor.page.keyboard.press("Control+o");
  await endSave();
  await editor.page.getByRole("toolbar", { name: "Map tools" }).waitFor();
  // The held save contained row 13. Row 15 was painted after the press and was discarded with the
  // old project.
  expect([await sheet.changedIn(13), await sheet.changedIn(15)]).toEqual([16, 0]);
  // The next project has a different picture at the same path.
  const nextSheet = await sheetOf(nextRoot);
  await openStudio(editor);
  await editor.page.getByRole("button", { name: "Paint pixels" }).click();
  await stroke(editor.page, [0, 1], [15, 1]);
  await saveSheet(editor);
  // Row 13 would show up here if the old save had gone to the project that is open now.
  expect([await nextSheet.changedIn(1), await nextSheet.changedIn(13)]).toEqual([16, 0]);
});

it("doesn't overwrite a sheet that another program has changed", async () => {
  const root = await writeMapProject();
  const sheet = await sheetOf(root);
  editor = await launchEditor();
  await paintRow(editor, root, 1);
  await sheet.paintOver(5, 0xff0000ff);
  await editor.page.getByRole("button", { name: "Save sheet" }).click();
  const isMerged = editor.page.getByRole("alert").getByText("Another program has changed this sheet");
  await isMerged.waitFor();
  // The file has only the other program's change. The merged painting exists just in the editor
  // until the next save.
  expect([await sheet.changedIn(1), await sheet.colorAt(0, 5)]).toEqual([0, "ff0000ff"]);
  await editor.page.keyboard.press("Control+z");
  await isMerged.waitFor({ state: "detached" });
  await editor.page.keyboard.press("Control+y");

  // Undo can restore the merged painting, so the editor discards it without a question.
  await editor.page.getByRole("button", { name: "Revert" }).click();
  await editor.page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
  await editor.page.keyboard.press("Control+z");
  await editor.page.getByText("Unsaved pixel changes").waitFor();

  // Undo reverts only the author's changes, never those of the other program.
  await editor.page.getByRole("button", { name: "Undo", exact: true }).last().click();
  await stroke(editor.page, [0, 3], [15, 3]);
  await saveSheet(editor);
  // Row 1 was undone before this save, so it matches the first version again.
  expect([await sheet.changedIn(1), await sheet.changedIn(3)]).toEqual([0, 16]);
  expect(await sheet.colorAt(0, 5)).toBe("ff0000ff");

  await stroke(editor.page, [0, 7], [15, 7]);
  // A picture of another size can't be merged pixel by pixel.
  await writeFile(join(root, SHEET), PNG.sync.write(new PNG({ width: 8, height: 8 })));
  await editor.page.getByRole("button", { name: "Save sheet" }).click();
  await editor.page.getByRole("alert").getByText("resized this sheet to 8 × 8 pixels").waitFor();
  // Undo couldn't restore the painting, so the editor asks. The first question is declined.
  await editor.page.getByRole("button", { name: "Revert" }).click();
  await editor.page.getByText("Unsaved pixel changes").waitFor();
  // Playwright dismisses dialogs that have no listener, which declined the first question. From
  // here on they are accepted, so the list holds just the second one.
  const questions = acceptDialogs(editor.page);
  await editor.page.getByRole("button", { name: "Revert" }).click();
  await editor.page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
  expect(questions).toEqual([expect.stringContaining("Discard your unsaved painting")]);
  expect(PNG.sync.read(await readFile(join(root, SHEET))).width).toBe(8);
});

it("keeps the painting when its save fails in the background, and when the sheet is replaced", async () => {
  const root = await writeMapProject();
  const sheet = await sheetOf(root);
  const edited = join(await mkdtemp(join(tmpdir(), "halvane-edited-")), "edited.png");
  // Copied before anything is painted, so replacing the sheet with it brings back the first
  // version of every row.
  await copyFile(join(root, SHEET), edited);
  editor = await launchEditor();
  const { page, answerDialog } = editor;
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const showsMessage = (text: string) => page.getByRole("alert").getByText(text).waitFor();
  const chooseEdited = async () => {
    await answerDialog([edited]);
    await button("Replace from file…").click();
    await button("Replace sheet").waitFor();
  };
  /** Makes a save fail: another program changes the file first. Meanwhile, the author presses a button. */
  const failSave = async (row: number, meanwhile: Locator) => {
    // The order matters: the file has to change while the save is held, so that the save finds a
    // different file when it goes on.
    const goOn = await holdSave(page);
    await button("Save sheet").click();
    await meanwhile.click();
    await sheet.paintOver(row, 0xff0000ff);
    await goOn();
  };
  await paintRow(editor, root, 1);

  await failSave(5, button("Close painting"));
  await showsMessage("Your painting isn't saved.");
  await chooseEdited();
  // The replacement is refused while the closed painting still has unsaved pixels.
  await button("Replace sheet").click();
  await showsMessage('Press "Paint pixels" and save or revert it');
  await button("Paint pixels").click();
  await failSave(7, page.getByRole("tab", { name: "Meadow" }));
  await showsMessage('Your painting on "Hero sheet" is not saved.');
  await button("Show it").click();
  await saveSheet(editor);
  // The painting was merged with both outside changes, so the author's row and the two red rows
  // are all in the file.
  expect([await sheet.changedIn(1), await sheet.colorAt(0, 5), await sheet.colorAt(0, 7)]).toEqual([
    16,
    "ff0000ff",
    "ff0000ff",
  ]);

  await button("Close painting").click();
  await chooseEdited();
  await dotRightAfter(editor, ["Replace sheet", "Paint pixels"], 4, 3);
  // The replacement has reached the disk once row 1 matches the first version again.
  await expect.poll(() => sheet.changedIn(1)).toBe(0);
  await button("Save sheet").click();
  await showsMessage("Your painting has been merged into it");
  await saveSheet(editor);
  // Just the dot is merged into the new picture. The row saved earlier belonged to the replaced
  // one.
  expect([await sheet.changedIn(1), await sheet.changedIn(3)]).toEqual([0, 1]);
});

it("doesn't remove a painted sheet from the project, and reports disk errors only while they matter", async () => {
  const root = await writeMapProject();
  const sheet = await sheetOf(root);
  editor = await launchEditor();
  const { page } = editor;
  const messages = acceptDialogs(page);
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const isUncopied = page.getByText("Your latest changes are not on the disk.");
  await openProjectFolder(editor, root);
  await openStudio(editor);
  await button("Paint pixels").click();
  // Comes after the project was opened, because blocking renames a folder that has to exist by
  // then.
  await blockCopies(root);
  await stroke(page, [0, 1], [15, 1]);
  await isUncopied.waitFor();
  // With no painting left to lose, the message about the disk has to disappear although copies are
  // still blocked.
  await button("Revert").click();
  await isUncopied.waitFor({ state: "detached" });
  await unblockCopies(root);

  await stroke(page, [0, 1], [15, 1]);
  await chooseFromMenu(page, "File", "Create Manual Backup");
  await page.getByText("Unsaved changes and unsaved painting are not in it.").first().waitFor();
  await rename(join(root, "assets"), join(root, "away"));
  await button("Save sheet").click();
  await page.getByRole("alert").getByText("That asset does not exist").waitFor();
  await chooseFromMenu(page, "Tools", "Asset Manager");
  await page.getByRole("option", { name: /Hero sheet/ }).click();
  await button("Remove from Project").click();
  expect(messages).toEqual([expect.stringContaining('Your painting on "Hero sheet" isn\'t saved.')]);
  // Changing the sheet's asset loads its picture again.
  await page.getByLabel("Name", { exact: true }).fill("Knight");
  await button("Show it").click();
  await page.getByRole("alert").getByText("hero.png can't be found").waitFor();
  await rename(join(root, "away"), join(root, "assets"));
  // Leaving the studio and returning loads the picture again, now that its folder is back.
  await page.getByRole("tab", { name: "Meadow" }).click();
  await button("Show it").click();
  await saveSheet(editor);
  expect(await sheet.changedIn(1)).toBe(16);

  // The painting of a deleted sheet can be discarded.
  await stroke(page, [0, 3], [15, 3]);
  await rm(join(root, SHEET));
  await openTool(page, "Asset Manager");
  // Any change to the asset makes the editor load the picture again, and this time the file is
  // gone.
  await page.getByLabel("Favorite").check();
  await openStudio(editor);
  await button("Save sheet").click();
  await page.getByRole("alert").getByText("hero.png was moved or deleted").waitFor();
  await button("Revert").click();
  await openTool(page, "Asset Manager");
  // The same button was refused above. It works now because the painting has been reverted.
  await button("Remove from Project").click();
  await page.getByRole("option", { name: /Knight/ }).waitFor({ state: "detached" });
});

it("doesn't undo an import or redo a removal while a sheet has unsaved pixels", async () => {
  const root = await writeMapProject();
  const ghost = join(await mkdtemp(join(tmpdir(), "halvane-ghost-")), "ghost.png");
  await writeFile(ghost, PNG.sync.write(new PNG({ width: FRAME_WIDTH, height: 24 })));
  editor = await launchEditor();
  const { page, answerDialog } = editor;
  const messages = acceptDialogs(page);
  await openProjectFolder(editor, root);
  await chooseFromMenu(page, "Tools", "Asset Manager");
  const categories = page.getByRole("navigation", { name: "Asset categories" });
  await categories.getByRole("button", { name: /^sprites/ }).click();
  await answerDialog([ghost]);
  await page.getByRole("button", { name: /Import Asset/ }).click();
  await expect.poll(() => page.getByLabel("Name", { exact: true }).inputValue()).toBe("ghost");
  await page.getByRole("button", { name: "Remove from Project" }).click();
  // Takes back the removal, so the project's next undo would be the import and its next redo the
  // removal. Either one would take the sheet away.
  await page.keyboard.press("Control+z");
  await openStudio(editor);
  const sheets = page.getByLabel("Sprite sheet", { exact: true });
  await sheets.selectOption({ label: "ghost" });
  await page.getByRole("button", { name: "Paint pixels" }).click();
  await stroke(page, [0, 1], [15, 1]);

  // Ctrl+Z and Ctrl+Y apply to the strokes now, but the toolbar's buttons still apply to the project.
  const toolbar = page.getByRole("toolbar", { name: "Main toolbar" });
  // Emptied in place, because the listener keeps adding to this same array.
  messages.length = 0;
  await toolbar.getByLabel("Redo", { exact: true }).click();
  await toolbar.getByLabel("Undo", { exact: true }).click();
  const refused = expect.stringContaining('Your painting on "ghost" isn\'t saved.');
  // Both presses were refused and left the history where it was, so the undo after the save still
  // reaches the import.
  expect(messages).toEqual([refused, refused]);
  await saveSheet(editor);
  await toolbar.getByLabel("Undo", { exact: true }).click();
  await expect.poll(() => sheets.locator("option").allTextContents()).toEqual(["Hero sheet"]);
  // With the pixels saved, the undo went through without a third message.
  expect(messages).toHaveLength(2);
});
