import { createHash } from "node:crypto";
import { mkdir, mkdtemp, readFile, rm, stat, truncate, writeFile } from "node:fs/promises";
import { homedir, tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { runSync } from "@halvane/shared/model/sliced-work";
import { unpackPieces } from "@halvane/shared/packing/packed-value";
import { PNG } from "pngjs";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { decodeCells } from "../../bridge/cell-runs";
import {
  type BackupResult,
  BRIDGE_CHANNELS,
  type BridgeOperation,
  type CellsAhead,
  type ImportedFiles,
  type OpenedProject,
  PACKED_ANSWERS,
  UNKNOWN_COPY,
} from "../../bridge/operations";
import { placeCells, unpackLists } from "../../bridge/packed-cells";
import { describeChange } from "../../bridge/value-changes";
import { removeFolder } from "../fixtures/remove-folder";
import { ProjectService } from "../project/project-service";
import { EditorSettingsRepository } from "../user-data/editor-settings";
import { RecentProjectsRepository } from "../user-data/recent-projects";
import { registerIpcHandlers } from "./register-handlers";

const desktop = vi.hoisted(() => ({
  handlers: new Map<string, (event: unknown, ...args: unknown[]) => Promise<unknown>>(),
  chosenPaths: [] as string[],
  dialogPlace: undefined as string | undefined,
  userData: "",
  revealed: [] as string[],
}));
vi.mock("electron", () => ({
  ipcMain: {
    handle: (channel: string, handler: (event: unknown, ...args: unknown[]) => Promise<unknown>) =>
      desktop.handlers.set(channel, handler),
  },
  dialog: {
    async showOpenDialog(_window: unknown, { defaultPath }: { defaultPath?: string }) {
      desktop.dialogPlace = defaultPath;
      // On Windows, the dialog also changes the working directory.
      process.chdir(desktop.userData);
      return { canceled: desktop.chosenPaths.length === 0, filePaths: desktop.chosenPaths };
    },
  },
  BrowserWindow: { getAllWindows: () => [] },
  shell: { showItemInFolder: (path: string) => desktop.revealed.push(path) },
  app: { isPackaged: false, getPath: () => desktop.userData },
}));

let folder: string;
let recentsFile: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-bridge-"));
  recentsFile = path.join(folder, "recent-projects.json");
  desktop.handlers.clear();
  desktop.chosenPaths = [];
  desktop.userData = folder;
  registerIpcHandlers(
    new ProjectService(),
    new RecentProjectsRepository(recentsFile),
    new EditorSettingsRepository(path.join(folder, "editor-settings.json")),
  );
});
afterEach(() => removeFolder(folder));

async function request(operation: BridgeOperation, ...args: unknown[]): Promise<unknown> {
  const answer = await desktop.handlers.get(BRIDGE_CHANNELS[operation])!({}, ...args);
  return PACKED_ANSWERS.has(operation) ? runSync(unpackPieces(answer as Uint8Array[])) : answer;
}

const blank = { ...DEFAULT_PROJECT_OPTIONS, template: "blank" };
const createProject = () => request("createProject", folder, blank) as Promise<OpenedProject>;

it.each<[BridgeOperation, unknown[], string]>([
  ["chooseFolder", ["x".repeat(121)], "Too big"],
  ["createProject", ["", blank], "Too small"],
  ["createProject", [tmpdir(), { ...blank, template: "other" }], "template"],
  ["openProjectPath", [42], "expected string"],
  ["readAhead", ["/a", 1], "expected string"],
  ["saveProject", [{}, "/a"], "manifest"],
  ["saveProject", [{}], "expected string"],
  ["writeRecovery", [null, "/a"], "must be a record"],
  ["importAssets", ["../data"], "Invalid option"],
  ["writeAssetPng", ["assets/a.png", "ab cd"], "Expected base64."],
  ["writeAssetPng", ["assets/a.png", [137, 80]], "Invalid input"],
  ["writeAssetPng", ["assets/a.png", "A".repeat(64 * 1024 * 1024 + 1)], "Too big"],
  ["createAssetPng", ["icons", "a", "AAAA"], "Invalid option"],
  ["copyStarterArtFiles", [Array(1001).fill("a")], "Too big"],
  ["setUpdateConsent", ["unset"], "Invalid option"],
  ["removePlugin", ["x".repeat(81), "/a"], "No project is open."],
  ["installPlugin", ["/a"], "No project is open."],
  ["exportWeb", [{}], "manifest"],
])("%s rejects invalid arguments before it does anything", async (operation, args, message) => {
  await expect(request(operation, ...args)).rejects.toThrow(message);
});

