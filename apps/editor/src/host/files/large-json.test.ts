import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { runSync } from "@halvane/shared/model/sliced-work";
import { afterEach, beforeEach, expect, it } from "vitest";
import { unpackLists } from "../../bridge/packed-cells";
import { jsonText } from "./json-text";
import { readLargeJson } from "./large-json";

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-json-"));
});
afterEach(() => rm(folder, { recursive: true }));

async function parseText(text: string): Promise<unknown> {
  const filePath = path.join(folder, "file.json");
  await writeFile(filePath, text);
  return readLargeJson(filePath);
}

function textOf(value: unknown): string {
  return Array.from(jsonText(value), (piece) => Buffer.from(piece).toString("utf8")).join("");
}

const CELL_COUNT = 120_000;
const cells = Array.from({ length: CELL_COUNT }, (_, index) => ((index * 7919) % 100_003) - 1);

it.each([
  [
    "a map-like record",
    { name: "Wald – 森", layers: [{ data: cells }, { data: cells.slice(1) }], tags: [], x: undefined },
  ],
  ["booleans", { collision: cells.map((cell) => cell % 3 === 0), regions: cells }],
  ["a list with fractions", { data: [...cells, 0.5, 1e21, -7] }],
  ["large numbers", { data: [2 ** 31 - 1, -(2 ** 31), -2, 12_345_678, ...cells] }],
  ["a list of numbers too large for a cell", { data: [2 ** 31, 2 ** 40, ...cells] }],
  ["a deeply nested list", [[[[[[[[[[[[cells]]]]]]]]]]]]],
  ["a list of mixed types", { data: [...cells, true, "text", null, { a: [1, 2] }] }],
  ["short lists", { a: [1, 2, -3], b: [true, false], c: [1, "2"], d: [[1], [2, [3]]], e: ["[\n 1"] }],
])("writes %s like JSON.stringify and reads the same value back", async (_name, value) => {
  const usual = `${JSON.stringify(value, null, 2)}\n`;
  expect(textOf(value) === usual).toBe(true);
  for (const text of [usual, JSON.stringify(value), `\ufeff${usual}`, usual.replaceAll("\n", "\r\n")]) {
    const read = runSync(unpackLists(await parseText(text)));
    expect(isDeepStrictEqual(read, JSON.parse(usual))).toBe(true);
  }
});

it("uses the fast parser for a map with Windows line endings", async () => {
  const read: PackedCells[] = [];
  const filePath = path.join(folder, "file.json");
  await writeFile(filePath, JSON.stringify({ data: cells }, null, 2).replaceAll("\n", "\r\n"));
  await readLargeJson(filePath, (list) => read.push(list));
  expect(read).toHaveLength(1);
});

it.each([
  ["a missing comma", (text: string) => text.replace(",\n", "\n")],
  ["an extra comma", (text: string) => text.replace("\n  ]", ",\n  ]")],
  ["a missing end", (text: string) => text.slice(0, text.length / 2)],
  ["a stray word", (text: string) => text.replace("\n    5,", "\n    5x,")],
])("rejects a cell list with %s", async (_name, damage) => {
  const text = textOf({ data: cells.map((cell) => cell % 10) });
  await expect(parseText(damage(text))).rejects.toThrow(SyntaxError);
});
