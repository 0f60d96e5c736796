import { expect, it } from "vitest";
import { packValue, unpackValue } from "./packed-value";

function carry(value: unknown): unknown {
  const packed = Buffer.concat(packValue(value));
  const work = unpackValue();
  let start = 0;
  let step = work.next();
  while (!step.done) {
    const bytes = new Uint8Array(packed.subarray(start, start + step.value));
    start += step.value;
    step = work.next(bytes.buffer);
  }
  expect(start).toBe(packed.length);
  return step.value;
}

const long = <T>(entry: (index: number) => T) => Array.from({ length: 1234 }, (_, index) => entry(index));

it.each<[string, unknown]>([
  ["nothing long", { a: [1, "ä", null], b: {} }],
  ["a list alone", long((index) => index - 5)],
  [
    "numbers of every size",
    [-128, 127, 128, -129, 32_767, -32_768, 2 ** 31 - 1].map((most) => long(() => most)),
  ],
  ["numbers beyond the whole ones", long((index) => index / 2)],
  ["large numbers", long((index) => index * 1e9)],
  ["mixed cells", long((index) => (index === 1000 ? "x" : index % 2 === 0))],
  ["records", { tiles: long((index) => ({ id: index, name: `Wüste ${index}`, tags: ["a"] })) }],
  [
    "cells inside long lists",
    { maps: long(() => ({ cells: long((index) => index % 3 === 0) })).slice(0, 600) },
  ],
  ["a field named like a prototype", JSON.parse(`{"__proto__": ${JSON.stringify(long(Number))}}`)],
])("carries %s", (_name, value) => {
  const before = JSON.stringify(value);
  expect(carry(value)).toEqual(JSON.parse(before));
  expect(JSON.stringify(value)).toBe(before);
});