it("lists recent projects, and opens one even if the list can't be written", async () => {
  const { rootPath } = await createProject();
  await request("openProjectPath", rootPath);
  const recents = (await request("getRecentProjects")) as { path: string }[];
  expect(recents.map((entry) => entry.path)).toEqual([rootPath, path.join(rootPath, "project.halv")]);

  await rm(recentsFile);
  await mkdir(path.join(recentsFile, "in-the-way"), { recursive: true });
  const warned = new Promise<void>((resolve) => {
    vi.spyOn(console, "warn").mockImplementation(() => resolve());
  });
  expect(await request("openProjectPath", rootPath)).toMatchObject({ rootPath });
  await warned;
});

it("opens a project while another program has locked the list of recent projects", async () => {
  const { rootPath } = await createProject();
  const add = vi.spyOn(RecentProjectsRepository.prototype, "add").mockReturnValue(new Promise(() => {}));
  expect(await request("openProjectPath", rootPath)).toMatchObject({ rootPath });
  expect(add).toHaveBeenCalledOnce();
  add.mockRestore();
});

it("streams the cells of a large map list by list", async () => {
  const { rootPath, bundle, copyId } = await createProject();
  const large = createMap("Moor", 340, 320, bundle.maps[0]!.tilesetId, "map-large");
  large.regions.fill(7, 1000, 9000);
  const withLargeMap = { ...bundle, maps: [...bundle.maps, large] };
  const change = runSync(describeChange(bundle, withLargeMap));
  await request("saveProject", { copyId: "second", basedOn: copyId, change }, rootPath);

  const take = () => request("takeCellsAhead", "first") as Promise<CellsAhead | null>;
  const firstCells = take();
  const opened = (await request("openProjectPath", rootPath, "first")) as OpenedProject;
  const lists = new Map<string, unknown[]>();
  for (let taken = await firstCells; taken; taken = await take()) {
    lists.set(taken.name, runSync(decodeCells(taken.cells)));
  }
  expect(lists.size).toBe(2 + large.layers.length);
  expect(placeCells(opened.bundle.maps, lists)).toEqual(withLargeMap.maps);
  // The host's copy has the whole project, although the page received the cells separately.
  await request("writeRecovery", { copyId: "next", basedOn: opened.copyId }, rootPath);
  const restored = (await request("restoreRecovery", rootPath)) as ProjectBundle;
  expect(runSync(unpackLists(restored.maps))).toEqual(withLargeMap.maps);

  const nothing = request("takeCellsAhead", "second");
  expect(await request("openProjectDialog", "second")).toBeNull();
  expect(await nothing).toBeNull();
});

it("ends waiting requests for cells when another project is opened, but not after a cancelled dialog", async () => {
  const { rootPath } = await createProject();
  const expected = request("takeCellsAhead", "expected") as Promise<unknown>;
  let isOver = false;
  expected
    .catch(() => {})
    .finally(() => {
      isOver = true;
    });
  expect(await request("openProjectDialog", "cancelled")).toBeNull();
  expect(isOver).toBe(false);
  await request("openProjectPath", rootPath, "other");
  await expect(expected).rejects.toThrow("Another project");
});

it("reads files of a project that isn't open yet, but not of other folders", async () => {
  const { rootPath } = await createProject();
  const other = path.join(folder, "pictures");
  for (const place of [rootPath, other]) {
    await mkdir(path.join(place, "assets"), { recursive: true });
    await writeFile(path.join(place, "assets/a.png"), "a");
  }
  await request("createProject", other, blank);
  expect(await request("readAssetFile", "assets/a.png", rootPath)).toMatchObject({ mimeType: "image/png" });
  await expect(request("readAssetFile", "assets/a.png", other)).rejects.toThrow("no project");
  await expect(request("readAssetFile", "../pictures/assets/a.png", rootPath)).rejects.toThrow();
});

