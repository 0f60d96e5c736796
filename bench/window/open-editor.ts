import { mkdir, mkdtemp, readdir, rm, stat, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Page } from "playwright-core";
import { PNG } from "pngjs";
import { type Editor, launchEditor } from "../../apps/editor/e2e/driver";
import { recoveryCopyFiles } from "../../apps/editor/src/host/fixtures/recovery-copy-files";
import { PROJECT_FILENAME } from "../../apps/editor/src/host/project/project-index";
import { saveProject } from "../../apps/editor/src/host/project/save-project";
import type { Bench } from "../bench";
import { appears } from "./appears";

const ROUNDS = 3;
/** The tileset of the large map. */
export const LARGE_TILESET = "Large tileset 0";
/** Longer pauses make the editor feel unresponsive. */
export const LONGEST_PAUSE_MS = 100;
const WAITING = { timeout: 300_000 };

export interface OpenEditor extends Editor {
  rootPath: string;
}
type BenchWindow = Window & { pauses: number[] };

/** Creates a benchmark in the editor's real window, with a real project folder. The default is the large project. */
export function inWindow(
  name: string,
  limitMs: number,
  round: (editor: OpenEditor) => Promise<number>,
  writeProject = writeLargeProject,
): Bench {
  return {
    name: `window: ${name}`,
    limitMs,
    rounds: ROUNDS,
    async prepare() {
      const rootPath = await writeProject();
      const editor = { ...(await launchEditor()), rootPath };
      await chooseProject(editor);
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

const SHEET = "assets/sprites/large.png";
const SHEET_SIDE = 2048;
export const LARGE_SHEET = "Large sheet";

/**
 * Writes the large project to the disk with its tileset picture. Without the picture, maps would be drawn in plain
 * colors.
 */
export async function writeLargeProject(edit?: (project: ProjectBundle) => void): Promise<string> {
  const rootPath = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  const project = createLargeProject();
  const [example] = project.assets;
  project.assets.push({
    ...example!,
    id: "asset-large",
    name: LARGE_SHEET,
    path: SHEET,
    metadata: { role: "sprite-sheet", frameWidth: 64, frameHeight: 64 },
  });
  project.tilesets.find(({ name }) => name === LARGE_TILESET)!.assetId = "asset-large";
  edit?.(project);
  const sheet = new PNG({ width: SHEET_SIDE, height: SHEET_SIDE });
  for (let pixel = 0; pixel < SHEET_SIDE ** 2; pixel += 1) {
    if (pixel % 64 > 12) sheet.data.writeUInt32BE(((pixel * 7919) % 5000) * 3300 * 256 + 255, pixel * 4);
  }
  await mkdir(dirname(join(rootPath, SHEET)), { recursive: true });
  await writeFile(join(rootPath, SHEET), PNG.sync.write(sheet));
  await saveProject(rootPath, project, { backup: false });
  return rootPath;
}

/** Opens the project for the first time, with the file dialog. */
export async function chooseProject({ page, answerDialog, rootPath }: OpenEditor): Promise<void> {
  await answerDialog([join(rootPath, PROJECT_FILENAME)]);
  await page.getByRole("button", { name: /Open Existing Project/ }).click();
  await mapTools(page).waitFor(WAITING);
}

const mapTools = (page: Page) => page.getByRole("toolbar", { name: "Map tools" });

export async function timeOf(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/**
 * Measures how long the open project takes to open again. Changes the dates of its files first, because the editor
 * would otherwise use its cache instead of reading them.
 */
export async function openAgain({ page, rootPath }: OpenEditor): Promise<number> {
  const now = new Date();
  for (const file of await readdir(rootPath, { recursive: true }))
    await utimes(join(rootPath, file), now, now);
  await page.getByRole("button", { name: "File", exact: true }).click();
  await page.getByRole("menuitem", { name: /^New Project/ }).click();
  await latestProject(page).waitFor();
  return timeOfOpening(page);
}

export const latestProject = (page: Page) => page.locator(".recent-list .list-item").first();

/** Measures the time from the click on the most recent project until the map tools appear. */
export function timeOfOpening(page: Page): Promise<number> {
  return timeOf(async () => {
    await latestProject(page).click();
    await appears(page, '[aria-label="Map tools"]');
  });
}

/** The pause after each letter, including the last one. */
export const KEY_PAUSE_MS = 50;

export async function rename({ page }: OpenEditor): Promise<void> {
  const name = page.getByLabel("Map name", { exact: true });
  if (!(await name.isVisible())) await page.getByRole("button", { name: "Toggle inspector" }).click();
  await name.click();
  await page.keyboard.type(" again", { delay: KEY_PAUSE_MS });
}

export async function save({ page }: OpenEditor): Promise<void> {
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true, disabled: false }).waitFor(WAITING);
}

export async function recoveryWritten({ rootPath }: OpenEditor, after: number): Promise<void> {
  const isWritten = async () => {
    const [copy] = await recoveryCopyFiles(rootPath);
    return copy !== undefined && (await stat(copy)).mtimeMs > after;
  };
  while (!(await isWritten())) await new Promise((resolve) => setTimeout(resolve, 10));
}

/** Runs the work and returns the longest time during which the page was blocked. */
export async function longestPause({ page }: OpenEditor, work: () => Promise<unknown>): Promise<number> {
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
