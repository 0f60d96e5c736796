/*
 * Measures the editor's window with a large project: the time of whole actions, and the longest
 * pause of the page while they run. Edits that only prepare an action are made before `timeOf`
 * starts.
 */
import { RECOVERY_DELAY_MS } from "../apps/editor/src/page/app/saving/recovery-copy";
import type { Bench } from "./bench";
import {
  inWindow,
  KEY_PAUSE_MS,
  LONGEST_PAUSE_MS,
  longestPause,
  openAgain,
  recoveryWritten,
  rename,
  save,
  timeOf,
} from "./window/open-editor";

export const benches: Bench[] = [
  inWindow("open the large project", 2000, openAgain),
  inWindow("save the large project after an edit", 2000, async (editor) => {
    await rename(editor);
    return timeOf(() => save(editor));
  }),
  inWindow("write the recovery copy after an edit", 2000, async (editor) => {
    await rename(editor);
    const editedAt = Date.now();
    const ms = await timeOf(() => recoveryWritten(editor, editedAt));
    // Leaves out the intended delay before the copy is written. `KEY_PAUSE_MS` is added, as that
    // part counts as over when the timing starts. With a delay of 1000, a pause of 100 and 1200
    // measured, 300 remain.
    return ms + KEY_PAUSE_MS - RECOVERY_DELAY_MS;
  }),
  inWindow("longest pause of the page while opening", LONGEST_PAUSE_MS, (editor) =>
    longestPause(editor, () => openAgain(editor)),
  ),
  inWindow("longest pause while typing, writing the recovery copy and saving", LONGEST_PAUSE_MS, (editor) =>
    longestPause(editor, async () => {
      await rename(editor);
      // Waiting here brings the writing of the copy into the observed time, before the save
      // begins.
      await recoveryWritten(editor, Date.now());
      await save(editor);
    }),
  ),
  inWindow("longest pause while typing in the database", LONGEST_PAUSE_MS, (editor) =>
    longestPause(editor, async () => {
      const { page } = editor;
      await page.getByRole("button", { name: "Enemies", exact: true }).click();
      await page.getByRole("article").getByLabel(/^Name/).click();
      await page.keyboard.type(" again", { delay: 50 });
    }),
  ),
];