it("reads many files at once, even if some are missing or outside the project", async () => {
  const { rootPath } = await createProject();
  await writeFile(path.join(rootPath, "a.png"), "a");
  await writeFile(path.join(folder, "b.png"), "b");
  const address = `data:image/png;base64,${Buffer.from("a").toString("base64")}`;
  const paths = ["gone.png", "a.png", "../b.png", ""];
  expect(await request("readAssetDataUrls", paths)).toEqual([null, address, null, null]);

  // Large files are returned in several replies.
  await writeFile(path.join(rootPath, "large.png"), "");
  await truncate(path.join(rootPath, "large.png"), 30 * 1024 * 1024);
  const answer = await request("readAssetDataUrls", ["gone.png", "large.png", "large.png", "a.png"]);
  expect(answer).toEqual([null, expect.stringMatching("^data:image/png")]);
});

it("imports dropped files like chosen ones, and returns the times when files were last written", async () => {
  const { rootPath } = await createProject();
  const files = ["../../Fox one.png", "fox.png"].map((name, index) => ({
    name,
    bytes: Uint8Array.of(index),
  }));
  const imported = (await request("importAssets", "sprites", rootPath, files)) as ImportedFiles;
  const paths = imported.files.map(({ relativePath }) => relativePath);
  expect(paths).toEqual(["assets/sprites/Fox-one.png", "assets/sprites/fox.png"]);
  expect(await readFile(path.join(rootPath, paths[1]!))).toEqual(Buffer.of(1));
  const { mtimeMs } = await stat(path.join(rootPath, paths[0]!));
  expect(await request("getAssetTimes", [paths[0], "gone.png", "../fox.png"])).toEqual([mtimeMs, null, null]);
});

it("sends a prefetched project again only if it has changed", async () => {
  const { rootPath } = await createProject();
  const { bundle: ahead } = (await request("readAhead", rootPath, "next")) as OpenedProject;
  const opened = (await request("openProjectPath", rootPath, "next")) as OpenedProject;
  expect(opened).toMatchObject({ rootPath });
  expect(opened.bundle).toEqual({});
  // The host's copy has the whole project, although the reply had an empty bundle.
  await request("writeRecovery", { copyId: "next", basedOn: opened.copyId }, rootPath);
  expect(await request("restoreRecovery", rootPath)).toEqual(ahead);

  await request("readAhead", rootPath, "next");
  const renamed = { ...ahead, manifest: { ...ahead.manifest, projectName: "Renamed" } };
  await request("saveProject", renamed, rootPath);
  const reopened = (await request("openProjectPath", rootPath, "next")) as OpenedProject;
  expect(reopened.bundle).toMatchObject({ manifest: { projectName: "Renamed" }, maps: ahead.maps });

  await request("readAhead", rootPath, "next");
  const other = (await request("openProjectPath", rootPath, "other")) as OpenedProject;
  expect(other.bundle).toEqual(reopened.bundle);
});

it("explains why a project can't be opened, and where its newest backup is", async () => {
  const { rootPath } = await createProject();
  const items = path.join(rootPath, "data/items.json");
  const { backupPath } = (await request("createBackup", rootPath)) as BackupResult;
  // This folder is dated in the future, so it doesn't count as the newest backup.
  await mkdir(path.join(path.dirname(backupPath), "9999-01-01T00-00-00-000Z"));
  const whereToTurn = `If you can't repair it, copy the newest backup, ${backupPath},`;
  await writeFile(items, "{");
  await expect(request("openProjectPath", rootPath)).rejects.toThrow(
    `Could not read items.json. The file is damaged on line 1. ${whereToTurn}`,
  );
  await rm(items);
  await expect(request("openProjectPath", rootPath)).rejects.toThrow(
    `Could not read items.json. ${items} can't be found. It may have been moved, renamed or deleted, or its disk may be unplugged. ${whereToTurn}`,
  );
});

