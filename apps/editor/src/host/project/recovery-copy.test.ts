import { chmod, cp, mkdtemp, readdir, rm, symlink, utimes } from "node:fs/promises";
import { hostname, tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it } from "vitest";
import { listRelativeFiles } from "../files/relative-files";
import { writeFiles } from "../fixtures/exported-project";
import { removeFolder } from "../fixtures/remove-folder";
import { ProjectService } from "./project-service";
import { saveProject } from "./save-project";

let rootPath: string;
beforeEach(async () => {
  rootPath = await mkdtemp(path.join(tmpdir(), "halvane-editors-"));
  await saveProject(rootPath, createSmallProject(), { backup: false });
});
afterEach(() => removeFolder(rootPath));

const workOf = (developer: string) => {
  const bundle = createSmallProject();
  return { ...bundle, manifest: { ...bundle.manifest, developer } };
};

async function openEditor() {
  const editor = new ProjectService();
  const { recovery } = await editor.openProject(rootPath);
  return { editor, recovery };
}

/** Returns the developer in the recovery copy that a new editor offers, if there is one. */
async function offered(): Promise<string | undefined> {
  const { editor, recovery } = await openEditor();
  const developer = recovery && (await editor.restoreRecovery(rootPath)).manifest.developer;
  await editor.end();
  return developer;
}

it("a recovery copy survives another editor's save, and is offered after its own editor has ended", async () => {
  const { editor: first } = await openEditor();
  const { editor: second } = await openEditor();
  await first.writeRecovery(workOf("First"), rootPath);
  await second.writeRecovery(workOf("Second"), rootPath);
  expect(await offered()).toBeUndefined();
  await second.saveProject(workOf("Second"), rootPath);
  expect(await offered()).toBeUndefined();

  await first.end();
  const { editor, recovery } = await openEditor();
  expect(recovery).toMatchObject({ savedSince: true, others: 0 });
  expect((await editor.restoreRecovery(rootPath)).manifest.developer).toBe("First");
  // The copy belongs to the editor that offered it.
  expect(await offered()).toBeUndefined();
  await editor.saveProject(workOf("First"), rootPath);
  await Promise.all([editor.end(), second.end()]);
  expect(await readdir(path.join(rootPath, ".halvane/recovery"))).toEqual([]);
});

it("doesn't mistake the new file times of a copied folder for a later save", async () => {
  const { editor } = await openEditor();
  await editor.saveProject(workOf("Saved"), rootPath);
  await editor.writeRecovery(workOf("Unsaved"), rootPath);
  await editor.end();
  const later = new Date(Date.now() + 60_000);
  for (const file of await listRelativeFiles(rootPath)) await utimes(path.join(rootPath, file), later, later);
  const { editor: next, recovery } = await openEditor();
  expect(recovery).toMatchObject({ savedSince: false });
  expect(await next.restoreRecovery(rootPath)).toEqual(workOf("Unsaved"));
  await next.end();
});

type Step =
  "restore" | "edit" | "undo all" | "save" | "save in second window" | "replace old art" | "open again";

it.each<[offered: string | undefined, steps: Step[]]>([
  [undefined, ["restore", "save", "edit", "save"]],
  [undefined, ["restore", "save", "open again", "edit", "save"]],
  [undefined, ["restore", "save", "save in second window"]],
  [undefined, ["restore", "save", "replace old art"]],
  [undefined, ["restore", "edit", "open again", "restore", "save"]],
  ["Unsaved", ["restore", "undo all", "save"]],
  ["Unsaved", ["restore", "save", "undo all", "save"]],
  ["Unsaved", ["restore", "save", "undo all", "open again", "restore", "save"]],
])(
  "offers %s after the folder was copied, worked on (%j) and copied back over the old one",
  async (left, steps) => {
    const { editor } = await openEditor();
    await editor.writeRecovery(workOf("Unsaved"), rootPath);
    await editor.end();
    const stick = `${rootPath}-stick`;
    await cp(rootPath, stick, { recursive: true });

    const elsewhere = new ProjectService();
    let opened = (await elsewhere.openProject(stick)).bundle;
    const second = new ProjectService();
    const inSecond = await second.openProject(stick);
    let work = opened;
    let hasRestored = false;
    const change = (bundle: typeof work, isRestored = hasRestored) => {
      work = bundle;
      hasRestored = isRestored;
      return elsewhere.writeRecovery(work, stick, false, hasRestored);
    };
    const takeStep: Record<Step, () => Promise<unknown>> = {
      restore: async () => change(await elsewhere.restoreRecovery(stick), true),
      edit: () => change({ ...work, manifest: { ...work.manifest, gameTitle: "Edited" } }),
      "undo all": () => change(opened, false),
      save: () => elsewhere.saveProject(work, stick, hasRestored),
      "save in second window": () => second.saveProject(inSecond.bundle, stick),
      "replace old art": () => saveProject(stick, work, { backup: false }),
      "open again": async () => {
        opened = (await elsewhere.openProject(stick)).bundle;
        work = opened;
        hasRestored = false;
      },
    };
    for (const step of steps) await takeStep[step]();
    await Promise.all([elsewhere.end(), second.end()]);
    await cp(stick, rootPath, { recursive: true });
    await removeFolder(stick);

    expect(await offered()).toBe(left);
    const { editor: next } = await openEditor();
    await next.writeRecovery(workOf("Later"), rootPath);
    await next.end();
    expect(await offered()).toBe("Later");
  },
);

