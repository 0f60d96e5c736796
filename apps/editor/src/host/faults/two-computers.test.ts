import { appendFile, copyFile, mkdir, mkdtemp, rm, stat, utimes } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { listRelativeFiles } from "../files/relative-files";
import { removeFolder } from "../fixtures/remove-folder";
import type { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";

const HOUR_MS = 3_600_000;

let folder: string;
let laptop: string;
let desktop: string;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  folder = await mkdtemp(path.join(tmpdir(), "halvane-computers-"));
  [laptop, desktop] = [path.join(folder, "laptop"), path.join(folder, "desktop")];
  await saveProject(laptop, createSmallProject(), { backup: false });
});
afterEach(async () => {
  vi.useRealTimers();
  await removeFolder(folder);
});

/** Opens an editor on the computer that the folder is named after. */
async function openEditor(rootPath: string) {
  vi.resetModules();
  vi.doMock("node:os", async (importOriginal) => ({
    ...(await importOriginal<typeof import("node:os")>()),
    hostname: () => path.basename(rootPath),
  }));
  const { ProjectService } = await import("../project/project-service");
  const editor = new ProjectService();
  return { editor, ...(await editor.openProject(rootPath)) };
}

/** Returns the files that a cloud service syncs. */
const filesIn = async (rootPath: string) =>
  (await listRelativeFiles(rootPath)).filter((file) => !file.endsWith(".tmp"));

async function carry(from: string, to: string, delayMs: number): Promise<void> {
  const files = await filesIn(from);
  const gone = (await filesIn(to).catch(() => [])).filter((file) => !files.includes(file));
  for (const file of gone) await rm(path.join(to, file));
  for (const file of files) {
    await mkdir(path.dirname(path.join(to, file)), { recursive: true });
    await copyFile(path.join(from, file), path.join(to, file));
    const writtenAt = Math.floor(((await stat(path.join(from, file))).mtimeMs - delayMs) / 1000);
    await utimes(path.join(to, file), writtenAt, writtenAt);
  }
}

const paint = (x: number) => {
  const sheet = { path: "assets/hero.png", width: 2, height: 1 };
  return { sheet, x, y: 0, width: 1, height: 1, pixels: new Uint8Array(4).fill(x + 1) };
};

it("neither offers nor deletes unsaved changes of an editor that is still open on another computer", async () => {
  const { editor: first, bundle } = await openEditor(laptop);
  await first.writeRecovery({ ...bundle, locales: { de: { name: "Unsaved", game: {}, ui: {} } } }, laptop);
  await first.writePaintedSquare(paint(0), laptop);
  const states = async () => {
    const files = await filesIn(laptop);
    return Promise.all(files.map(async (file) => [file, (await stat(path.join(laptop, file))).mtimeMs]));
  };
  const before = await states();
  await vi.advanceTimersByTimeAsync(HOUR_MS);
  expect(await states()).toEqual(before);

  await carry(laptop, desktop, HOUR_MS);
  const second = await openEditor(desktop);
  expect(second).toMatchObject({ recoveryAvailable: false, othersAreAtWork: true });
  await second.editor.discardRecovery(desktop);
  await second.editor.saveProject(
    { ...bundle, manifest: { ...bundle.manifest, developer: "Desktop" } },
    desktop,
  );
  await second.editor.end();
  await carry(desktop, laptop, HOUR_MS);

  await first.writePaintedSquare(paint(1), laptop);
  await first.end();
  const { editor, recovery } = await openEditor(laptop);
  expect(recovery).toMatchObject({ savedSince: true });
  expect(await editor.restoreRecovery(laptop)).toMatchObject({
    manifest: { developer: "Desktop" },
    locales: { de: { name: "Unsaved" } },
  });
  expect((await editor.restoreRecoveredPixels(laptop)).squares.map(({ x }) => x)).toEqual([0, 1]);
  await editor.end();
});

it("deletes no files that an open editor needs for its next recovery copy", async () => {
  const { editor, bundle } = await openEditor(laptop);
  // This text is so long that it is stored in a separate file, which isn't written twice.
  const work = { ...bundle, locales: { de: { name: "x".repeat(200_000), game: {}, ui: {} } } };
  await editor.writeRecovery(work, laptop);
  await editor.saveProject(bundle, laptop);
  const kept = async (rootPath: string) =>
    (await filesIn(rootPath)).filter((file) => file.includes("recovery")).sort();
  const parts = await kept(laptop);
  expect(parts).toContainEqual(expect.stringMatching(/\.json$/));
  await carry(laptop, desktop, HOUR_MS);
  const next = await openEditor(desktop);
  expect(next).toMatchObject({ recoveryAvailable: false });
  expect(next.othersAreAtWork).toBeUndefined();
  await next.editor.end();
  expect(await kept(desktop)).toEqual(parts);

  // Deletes the locks, as an editor on a network drive does when the other computer sleeps.
  for (const file of parts) if (file.endsWith(".editor")) await rm(path.join(laptop, file));
  await editor.writeRecovery(bundle, laptop);
  expect(await kept(laptop)).toContainEqual(expect.stringMatching(/\.editor$/));
  await editor.end();
});

async function renewAsEarlierVersion() {
  const lock = (await filesIn(laptop)).find((file) => file.endsWith(".editor"));
  await appendFile(path.join(laptop, lock!), ".");
}

it.each([
  ["the editor was closed", 0, (editor: ProjectService) => editor.end()],
  ["the editor hasn't run for a week", 8 * 24 * HOUR_MS, () => {}],
  ["an earlier version was killed", HOUR_MS, renewAsEarlierVersion],
])("offers unsaved changes from another computer if %s there", async (_, delayMs, leave) => {
  const { editor, bundle } = await openEditor(laptop);
  await editor.writeRecovery(bundle, laptop);
  await leave(editor);
  await carry(laptop, desktop, delayMs);
  const next = await openEditor(desktop);
  expect(next).toMatchObject({ recoveryAvailable: true });
  await next.editor.end();
  await editor.end();
});
