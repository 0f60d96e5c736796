import { expect, it } from "vitest";
import { packValue, unpackValue } from "./packed-value";

async function carry(value: unknown): Promise<unknown> {
  const work = unpackValue(await new Blob(packValue(value)).arrayBuffer());
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}

const long = <T>(entry: (index: number) => T) => Array.from({ length: 1234 }, (_, index) => entry(index));

it.each<[string, unknown]>([
  ["nothing long", { a: [1, "ä", null], b: {} }],
  ["a list alone", long((index) => index - 5)],
  ["numbers beyond the whole ones", long((index) => index / 2)],
  ["large numbers", long((index) => index * 1e9)],
  ["mixed cells", long((index) => (index === 1000 ? "x" : index % 2 === 0))],
  ["records", { tiles: long((index) => ({ id: index, name: `Wüste ${index}`, tags: ["a"] })) }],
  [
    "cells inside long lists",
    { maps: long(() => ({ cells: long((index) => index % 3 === 0) })).slice(0, 600) },
  ],
  ["a field named like a prototype", JSON.parse(`{"__proto__": ${JSON.stringify(long(Number))}}`)],
])("carries %s", async (_name, value) => {
  const before = JSON.stringify(value);
  expect(await carry(value)).toEqual(JSON.parse(before));
  expect(JSON.stringify(value)).toBe(before);
});
