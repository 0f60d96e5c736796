import { mkdir, mkdtemp, readdir, readFile, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProjectFiles } from "@halvane/shared/fixtures/small-project-files";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { KeptFiles } from "../../../resources/game-shell/kept-files.mjs";
import type { OpenedProject } from "../../bridge/operations";
import { createAssetPng, writeAssetPng } from "../assets/asset-pngs";
import { importAssets } from "../assets/import-assets";
import { isTemporaryName } from "../files/atomic-write";
import { setSigningKeyFile } from "../files/journal-signature";
import { listRelativeFiles } from "../files/relative-files";
import { newFile } from "../files/replace-files-together";
import { removeFolder } from "../fixtures/remove-folder";
import { removeLocks } from "../fixtures/remove-locks";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";
import { copyGenrePackIntoProject } from "../shipped/genre-pack-files";
import { SHIPPED_CONTENT, type ShippedContent } from "../shipped/shipped-files";
import { copyStarterArtIntoProject } from "../shipped/starter-art";
import type { PowerCut } from "./power-cut";
import { numberedProject } from "./saving-process";

const disk = vi.hoisted(() => ({ powerCut: undefined as unknown as PowerCut }));
vi.mock("node:fs/promises", async (importOriginal) => {
  const { PowerCut } = await import("./power-cut");
  disk.powerCut = new PowerCut(await importOriginal());
  return disk.powerCut.watched();
});

const hero = Buffer.from(createSmallProjectFiles()["assets/sprites/hero.png"]!);

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-power-"));
});
afterEach(() => removeFolder(folder));

/** Opens a project in the state after a power cut. */
async function openAfterRestart(root: string, service = new ProjectService()): Promise<OpenedProject> {
  await removeLocks(path.join(root, ".halvane/saves"));
  return service.openProject(root);
}

async function contentsOf(root: string): Promise<Record<string, string>> {
  const isLasting = (file: string) =>
    !isTemporaryName(file) && !/\.halvane.(saves|open)|\.editor(\.tmp)?$/.test(file);
  const files = (await listRelativeFiles(root)).filter(isLasting).sort();
  const contents = files.map(async (file) => [file, await readFile(path.join(root, file), "latin1")]);
  return Object.fromEntries(await Promise.all(contents));
}

it("a power cut loses no changes that the editor has reported as done", async () => {
  const content: ShippedContent = {
    ...SHIPPED_CONTENT,
    starterAssets: [{ id: "asset-elf", path: "assets/sprites/elf.png" }],
    packFiles: () => ["assets/sprites/moon.png"],
    createSample: () => numberedProject(0),
  };
  const templates = path.join(folder, "templates");
  for (const file of [
    "sample-action-rpg/assets/sprites/hero.png",
    "sample-action-rpg/assets/sprites/elf.png",
    "genre-packs/moon/assets/sprites/moon.png",
    "tune.wav",
  ]) {
    await mkdir(path.dirname(path.join(templates, file)), { recursive: true });
    await writeFile(path.join(templates, file), file);
  }

  const projects = path.join(folder, "projects");
  await mkdir(projects);
  const service = new ProjectService(templates, content);
  const { rootPath, bundle } = await service.createSampleProject(projects);
  const inProject = (work: (root: string) => Promise<unknown>) => () => service.change(rootPath, work);
  const works: Record<string, () => Promise<unknown>> = {
    "create a project": async () => {},
    "import a sound": inProject((root) => importAssets(root, [path.join(templates, "tune.wav")], "music")),
    "add a picture": inProject((root) => createAssetPng(root, "portraits", "a", hero.toString("base64"))),
    "paint a picture": inProject((root) =>
      writeAssetPng(root, "assets/portraits/a.png", hero.toString("base64")),
    ),
    "add starter art": inProject((root) => copyStarterArtIntoProject(root, ["asset-elf"], service.shipped)),
    "add a pack": inProject((root) => copyGenrePackIntoProject(root, "moon", service.shipped)),
    "write a recovery copy": () => service.writeRecovery(bundle, rootPath),
    "save with a backup": () => service.saveProject(bundle, rootPath),
    "write the next recovery copy": () => service.writeRecovery(bundle, rootPath),
    "back up": () => service.createBackup(rootPath),
  };
  for (const [name, work] of Object.entries(works)) {
    await work();
    const left = path.join(folder, name);
    await disk.powerCut.restore(projects, left);
    await openAfterRestart(path.join(left, path.basename(rootPath)));
    // Deleted files may reappear, such as an old backup.
    expect(await contentsOf(left), name).toMatchObject(await contentsOf(projects));
  }
  expect(Object.keys(await contentsOf(rootPath))).toContain("assets/music/tune.wav");
});

