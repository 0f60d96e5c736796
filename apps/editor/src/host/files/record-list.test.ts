import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { readRecordList } from "./record-list";

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-records-"));
});
afterEach(() => rm(folder, { recursive: true }));

async function read(text: string) {
  const filePath = path.join(folder, "records.json");
  await writeFile(filePath, text);
  return readRecordList(filePath);
}

const fileOf = (entries: unknown[], indentation: string | number = 2) =>
  `${JSON.stringify({ schemaVersion: 1, entries }, null, indentation)}\n`;

const RECORDS = [
  { id: "a", name: "Wald – 森", frames: [{ boxes: [{}] }, { boxes: [] }] },
  { id: "b", text: "\n    },\n    {" },
  {},
  { id: "c", inner: { deep: [{ x: 1 }, { y: [2] }] } },
];

it("reads records with any text, and with Windows line endings", async () => {
  const entries = RECORDS.filter((record) => "id" in record);
  for (const text of [fileOf(entries), fileOf(entries).replaceAll("\n", "\r\n")]) {
    expect(await read(text)).toEqual({ schemaVersion: 1, entries });
  }
});

it("reads records that are longer than the buffer, and many short ones", async () => {
  const entries = Array.from({ length: 5000 }, (_, index) => ({
    id: `é${index}`,
    text: "ü".repeat(index % 2000 ? index : 700_000),
  }));
  expect((await read(fileOf(entries)))?.entries).toEqual(entries);
});

it("shares equal parts between records, but not within one record", async () => {
  const frame = { cell: 3, boxes: [{ id: "körper", shape: { x: 1 } }, {}], events: [] };
  const frames = [frame, { cell: 4 }, frame];
  const many = Array.from({ length: 2000 }, (_, cell) => ({ cell, name: "a name of some length" }));
  const entries = [
    { id: "a", frames, again: frames, tags: ["x", {}] },
    { id: "b", size: { frames: 1 }, frames, more: [null, frame, 5], cells: many },
    { id: "c", frames: [{ ...frame, cell: 5 }], cells: [many[7], ...many, many[7]], ["__proto__"]: frames },
  ];
  const list = await read(fileOf(entries));
  expect(list?.entries).toEqual(entries);
  const [a, b, c] = list!.entries as typeof entries;
  expect(b!.frames).toBe(a!.frames);
  expect(a!.again).not.toBe(a!.frames);
  expect(a!.frames[2]).not.toBe(a!.frames[0]);
  expect(c!.cells![0]).toBe(b!.cells![7]);
  expect(new Set(c!.cells).size).toBe(c!.cells!.length);
});

const usual = fileOf([{ id: "a" }, { id: "b" }]);

it.each([
  ["a different indentation", fileOf(RECORDS, 4)],
  ["no indentation", fileOf(RECORDS, 0)],
  ["no records", fileOf([])],
  ["other entries between its records", fileOf([{ id: "a" }, 5, { id: "b" }])],
  ["a field after its records", usual.replace("  ]\n}", '  ],\n  "more": [\n    {\n    }\n  ]\n}')],
  ["an extra comma", usual.replace("\n    }\n", "\n    },\n")],
  ["a missing comma", usual.replace("},\n", "}\n")],
  ["a missing end", usual.slice(0, -20)],
])("leaves a file with %s to the general parser", async (_name, text) => {
  expect(await read(text)).toBeUndefined();
});