it("accepts a whole project or its changes, and rejects changes to an unknown copy", async () => {
  const { rootPath, bundle, copyId } = await createProject();
  const changed = { ...bundle, manifest: { ...bundle.manifest, gameVersion: "2" } };
  const update = { copyId: "second", basedOn: copyId, change: runSync(describeChange(bundle, changed)) };
  const storedVersion = async () =>
    ((await request("restoreRecovery", rootPath)) as ProjectBundle).manifest.gameVersion;
  await request("writeRecovery", update, rootPath);
  expect(await storedVersion()).toBe("2");
  await expect(request("writeRecovery", update, rootPath)).rejects.toThrow(UNKNOWN_COPY);
  await expect(
    request("saveProject", { copyId: "third", basedOn: "second", change: {} }, rootPath),
  ).rejects.toThrow();
  await request("writeRecovery", { copyId: "fourth", basedOn: "second" }, rootPath);
  await request("writeRecovery", { copyId: "fifth", bundle }, rootPath);
  expect(await storedVersion()).toBe(bundle.manifest.gameVersion);
});

it("builds only an open project, with valid options", async () => {
  const bundle = createSmallProject();
  const options = { outputDirectory: path.join(folder, "out"), developmentBuild: true };
  const allOptions = { ...options, includeDebugTools: false, includeSourceMaps: false };
  await expect(request("exportWeb", bundle, options)).rejects.toThrow("includeDebugTools");
  await expect(request("exportWeb", bundle, allOptions, folder)).rejects.toThrow("No project is open.");
  await expect(request("exportDesktop", bundle, { ...allOptions, platform: "amiga" })).rejects.toThrow(
    "platform",
  );
  expect(await request("getBuildProgress")).toBeNull();
});

it("shows a file in its folder, and ignores paths inside a file", async () => {
  const program = path.join(folder, "run.sh");
  await writeFile(program, "");
  for (const shown of [
    program,
    path.join(program, "a.png"),
    `${program}/.`,
    path.join(folder, "gone/a.png"),
  ]) {
    await request("revealPath", shown);
  }
  expect(desktop.revealed).toEqual([program]);
});

it("imports the files chosen in the dialog, but not into a project that was opened since", async () => {
  expect(await request("importAssets", "music", folder)).toEqual({ files: [], leftOut: [] });
  expect(await request("openProjectDialog")).toBeNull();
  expect(await request("chooseSpriteSheet")).toBeNull();
  desktop.chosenPaths = [path.join(folder, "tune.wav")];
  await writeFile(desktop.chosenPaths[0]!, "tune");
  await expect(request("importAssets", "music", folder)).rejects.toThrow("No project is open.");
  const { rootPath } = await createProject();
  await expect(request("importAssets", "music", folder)).rejects.toThrow("Another project");
  expect(await request("importAssets", "music", rootPath)).toMatchObject({
    files: [{ relativePath: "assets/music/tune.wav" }],
  });
});

it("opens file dialogs where the last file or folder was chosen, without locking that folder", async () => {
  const { rootPath } = await createProject();
  desktop.chosenPaths = [rootPath];
  await request("chooseFolder", "Choose a folder");
  expect(desktop.dialogPlace).toBe(homedir());
  desktop.chosenPaths = [];
  for (const _ of ["now", "after a dialog that was cancelled"]) {
    await request("openProjectDialog");
    expect(desktop.dialogPlace).toBe(folder);
    expect(process.cwd()).not.toBe(folder);
  }
  await writeFile(path.join(folder, "last-place"), path.join(folder, "deleted since"));
  await request("openProjectDialog");
  expect(desktop.dialogPlace).toBe(homedir());
});

it("deletes recovered pixels once the painted sheet is saved, but not when another picture replaces it", async () => {
  const { rootPath } = await createProject();
  const file = "assets/sprites/hero.png";
  const png = new Uint8Array(PNG.sync.write(new PNG({ width: 1, height: 1 })));
  await writeFile(path.join(rootPath, file), png);
  const sheet = { path: file, width: 1, height: 1 };
  await request(
    "writePaintedSquare",
    { sheet, x: 0, y: 0, width: 1, height: 1, pixels: new Uint8Array(4) },
    rootPath,
  );
  await request("writeAssetPng", file, png, rootPath);
  expect(await request("openProjectPath", rootPath)).toMatchObject({ recoveryAvailable: true });
  const digest = createHash("sha256").update(png).digest("hex");
  await expect(request("writeAssetPng", file, png, folder, digest)).rejects.toThrow("Another project");
  await request("writeAssetPng", file, png, rootPath, digest);
  expect(await request("openProjectPath", rootPath)).toMatchObject({ recoveryAvailable: false });
});