it("offers restored and saved changes again if an earlier state of the project's files returns, as after git checkout", async () => {
  // Only a map is changed, so `project.halv` has the same records in both states.
  const work = createSmallProject();
  work.maps[0]!.name = "Unsaved";
  const { editor } = await openEditor();
  await editor.writeRecovery(work, rootPath);
  await editor.end();
  const [stick, earlier] = [`${rootPath}-stick`, `${rootPath}-earlier`];
  for (const folder of [stick, earlier]) await cp(rootPath, folder, { recursive: true });
  const { editor: next } = await openEditor();
  await next.saveProject(await next.restoreRecovery(rootPath), rootPath, true);
  await next.end();

  await cp(path.join(stick, ".halvane/recovery"), path.join(rootPath, ".halvane/recovery"), {
    recursive: true,
  });
  expect(await offered()).toBeUndefined();
  await rm(path.join(earlier, ".halvane"), { recursive: true });
  await cp(earlier, rootPath, { recursive: true });
  expect(await offered()).toBeDefined();
  for (const folder of [stick, earlier]) await removeFolder(folder);
});

it("doesn't mistake a damaged recovery copy for another one that was damaged in the same way and then restored", async () => {
  const recovery = path.join(rootPath, ".halvane/recovery");
  const leaveDamaged = async (developer: string) => {
    const { editor } = await openEditor();
    await editor.writeRecovery(workOf(developer), rootPath);
    await editor.end();
    await writeFiles(path.join(recovery, (await readdir(recovery))[0]!), { "project-bundle.json": "" });
  };
  await leaveDamaged("Earlier");
  const { editor } = await openEditor();
  await editor.saveProject(await editor.restoreRecovery(rootPath), rootPath, true);
  await editor.end();
  await leaveDamaged("Later");
  expect(await offered()).toBe("Later");
});

it("a recovery copy isn't mistaken for another editor's if the author copies the open folder", async () => {
  const { editor } = await openEditor();
  await editor.writeRecovery(workOf("Unsaved"), rootPath);
  const copied = `${rootPath}-copy`;
  await cp(rootPath, copied, { recursive: true });
  expect((await editor.openProject(copied)).othersAreAtWork).toBeUndefined();
  await editor.end();
  await removeFolder(copied);
});

it("offers the copies of several editors one by one, the newest first", async () => {
  const opened = [await openEditor(), await openEditor(), await openEditor()];
  for (const [position, name] of ["Oldest", "Older", "Newest"].entries()) {
    await opened[position]!.editor.writeRecovery(workOf(name), rootPath);
  }
  for (const { editor } of opened) await editor.end();
  expect(await offered()).toBe("Newest");

  for (const [others, name] of [
    [2, "Newest"],
    [1, "Older"],
    [0, "Oldest"],
  ] as const) {
    const { editor, recovery } = await openEditor();
    expect(recovery?.others).toBe(others);
    expect((await editor.restoreRecovery(rootPath)).manifest.developer).toBe(name);
    await editor.discardRecovery(rootPath);
    await editor.end();
  }
  expect(await offered()).toBeUndefined();
});

it("offers the copy of an editor in a container, where all editors have the same process id, once its lock isn't renewed", async () => {
  const recovery = path.join(rootPath, ".halvane/recovery");
  const other = crypto.randomUUID();
  const lock = `${process.pid}.${other}.${encodeURIComponent(hostname())}.editor`;
  await writeFiles(recovery, {
    [lock]: "",
    [`${other}/project-bundle.json`]: JSON.stringify(workOf("Other")),
  });
  expect(await offered()).toBeUndefined();
  const tenSecondsAgo = new Date(Date.now() - 10_000);
  await utimes(path.join(recovery, lock), tenSecondsAgo, tenSecondsAgo);
  expect(await offered()).toBe("Other");
});

