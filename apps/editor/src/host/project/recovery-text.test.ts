import { mkdtemp, readFile, rm, truncate, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { writeNewFile } from "../files/atomic-write";
import { RecoveryText } from "./recovery-text";

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-recovery-"));
});
afterEach(() => rm(folder, { recursive: true }));

const cells = (first: number) => Int16Array.from({ length: 150_000 }, (_, index) => (first + index) % 900);
const walls = Uint8Array.from({ length: 150_000 }, (_, index) => index % 2);
const usualText = (value: unknown) =>
  `${JSON.stringify(
    value,
    (_key, part) => {
      if (part instanceof Int16Array) return Array.from(part);
      return part instanceof Uint8Array ? Array.from(part, Boolean) : part;
    },
    2,
  )}\n`;

/** Writes one copy after another, as `writeRecoveryCopy` does, and answers what the last one holds. */
async function write(name: string, before: string, value: object): Promise<boolean> {
  const text = await RecoveryText.after(path.join(folder, before));
  const filePath = path.join(folder, name);
  await writeNewFile(filePath, text.of(value)).finally(() => text.close());
  await text.remember(filePath, value);
  return (await readFile(filePath, "utf8")) === usualText(value);
}

it("is right whatever moves, changes or comes back between two copies", async () => {
  const [ground, roofs] = [cells(0), cells(5)];
  const projects = [
    { maps: [{ name: "Wald", collision: walls, layers: [{ data: ground }, { data: roofs }] }] },
    { maps: [{ name: "Ein Wald", collision: walls, layers: [{ data: cells(7) }, { data: roofs }] }] },
    { maps: [{ name: "ä", layers: [{ data: roofs }, { data: ground }, { data: roofs }] }], walls },
    { maps: [{ name: "Wald", collision: walls, layers: [{ data: roofs }] }] },
  ];
  for (const [number, project] of projects.entries()) {
    expect(await write(`copy-${number}`, `copy-${number - 1}`, project)).toBe(true);
  }
});

it("copies nothing from a file that another program has changed", async () => {
  const project = { maps: [{ layers: [{ data: cells(0) }] }] };
  await write("first", "none", project);
  const first = path.join(folder, "first");
  const changed = (await readFile(first, "utf8")).replaceAll("1", "2");
  await writeFile(first, changed);
  await utimes(first, 1, 1);
  expect(await write("second", "first", project)).toBe(true);
});

it("is whole although the copy before is cut off while it is read", async () => {
  const project = { maps: [{ layers: [{ data: cells(0) }, { data: cells(5) }] }] };
  await write("first", "none", project);
  const first = path.join(folder, "first");
  const text = await RecoveryText.after(first);
  await truncate(first, 200_000);
  await writeNewFile(path.join(folder, "second"), text.of(project)).finally(() => text.close());
  expect(await readFile(path.join(folder, "second"), "utf8")).toBe(usualText(project));
});

it("takes nothing from a disk that can't tell two editors' copies apart", async () => {
  const project = { maps: [{ layers: [{ data: cells(0) }] }] };
  const first = path.join(folder, "first");
  const text = await RecoveryText.after(first);
  await writeNewFile(first, text.of(project));
  await utimes(first, 1, 1);
  await text.remember(first, project);
  await writeFile(first, (await readFile(first, "utf8")).replaceAll("1", "2"));
  await utimes(first, 1, 1);
  expect(await write("second", "first", project)).toBe(true);
});
