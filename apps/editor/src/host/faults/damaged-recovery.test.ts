import { mkdir, mkdtemp, readdir, readFile, rm, truncate, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import type { PaintedSquare } from "../../bridge/operations";
import { listRelativeFiles } from "../files/relative-files";
import { recoveryCopyFiles } from "../fixtures/recovery-copy-files";
import { removeFolder } from "../fixtures/remove-folder";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";

const SIDE = 110;
const SAVED = 1;
const CHANGED = 2;
const EMPTY = -1;

let rootPath: string;
let service: ProjectService;
beforeEach(async () => {
  rootPath = await mkdtemp(path.join(tmpdir(), "halvane-damaged-"));
  await saveProject(rootPath, projectWith([meadow("Meadow", SAVED)]), { backup: false });
  service = new ProjectService();
  await service.openProject(rootPath);
  vi.spyOn(console, "warn").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  return removeFolder(rootPath);
});

/** A map so large that the recovery copy stores its cells in separate files. */
function meadow(name: string, tile: number): GameMap {
  const map = createMap(name, SIDE, SIDE, undefined, `map-${name}`);
  for (const layer of map.layers) layer.data.fill(tile);
  return map;
}

function projectWith(maps: GameMap[]): ProjectBundle {
  const bundle = createSmallProject();
  return { ...bundle, maps: [...maps, ...bundle.maps] };
}

async function restoreAfterCrash() {
  await service.end();
  const reopened = new ProjectService();
  const { recovery } = await reopened.openProject(rootPath);
  const bundle = await reopened.restoreRecovery(rootPath);
  const { losses } = await reopened.restoreRecoveredPixels(rootPath);
  return { recovery, bundle, losses };
}

/** Returns the one tile that fills each layer. */
const tilesOf = ({ layers }: GameMap) =>
  layers.map(({ data }) => {
    expect(data).toHaveLength(SIDE * SIDE);
    expect(new Set(data).size).toBe(1);
    return data[0];
  });

describe("if a part of the recovery copy", () => {
  const cut = (file: string) => truncate(file, 5000);
  const change = async (file: string) => {
    const bytes = await readFile(file);
    bytes[1000]! ^= 1;
    await writeFile(file, bytes);
  };
  it.each([
    ["is missing", (file: string) => rm(file)],
    ["is truncated", cut],
    ["has one wrong bit", change],
  ])("%s, restores its cells from the saved project, and all else from the copy", async (_, damage) => {
    const work = projectWith([meadow("Meadow", CHANGED), meadow("New", CHANGED)]);
    await service.writeRecovery(work, rootPath);
    const [copy] = await recoveryCopyFiles(rootPath);
    const { maps } = JSON.parse(await readFile(copy!, "utf8"));
    for (const map of maps.slice(0, 2)) await damage(path.join(path.dirname(copy!), map.layers[0].data[0]));

    const { bundle, losses } = await restoreAfterCrash();
    expect(bundle.maps.slice(0, 2).map(tilesOf)).toEqual([
      [SAVED, CHANGED],
      [EMPTY, CHANGED],
    ]);
    expect(bundle.maps.slice(2)).toEqual(work.maps.slice(2));
    expect(losses).toEqual([
      'maps / "Meadow" / layers / "Ground": as it was last saved.',
      'maps / "New" / layers / "Ground": empty.',
    ]);
  });
});

it("restores a completely lost map from the saved project", async () => {
  /** A record so long that the recovery copy stores it in a separate file. */
  const talkative = (name: string) => {
    const map = createMap(name, 4, 4, undefined, `map-${name}`);
    map.tags = ["word ".repeat(30_000)];
    return map;
  };
  const work = projectWith([meadow("Meadow", SAVED), talkative("Inn"), talkative("Mill")]);
  await service.saveProject(work, rootPath);
  const changed = { ...work, maps: [...work.maps, talkative("New")] };
  await service.writeRecovery(changed, rootPath);
  const [copy] = await recoveryCopyFiles(rootPath);
  const { maps } = JSON.parse(await readFile(copy!, "utf8"));
  for (const map of [maps[2], maps.at(-1)]) await rm(path.join(path.dirname(copy!), map[0]));

  const { bundle, losses } = await restoreAfterCrash();
  expect(bundle.maps.map(({ name }) => name)).toEqual(work.maps.map(({ name }) => name));
  expect(bundle.maps[2]).toEqual(work.maps[2]);
  expect(losses).toEqual(['maps / "Mill": as it was last saved.', `maps / number ${maps.length}: gone.`]);
});

it.each([
  ["missing", (file: string) => rm(file)],
  ["truncated", (file: string) => truncate(file, 500)],
  ["emptied", (file: string) => writeFile(file, "")],
])("restores everything if the recovery copy's main file is %s", async (_, damage) => {
  await service.writeRecovery(projectWith([meadow("Meadow", CHANGED)]), rootPath);
  const [copy] = await recoveryCopyFiles(rootPath);
  await damage(copy!);
  const { bundle, losses } = await restoreAfterCrash();
  expect(tilesOf(bundle.maps[0]!)).toEqual([CHANGED, CHANGED]);
  expect(losses).toEqual([]);
});

describe("a recovery copy", () => {
  const [first] = createSmallProject().maps;
  it.each<[string, unknown[], string[], string[]]>([
    ["with null instead of a map", [null, first], [first!.name], ["maps / number 1: gone."]],
    ["without any map", [null], ["Meadow"], ["maps / number 1: gone.", "maps: as it was last saved."]],
    [
      "with a map that lost its layers",
      [{ ...first, name: "Renamed", layers: undefined }],
      ["Renamed"],
      ['maps / "Renamed" / layers: as it was last saved.'],
    ],
    [
      "with a new map that lost its layers",
      [first, { ...first, id: "new", layers: [] }],
      [first!.name],
      [`maps / "${first!.name}" / layers: gone.`],
    ],
  ])("%s is repaired, and the lost parts are named", async (_, maps, names, expected) => {
    await service.writeRecovery({ ...projectWith([]), maps }, rootPath);
    const { bundle, losses } = await restoreAfterCrash();
    expect(bundle.maps.slice(0, names.length).map(({ name }) => name)).toEqual(names);
    expect(bundle.maps.every(({ layers }) => layers.length > 0)).toBe(true);
    expect(losses).toEqual(expected);
  });
});

it("keeps the cells of a map whose width isn't a number", async () => {
  const painted = { ...meadow("Meadow", CHANGED), width: Number.NaN };
  await service.writeRecovery(projectWith([painted]), rootPath);
  const { bundle, losses } = await restoreAfterCrash();
  expect(tilesOf(bundle.maps[0]!)).toEqual([CHANGED, CHANGED]);
  expect(losses).toEqual([]);
});

describe("an older undamaged copy", () => {
  const damages: [string, (text: string) => string][] = [
    ["is damaged", (text) => text.slice(0, 100)],
    ["belongs to another project", (text) => text.replace(createSmallProject().manifest.id, "stranger")],
  ];
  it.each(damages)("is offered if the newer one %s, and the newer one is kept", async (_, damage) => {
    await service.writeRecovery(projectWith([meadow("Older", CHANGED)]), rootPath);
    const [older] = await recoveryCopyFiles(rootPath);
    const second = new ProjectService();
    await second.openProject(rootPath);
    await second.writeRecovery(projectWith([]), rootPath);
    await second.end();
    const newer = (await recoveryCopyFiles(rootPath)).find((file) => file !== older)!;
    for (const name of await readdir(path.dirname(newer))) {
      const file = path.join(path.dirname(newer), name);
      await writeFile(file, damage(await readFile(file, "utf8")));
    }

    const { recovery, bundle } = await restoreAfterCrash();
    expect(recovery).toMatchObject({ others: 1, damagedAt: expect.any(String) });
    expect(bundle.maps[0]!.name).toBe("Older");
    await service.end();
    const last = new ProjectService();
    await last.openProject(rootPath);
    await expect(last.restoreRecovery(rootPath)).rejects.toThrow(/another project|Could not read/);
    expect(await recoveryCopyFiles(rootPath)).toHaveLength(2);
  });
});

describe("painted pixels", () => {
  const square = (x: number, color: number): PaintedSquare => ({
    sheet: { path: "assets/sprites/hero.png", width: 800, height: 20 },
    x,
    y: 0,
    width: 100,
    height: 20,
    pixels: new Uint8Array(100 * 20 * 4).fill(color),
    before: new Uint8Array(100 * 20 * 4),
  });
  const reopen = async () => {
    await service.end();
    service = new ProjectService();
    return (await service.openProject(rootPath)).recovery;
  };

  it("stay in the recovery copy after a save of the project and a restart, until they are discarded", async () => {
    await service.writePaintedSquare(square(0, 10), rootPath);
    await service.writePaintedSquare(square(512, 20), rootPath);
    await service.writePaintedSquare(square(0, 30), rootPath);
    await service.writeRecovery(projectWith([]), rootPath);
    await service.saveProject(projectWith([]), rootPath);
    expect(await reopen()).toMatchObject({ holdsProject: false, savedSince: false });
    const { squares, losses } = await service.restoreRecoveredPixels(rootPath);
    expect(squares.sort((one, other) => one.x - other.x)).toEqual([square(0, 30), square(512, 20)]);
    expect(losses).toEqual([]);
    await service.discardPaintedSheet("assets/sprites/hero.png", rootPath);
    expect(await reopen()).toBeUndefined();
    expect(await listRelativeFiles(path.join(rootPath, ".halvane/recovery"))).toEqual([]);
  });

  it("are restored without the damaged ones", async () => {
    await service.writePaintedSquare(square(0, 10), rootPath);
    await service.writePaintedSquare(square(512, 20), rootPath);
    const recovery = path.join(rootPath, ".halvane/recovery");
    const files = await listRelativeFiles(recovery);
    await truncate(path.join(recovery, files.find((file) => file.endsWith("512-0.gz"))!), 30);
    await reopen();
    const { squares, losses } = await service.restoreRecoveredPixels(rootPath);
    expect(squares).toEqual([square(0, 10)]);
    expect(losses).toEqual(["Some painted pixels: damaged."]);
  });

  it("from an earlier version of the editor aren't restored into a sheet that has changed since", async () => {
    const sheet = path.join(rootPath, square(0, 0).sheet.path);
    await mkdir(path.dirname(sheet), { recursive: true });
    await writeFile(sheet, "");
    const { before: _none, ...old } = square(0, 10);
    await service.writePaintedSquare(old, rootPath);
    await reopen();
    expect(await service.restoreRecoveredPixels(rootPath)).toMatchObject({ squares: [old], losses: [] });

    // The sheet changes, and is then painted on again.
    const later = Date.now() / 1000 + 60;
    await utimes(sheet, later, later);
    const { before: _neither, ...next } = square(512, 20);
    await service.writePaintedSquare(next, rootPath);
    const recovery = path.join(rootPath, ".halvane/recovery");
    const files = await listRelativeFiles(recovery);
    const newest = path.join(recovery, files.find((file) => file.endsWith("512-0.gz"))!);
    await utimes(newest, later + 60, later + 60);
    const { squares, losses } = await service.restoreRecoveredPixels(rootPath);
    expect([squares, losses]).toEqual([[], [expect.stringContaining("the sheet has changed since")]]);
    expect(await listRelativeFiles(recovery)).toEqual(files);
  });

  it("are sent in small replies that don't freeze the window", async () => {
    const side = 1024;
    const large = (x: number): PaintedSquare => ({
      sheet: { path: "assets/sprites/hero.png", width: 3 * side, height: side },
      ...{ x, y: 0, width: side, height: side },
      ...{ pixels: new Uint8Array(side * side * 4), before: new Uint8Array(side * side * 4) },
    });
    for (const x of [0, side, 2 * side]) await service.writePaintedSquare(large(x), rootPath);
    const first = await service.restoreRecoveredPixels(rootPath);
    const second = await service.restoreRecoveredPixels(rootPath, first.next);
    expect([first.squares.length, second.squares.length]).toEqual([2, 1]);
    expect([second.next, second.count]).toEqual([3, 3]);
  });
});