it("reads no recovery copy behind a symlink, and deletes one that a killed editor has left unfinished", async () => {
  const recovery = path.join(rootPath, ".halvane/recovery");
  const [begun, linked] = [crypto.randomUUID(), crypto.randomUUID()];
  await writeFiles(recovery, { [`${begun}/project-bundle.json.tmp`]: "{", "notes/mine.txt": "" });
  await writeFiles(rootPath, { "elsewhere/project-bundle.json": JSON.stringify(workOf("Stranger")) });
  await symlink(path.join(rootPath, "elsewhere"), path.join(recovery, linked));
  expect(await offered()).toBeUndefined();
  expect((await readdir(recovery)).sort()).toEqual([linked, "notes"].sort());
});

it("writes and deletes no painted pixels behind a symlink", async () => {
  const earlier = path.join(rootPath, ".halvane/recovery", crypto.randomUUID());
  const home = await mkdtemp(path.join(tmpdir(), "halvane-home-"));
  await writeFiles(earlier, { "project-bundle.json": JSON.stringify(workOf("Stranger")) });
  await symlink(home, path.join(earlier, "painted"));
  const { editor } = await openEditor();
  const sheet = { path: "assets/hero.png", width: 1, height: 1 };
  const square = { sheet, x: 0, y: 0, width: 1, height: 1, pixels: new Uint8Array(4) };
  await expect(editor.writePaintedSquare(square, rootPath)).rejects.toThrow("leads elsewhere");
  await expect(editor.discardPaintedSheet(sheet.path, rootPath)).rejects.toThrow("leads elsewhere");
  expect(await readdir(home)).toEqual([]);
  await rm(home, { recursive: true });
});

it("keeps pixels painted after a save that could not remove the earlier ones", async () => {
  const { editor } = await openEditor();
  const sheet = { path: "assets/hero.png", width: 2, height: 1 };
  const paint = (x: number) =>
    editor.writePaintedSquare(
      { sheet, x, y: 0, width: 1, height: 1, pixels: new Uint8Array(4).fill(x + 1) },
      rootPath,
    );
  await paint(0);
  const recovery = path.join(rootPath, ".halvane/recovery");
  const places = await readdir(recovery, { recursive: true });
  const painted = places.find((place) => place.endsWith("0-0.gz"))!;
  await writeFiles(path.join(recovery, path.dirname(painted)), { saved: "" });
  await paint(1);
  await editor.end();

  const { editor: next } = await openEditor();
  const { squares } = await next.restoreRecoveredPixels(rootPath);
  expect(squares.map(({ x }) => x)).toEqual([1]);
  await next.end();
});

it("keeps changes made after a save that could not remove the earlier copy", async () => {
  const { editor } = await openEditor();
  await editor.writeRecovery(workOf("Saved"), rootPath);
  const recovery = path.join(rootPath, ".halvane/recovery");
  const copy = async () =>
    path.join(recovery, (await readdir(recovery)).find((name) => !name.endsWith(".editor"))!);
  await writeFiles(await copy(), { saved: "" });
  await editor.writeRecovery(workOf("Unsaved"), rootPath);
  await editor.end();
  expect(await offered()).toBe("Unsaved");

  // Earlier versions of the editor don't remove the mark of a save before they write newer changes.
  await writeFiles(await copy(), { saved: "" });
  await utimes(path.join(await copy(), "saved"), 0, 0);
  expect(await offered()).toBe("Unsaved");
});

it("offers the copy with an open dialog's input if the editor crashes right after an autosave", async () => {
  const { editor } = await openEditor();
  const saved = createSmallProject();
  saved.maps[0]!.name = "Saved";
  const typed = workOf("Typed");
  await editor.writeRecovery({ ...typed, maps: saved.maps }, rootPath);
  await editor.saveProject(saved, rootPath, false, false, true);
  await editor.end();
  const { editor: next } = await openEditor();
  const { manifest, maps } = await next.restoreRecovery(rootPath);
  expect([manifest.developer, maps[0]!.name]).toEqual(["Typed", "Saved"]);
  await next.end();
});

it("restores and saves another editor's unsaved changes from a folder that isn't writable", async (context) => {
  if (!process.getuid?.()) context.skip("needs a user who may not write everywhere");
  const { editor: first } = await openEditor();
  await first.writeRecovery(workOf("First"), rootPath);
  await first.end();
  const recovery = path.join(rootPath, ".halvane/recovery");
  const left = path.join(recovery, (await readdir(recovery))[0]!);
  await chmod(left, 0o555);
  const { editor } = await openEditor();
  const work = await editor.restoreRecovery(rootPath);
  expect(work.manifest.developer).toBe("First");
  await editor.writeRecovery(work, rootPath);
  await editor.saveProject(work, rootPath);
  await editor.end();
  await chmod(left, 0o755);
});