it.each(["this computer", "another computer, from a USB stick"])(
  "a power cut during a save leaves the old or the new state, when opened on %s",
  async (computer) => {
    const rootPath = path.join(folder, "project");
    await saveProject(rootPath, numberedProject(2), { backup: false });
    const service = new ProjectService();
    await service.openProject(rootPath);
    await service.writeRecovery(numberedProject(3), rootPath);
    const moments = await disk.powerCut.momentsOf(() => service.saveProject(numberedProject(3), rootPath));
    expect(moments.length).toBeGreaterThan(10);
    if (computer !== "this computer") await setSigningKeyFile(path.join(folder, "another-key"));

    const found = new Set<string>();
    for (const [number, moment] of moments.entries()) {
      const left = path.join(folder, `left-${number}`);
      await disk.powerCut.restore(rootPath, left, moment);
      await removeLocks(path.join(left, ".halvane/recovery"));
      const { bundle, recoveryAvailable } = await openAfterRestart(left);
      const { manifest: _opened, ...records } = bundle;
      const { manifest: _expected, ...expected } = numberedProject(Number(bundle.manifest.gameVersion));
      expect(records).toEqual(expected);
      found.add(`${bundle.manifest.gameVersion}, ${recoveryAvailable ? "offers unsaved work" : "all saved"}`);
      for (const backup of await readdir(path.join(left, ".halvane/backups")).catch(() => [])) {
        if (!isTemporaryName(backup)) await openAfterRestart(path.join(left, ".halvane/backups", backup));
      }
    }
    expect([...found]).toEqual(["2, offers unsaved work", "3, all saved"]);
  },
);

it.each([
  ["has all painted pixels", false, "new sheet, 0 painted"],
  ["lacks some of them", true, "new sheet, 1 painted"],
])(
  "a power cut loses no painted pixels during the save of a sheet that %s",
  async (_sheet, keepsPainted, leftBySave) => {
    const rootPath = path.join(folder, "project");
    const sheet = { path: "assets/sprites/hero.png", width: 1, height: 1 };
    const alongside = [newFile(sheet.path, "old")];
    await saveProject(rootPath, numberedProject(2), { backup: false, alongside });
    const service = new ProjectService();
    await service.openProject(rootPath);
    const pixel = new Uint8Array(4);
    const square = { sheet, x: 0, y: 0, width: 1, height: 1, pixels: pixel, before: pixel };
    await service.writePaintedSquare(square, rootPath);
    const moments = await disk.powerCut.momentsOf(() =>
      service.savePaintedSheet(
        sheet.path,
        rootPath,
        (root, mark) => writeAssetPng(root, sheet.path, hero, undefined, mark),
        keepsPainted,
      ),
    );

    const found = new Set<string>();
    for (const [number, moment] of moments.entries()) {
      const left = path.join(folder, `left-${number}`);
      await disk.powerCut.restore(rootPath, left, moment);
      await removeLocks(path.join(left, ".halvane/recovery"));
      const next = new ProjectService();
      await openAfterRestart(left, next);
      const { squares } = await next.restoreRecoveredPixels(left);
      await next.end();
      const file = (await readFile(path.join(left, sheet.path))).equals(hero) ? "new" : "old";
      found.add(`${file} sheet, ${squares.length} painted`);
    }
    expect([...found].sort()).toEqual([leftBySave, "old sheet, 1 painted"]);
  },
);

it("a power cut keeps a desktop game's last save, or the one before it", async () => {
  const saves = path.join(folder, "saves");
  const files = new KeptFiles(saves);
  await files.change([["save", "old"]]);
  const moments = await disk.powerCut.momentsOf(() =>
    files.change([
      ["save.aside", "old"],
      ["save", "new"],
    ]),
  );
  const left = async (name: string, ...moment: Parameters<typeof disk.powerCut.restore>[2][]) => {
    await disk.powerCut.restore(folder, path.join(folder, name), ...moment);
    return new KeptFiles(path.join(folder, name, "saves")).read();
  };
  for (const [number, moment] of moments.entries()) {
    expect(["old", "new"]).toContain((await left(`left-${number}`, moment)).save);
  }
  expect(await left("left")).toEqual({ save: "new", "save.aside": "old" });
});
