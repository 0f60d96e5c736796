import { mkdtemp, readdir, rm, stat } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { writeNewFile } from "../files/atomic-write";
import { readJson } from "../files/read-json";
import { fillInParts, RecoveryText } from "./recovery-text";

let folder: string;
let written: WeakMap<object, string>;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-recovery-"));
  written = new WeakMap();
});
afterEach(() => rm(folder, { recursive: true }));

const cells = (first: number) => Int16Array.from({ length: 20_000 }, (_, index) => (first + index) % 900);
const walls = Uint8Array.from({ length: 20_000 }, (_, index) => index % 2);
const wide = Int32Array.from({ length: 20_000 }, (_, index) => index * 100_000);

/** Writes the next copy, as an editor does, and returns its content. */
async function writeAndRead(value: object): Promise<unknown> {
  const text = new RecoveryText(folder, await readdir(folder), written);
  const filePath = path.join(folder, "copy.json");
  await rm(filePath, { force: true });
  await writeNewFile(filePath, text.pieces(value));
  await text.writeParts();
  await text.removeOtherParts();
  const read = await readJson(filePath);
  await fillInParts(read, folder);
  return read;
}

it("restores all cells after any edits, and writes only new ones", async () => {
  const [ground, roofs] = [cells(0), cells(5)];
  const projects = [
    { maps: [{ name: "Wald", collision: walls, layers: [{ data: ground }, { data: roofs }] }] },
    { maps: [{ name: "Ein Wald", collision: walls, layers: [{ data: cells(7) }, { data: roofs }] }] },
    { maps: [{ name: "ä", layers: [{ data: roofs }, { data: wide }, { data: roofs }] }], walls },
    { maps: [{ name: "Wald", collision: walls, layers: [{ data: ground }] }] },
  ];
  let before: string[] = [];
  for (const [number, project] of projects.entries()) {
    expect(await writeAndRead(project)).toEqual(project);
    const files = (await readdir(folder)).filter((name) => name !== "copy.json");
    expect(files).toHaveLength([3, 3, 3, 2][number]!);
    expect(files.filter((name) => !before.includes(name))).toHaveLength([3, 1, 1, 1][number]!);
    before = files;
  }
});

it("writes long lists of records only once", async () => {
  const tilesets = Array.from({ length: 5000 }, (_, id) => ({ id, name: `Tile "${id}"`, tags: ["ä"] }));
  for (const name of ["first", "second"]) {
    const project = { name, tilesets, database: { items: tilesets } };
    expect(await writeAndRead(project)).toEqual(project);
  }
  expect(await readdir(folder)).toHaveLength(2);
  expect((await stat(path.join(folder, "copy.json"))).size).toBeLessThan(1000);
});

it("writes a record into a separate file only once it stays unchanged", async () => {
  const maps = ["Wald", "Moor"].map((name) => ({
    name,
    events: Array.from({ length: 500 }, (_, id) => ({ id })),
  }));
  const filesAfter = async (project: { maps: object[] }) => {
    expect(await writeAndRead(project)).toEqual(project);
    return (await readdir(folder)).length - 1;
  };
  expect(await filesAfter({ maps })).toBe(0);
  expect(await filesAfter({ maps: [maps[0]!, { ...maps[1]!, name: "Heide" }] })).toBe(1);
  expect(await filesAfter({ maps: [maps[0]!, { ...maps[1]!, name: "Fenn" }] })).toBe(1);
});

it("writes the same value from the cache, even with empty or missing parts", async () => {
  const items = Array.from({ length: 9000 }, (_, index) => ({ id: `item-${index}`, tags: ["ä"] }));
  const database = { items, troops: [], note: undefined };
  const empty = {
    maps: [],
    tilesets: [],
    changedFrom: {},
    files: { a: undefined },
    locales: { de: {} },
    theme: null,
  };
  for (const project of [
    { database },
    { items, x: undefined, database: { ...database, a: {} } },
    { items },
    empty,
  ]) {
    expect(await writeAndRead(project)).toEqual(JSON.parse(JSON.stringify(project)));
  }
});

it("writes cells again if their file is missing", async () => {
  const project = { data: cells(0), walls };
  await writeAndRead(project);
  for (const name of await readdir(folder)) await rm(path.join(folder, name));
  expect(await writeAndRead(project)).toEqual(project);
});
