import { mkdtemp, rm, stat } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import type { Page } from "playwright-core";
import { type Editor, launchEditor } from "../apps/editor/e2e/driver";
import { PROJECT_FILENAME } from "../apps/editor/src/host/project/project-index";
import { RECOVERY_RELATIVE_PATH } from "../apps/editor/src/host/project/recovery-copy";
import { saveProject } from "../apps/editor/src/host/project/save-project";
import { RECOVERY_DELAY_MS } from "../apps/editor/src/page/app/saving/recovery-copy";
import type { Bench } from "./bench";

const ROUNDS = 3;
/** Longer than this, and the hand feels that the page does not follow. */
const LONGEST_PAUSE_MS = 100;
const WAITING = { timeout: 300_000 };

interface OpenEditor extends Editor {
  rootPath: string;
}
type BenchWindow = Window & { pauses: number[] };

/** Every figure of this file is taken in the real window, on the large project with real files. */
function inWindow(name: string, limitMs: number, round: (editor: OpenEditor) => Promise<number>): Bench {
  return {
    name: `window: ${name}`,
    limitMs,
    rounds: ROUNDS,
    async prepare() {
      const rootPath = await mkdtemp(join(tmpdir(), "halvane-bench-"));
      await saveProject(rootPath, createLargeProject(), { backup: false });
      const editor = { ...(await launchEditor()), rootPath };
      await editor.answerDialog([join(rootPath, PROJECT_FILENAME)]);
      await editor.page.getByRole("button", { name: /Open Existing Project/ }).click();
      await mapTools(editor.page).waitFor(WAITING);
      let ms = 0;
      return {
        async run() {
          ms = await round(editor);
        },
        lastMs: () => ms,
        async close() {
          await editor.kill();
          await rm(rootPath, { recursive: true });
        },
      };
    },
  };
}

const mapTools = (page: Page) => page.getByRole("toolbar", { name: "Map tools" });

async function timeOf(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

async function openAgain({ page }: OpenEditor): Promise<number> {
  await page.getByRole("button", { name: "File", exact: true }).click();
  await page.getByRole("menuitem", { name: /^New Project/ }).click();
  const recent = page.getByRole("button", { name: /^Large project/ });
  await recent.waitFor();
  return timeOf(async () => {
    await recent.click();
    await mapTools(page).waitFor(WAITING);
  });
}

async function rename({ page }: OpenEditor): Promise<void> {
  const name = page.getByLabel("Map name", { exact: true });
  if (!(await name.isVisible())) await page.getByRole("button", { name: "Toggle inspector" }).click();
  await name.click();
  await page.keyboard.type(" again", { delay: 50 });
}

async function save({ page }: OpenEditor): Promise<void> {
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true, disabled: false }).waitFor(WAITING);
}

async function recoveryWritten({ rootPath }: OpenEditor, after: number): Promise<void> {
  const isWritten = () =>
    stat(join(rootPath, RECOVERY_RELATIVE_PATH)).then(
      (file) => file.mtimeMs > after,
      () => false,
    );
  while (!(await isWritten())) await new Promise((resolve) => setTimeout(resolve, 10));
}

/** Runs the work and answers the longest time in which the page could do nothing else. */
async function longestPause({ page }: OpenEditor, work: () => Promise<unknown>): Promise<number> {
  await page.evaluate(() => {
    const pauses: number[] = [];
    (window as unknown as BenchWindow).pauses = pauses;
    const observer = new PerformanceObserver((tasks) => {
      for (const { duration } of tasks.getEntries()) pauses.push(duration);
    });
    observer.observe({ type: "longtask" });
  });
  await work();
  return page.evaluate(() => Math.max(0, ...(window as unknown as BenchWindow).pauses));
}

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
    return ms - RECOVERY_DELAY_MS;
  }),
  inWindow("longest pause of the page while opening", LONGEST_PAUSE_MS, (editor) =>
    longestPause(editor, () => openAgain(editor)),
  ),
  inWindow("longest pause while typing, recovery copy and save", LONGEST_PAUSE_MS, (editor) =>
    longestPause(editor, async () => {
      await rename(editor);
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
