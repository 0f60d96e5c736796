import { mkdir, mkdtemp, readdir, readFile, rename, rmdir, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { importAssets } from "../assets/import-assets";
import { BuildWork } from "../exports/build-work";
import { describeDesktopRuntime, listShellEntries } from "../exports/desktop-runtime-folder";
import { fillOutputDirectory } from "../exports/output-folder";
import { haveSameContent } from "../files/hash-file";
import { removeFolder } from "../fixtures/remove-folder";
import { PluginService } from "../plugins/plugin-service";
import { MAX_BACKUPS } from "../project/backups";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";
import { numberedProject } from "./saving-process";

// Simulates Node on Windows in a folder that OneDrive syncs.
vi.mock("node:fs/promises", async (importOriginal) => {
  const files = await importOriginal<typeof import("node:fs/promises")>();
  const lists = async (...[folder, options]: Parameters<typeof files.readdir>) => {
    const entries: unknown[] = await files.readdir(folder, options);
    for (const entry of entries) {
      if (typeof entry !== "object") continue;
      Object.assign(entry!, { isFile: () => false, isDirectory: () => false, isSymbolicLink: () => true });
    }
    return entries;
  };
  const copyFile = async (...[source, ...others]: Parameters<typeof files.copyFile>) => {
    if (path.basename(await files.realpath(source)) === IN_THE_CLOUD) throw refusal("UNKNOWN");
    return files.copyFile(source, ...others);
  };
  const readFile = async (...[file, ...others]: Parameters<typeof files.readFile>) => {
    const place = await files.realpath(String(file)).catch(() => String(file));
    if (path.basename(place) === outOfReach.file) throw refusal(outOfReach.code);
    return files.readFile(file, ...others);
  };
  return { ...files, readdir: lists, copyFile, readFile, rmdir: vi.fn(files.rmdir) };
});

vi.mock("../files/hash-file", { spy: true });

/** A file that OneDrive hasn't downloaded to this computer, which is offline. */
const IN_THE_CLOUD = "far-away.png";
/** A file that can't be read at the moment. */
const outOfReach = { file: "", code: "" };
const refusal = (code: string) => Object.assign(new Error(code), { code });

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-cloud-"));
});
afterEach(() => removeFolder(folder));

it("offers recovery copies, keeps backups and finds a renamed project.halv in a folder that OneDrive syncs", async () => {
  const rootPath = path.join(folder, "project");
  const bundle = createSmallProject();
  await saveProject(rootPath, bundle, { backup: false });
  const killed = new ProjectService();
  await killed.openProject(rootPath);
  for (let saves = 0; saves < MAX_BACKUPS + 3; saves += 1) await killed.saveProject(bundle, rootPath);
  expect(await readdir(path.join(rootPath, ".halvane/backups"))).toHaveLength(1 + MAX_BACKUPS + 1);
  const sheet = { path: "assets/hero.png", width: 1, height: 1 };
  const square = { sheet, x: 0, y: 0, width: 1, height: 1, pixels: new Uint8Array(4) };
  await killed.writeRecovery(bundle, rootPath);
  await killed.writePaintedSquare({ ...square, before: square.pixels }, rootPath);
  await killed.end();

  await rename(path.join(rootPath, "project.halv"), path.join(rootPath, "My Game.halv"));
  const next = new ProjectService();
  expect((await next.openProject(rootPath)).recovery).toMatchObject({ holdsProject: true });
  expect((await next.restoreRecoveredPixels(rootPath)).squares).toEqual([expect.objectContaining(square)]);
});

it("saves offline if pictures are only in the cloud", async () => {
  const bundle = createSmallProject();
  await saveProject(folder, bundle, { backup: false });
  await mkdir(path.join(folder, "assets"), { recursive: true });
  for (const name of [IN_THE_CLOUD, "hero.png"]) await writeFile(path.join(folder, "assets", name), "x");
  await saveProject(folder, bundle, { backup: true });
  const [backup = ""] = await readdir(path.join(folder, ".halvane/backups"));
  expect(await readdir(path.join(folder, ".halvane/backups", backup, "assets"))).toEqual(["hero.png"]);
});

