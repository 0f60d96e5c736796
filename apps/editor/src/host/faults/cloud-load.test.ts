import { lstatSync, readdirSync } from "node:fs";
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { removeFolder } from "../fixtures/remove-folder";
import { ProjectService } from "../project/project-service";
import { DISK_KINDS, disk } from "./other-disks";

const TEMPLATES = path.join(import.meta.dirname, "../../../../../templates");
const MEGABYTE = 1024 * 1024;
/** The number of recovery copies in a minute of painting. */
const COPIES = 20;

/** The new path of each folder that was moved. */
const moves = vi.hoisted((): string[] => []);
vi.mock("node:fs/promises", async (importOriginal) => {
  const { asOnOtherDisks } = await import("./other-disks");
  const files = asOnOtherDisks(await importOriginal());
  const rename: typeof files.rename = async (from, to) => {
    if ((await files.lstat(from)).isDirectory()) moves.push(String(to));
    await files.rename(from, to);
  };
  return { ...files, rename };
});

let folder: string;
beforeEach(async () => {
  moves.length = 0;
  folder = await mkdtemp(path.join(tmpdir(), "halvane-load-"));
});
afterEach(() => removeFolder(folder));

/** The files' states by folder (inode) and name. */
type Seen = Map<number, Map<string, { state: string; size: number }>>;

/**
 * Scans a folder as a cloud service does. The service recognizes moved folders, and uploads each file that has a new
 * name or new content, even if it is a hard link to another.
 */
function look(place: string, seen: Seen = new Map()): Seen {
  const files: ReturnType<Seen["get"]> = new Map();
  seen.set(lstatSync(place).ino, files);
  for (const name of readdirSync(place)) {
    const found = lstatSync(path.join(place, name));
    if (found.isDirectory()) look(path.join(place, name), seen);
    else files.set(name, { state: [found.ino, found.size, found.mtimeMs].join(" "), size: found.size });
  }
  return seen;
}

function compare(before: Seen, after: Seen) {
  const load = { bytes: 0, gone: 0 };
  for (const [id, files] of after) {
    for (const [name, { state, size }] of files)
      if (before.get(id)?.get(name)?.state !== state) load.bytes += size;
  }
  for (const [id, files] of before) {
    for (const name of files.keys()) if (!after.get(id)?.has(name)) load.gone += 1;
  }
  return load;
}

function paint(bundle: ProjectBundle, cell: number): ProjectBundle {
  const [map, ...maps] = bundle.maps;
  const [layer, ...layers] = map!.layers;
  const data = Array.from(layer!.data).with(cell, 1 + (cell % 9));
  return { ...bundle, maps: [{ ...map!, layers: [{ ...layer!, data }, ...layers] }, ...maps] };
}

it.each(DISK_KINDS.slice(0, 2))(
  "gives cloud services little to upload from the eighth save on, on a disk %s",
  async (kind) => {
    disk.kind = kind;
    const editor = new ProjectService(TEMPLATES);
    const { rootPath, bundle } = await editor.createSampleProject(folder);
    let painted = bundle;
    let cell = 0;
    for (let save = 1; save <= 9; save += 1) {
      const load = { bytes: 0, gone: 0 };
      let seen = look(rootPath);
      const watch = async (work: Promise<unknown>) => {
        await work;
        const now = look(rootPath);
        const { bytes, gone } = compare(seen, now);
        load.bytes += bytes;
        load.gone += gone;
        seen = now;
      };
      for (let copy = save < 8 ? COPIES - 1 : 0; copy < COPIES; copy += 1) {
        painted = paint(painted, cell++);
        await watch(editor.writeRecovery(painted, rootPath));
      }
      await watch(editor.saveProject(painted, rootPath));
      if (save < 8) continue;
      expect(load.bytes).toBeLessThan(4 * MEGABYTE);
      expect(load.gone).toBeLessThan(20);
    }
    await editor.end();
    // Cloud services skip files named `*.tmp`, and some only recognize a moved folder if its new name was never used
    // before.
    expect(moves.filter((place) => place.endsWith(".tmp"))).toEqual([]);
    expect(new Set(moves).size).toBe(moves.length);
    expect(moves.length).toBeGreaterThan(9);
  },
);
