import { mkdir, mkdtemp, readdir, rename, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { importAssets } from "../assets/import-assets";
import { describeDesktopRuntime, listShellEntries } from "../exports/desktop-runtime-folder";
import { PluginService } from "../plugins/plugin-service";
import { MAX_BACKUPS } from "../project/backups";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";

// As Node for Windows answers in a folder that OneDrive keeps in step.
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
  return { ...files, readdir: lists };
});

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-cloud-"));
});
afterEach(() => rm(folder, { recursive: true }));

it("offers unsaved work, keeps five backups and finds a renamed index", async () => {
  const rootPath = path.join(folder, "project");
  const bundle = createSmallProject();
  await saveProject(rootPath, bundle, { backup: false });
  const killed = new ProjectService();
  await killed.openProject(rootPath);
  for (let saves = 0; saves < MAX_BACKUPS + 3; saves += 1) await killed.saveProject(bundle);
  expect(await readdir(path.join(rootPath, ".halvane/backups"))).toHaveLength(1 + MAX_BACKUPS);
  const sheet = { path: "assets/hero.png", width: 1, height: 1 };
  const square = { sheet, x: 0, y: 0, width: 1, height: 1, pixels: new Uint8Array(4) };
  await killed.writeRecovery(bundle);
  await killed.writePaintedSquare({ ...square, before: square.pixels });
  await killed.end();

  await rename(path.join(rootPath, "project.halv"), path.join(rootPath, "My Game.halv"));
  const next = new ProjectService();
  expect((await next.openProject(rootPath)).recovery).toMatchObject({ holdsProject: true });
  expect((await next.restoreRecoveryRest()).squares).toEqual([expect.objectContaining(square)]);
});

it("finds plugins, pictures that are there already, and the files of games", async () => {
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