it("makes a backup offline if earlier backups are only in the cloud", async () => {
  vi.mocked(haveSameContent).mockRejectedValue(refusal("UNKNOWN"));
  for (const number of [2, 4, 6]) await saveProject(folder, numberedProject(number), { backup: number > 2 });
  vi.mocked(haveSameContent).mockReset();
  const backups = await readdir(path.join(folder, ".halvane/backups"));
  const opened = await new ProjectService().openProject(
    path.join(folder, ".halvane/backups", backups.sort()[1]!),
  );
  expect(opened.bundle.database.items).toEqual(numberedProject(4).database.items);
});

it.each(["UNKNOWN", "EBUSY"])(
  "never overwrites another computer's file that isn't downloaded yet (%s)",
  async (code) => {
    const rootPath = path.join(folder, "project");
    const bundle = createSmallProject();
    await saveProject(rootPath, bundle, { backup: false });
    const editor = new ProjectService();
    const { bundle: opened } = await editor.openProject(rootPath);
    const renamed = (kind: "items" | "actors", name: string) => {
      const [first, ...rest] = opened.database[kind];
      return { ...opened, database: { ...opened.database, [kind]: [{ ...first!, name }, ...rest] } };
    };
    const sent = path.join(rootPath, "data/items.json");
    await writeFile(sent, (await readFile(sent, "utf8")).replace(/"name": "[^"]+"/, '"name": "Sent"'));

    Object.assign(outOfReach, { file: "items.json", code });
    await editor.saveProject(renamed("actors", "Mine"), rootPath);
    await expect(editor.saveProject(renamed("items", "Mine"), rootPath)).rejects.toThrow("items.json");
    outOfReach.file = "";
    expect(await readFile(sent, "utf8")).toContain("Sent");
    expect((await editor.saveProject(renamed("actors", "Mine"), rootPath)).news).toContain("items.json");
  },
);

function asOnWindows<Result>(work: () => Promise<Result>): Promise<Result> {
  const { platform } = process;
  Object.defineProperty(process, "platform", { value: "win32" });
  return work().finally(() => Object.defineProperty(process, "platform", { value: platform }));
}

it("saves while another program locks project.halv for a moment", async () => {
  const bundle = createSmallProject();
  await saveProject(folder, bundle, { backup: false });
  Object.assign(outOfReach, { file: "project.halv", code: "EBUSY" });
  setTimeout(() => Object.assign(outOfReach, { file: "" }), 100);
  await asOnWindows(() => saveProject(folder, bundle, { backup: false }));
});

it("builds a game while another program has its folder open", async () => {
  vi.mocked(rmdir).mockRejectedValueOnce(refusal("EBUSY"));
  await asOnWindows(() =>
    fillOutputDirectory(folder, "index.html", new BuildWork(), (unfinished) =>
      writeFile(path.join(unfinished, "index.html"), ""),
    ),
  );
  expect(await readdir(folder)).toEqual(["index.html"]);
});

it("finds plugins, pictures and runtime files in a folder that OneDrive syncs", async () => {
  const write = async (file: string, text = "x") => {
    await mkdir(path.dirname(path.join(folder, file)), { recursive: true });
    await writeFile(path.join(folder, file), text);
    return path.join(folder, file);
  };
  await write("plugins/studio.night/plugin.json", "{}");
  expect((await new PluginService().list(folder)).map((plugin) => plugin.folder)).toEqual(["studio.night"]);

  await write("assets/sprites/hero.png");
  const { files } = await importAssets(folder, [await write("again.png")], "sprites");
  expect(files[0]!.relativePath).toBe("assets/sprites/hero.png");

  for (const name of ["game.exe", "resources.pak", "icudtl.dat", "locales/de.pak"])
    await write(`runtime/${name}`);
  const root = path.join(folder, "runtime");
  expect(await describeDesktopRuntime(root)).toMatchObject({ platform: "windows", launcher: "game.exe" });
  expect(await listShellEntries(root)).toContainEqual({ path: "locales/de.pak", kind: "file" });
});
