import { expect, it } from "vitest";
import { packValue, unpackValue } from "./packed-value";

function carry(value: unknown): unknown {
  const { pieces, bytes } = packValue(value);
  const packed = Buffer.concat(pieces);
  const work = unpackValue();
  let start = 0;
  let step = work.next();
  while (!step.done) {
    const part = new Uint8Array(packed.subarray(start, start + step.value));
    start += step.value;
    step = work.next(part.buffer);
  }
  expect([start, packed.length]).toEqual([bytes, bytes]);
  return step.value;
}

const long = <T>(entry: (index: number) => T) => Array.from({ length: 1234 }, (_, index) => entry(index));

it.each<[string, unknown]>([
  ["short lists", { a: [1, "ä", null], b: {} }],
  ["a long list", long((index) => index - 5)],
  ["a long list of numbers within a short one", [["a", long((index) => index - 5)]]],
  ["fractions", long((index) => index / 2)],
  ["large numbers", long((index) => index * 1e9)],
  ["mixed cells", long((index) => (index === 1000 ? "x" : index % 2 === 0))],
  ["records", { tiles: long((index) => ({ id: index, name: `Wüste ${index}`, tags: ["a"] })) }],
  [
    "lists inside long lists",
    { maps: long(() => ({ cells: long((index) => index % 3 === 0) })).slice(0, 600) },
  ],
  ["a field named __proto__", JSON.parse(`{"__proto__": ${JSON.stringify(long(Number))}}`)],
])("packs and unpacks %s", (_name, value) => {
  const before = JSON.stringify(value);
  expect(carry(value)).toEqual(JSON.parse(before));
  expect(JSON.stringify(value)).toBe(before);
});

it("packs typed arrays at any depth, including views into a larger buffer", () => {
  const cells = Int16Array.from(long((index) => index - 600));
  const value = {
    maps: long((index) => ({ index, cells: index === 700 ? cells.subarray(3, 900) : null })),
    changes: [["cells", { value: Uint8Array.of(1, 0, 1) }]],
    empty: new Int32Array(0),
    unpainted: new Int16Array(1234).fill(-1),
  };
  expect(carry(value)).toEqual(value);
});

it("keeps an object that several records share as one object", () => {
  const wall = { id: 1, tags: ["a"] };
  const frame = { cell: 2 };
  const frames = [frame, { cell: 3 }];
  const value = {
    tilesets: [long(() => wall), long((index) => (index % 2 === 0 ? wall : { id: index }))],
    clips: long((index) => ({ index, frames: [frame, { cell: index }], tags: ["0", "1:2"], size: frame })),
    mirrored: long((index) => ({ index, frames })),
  };
  const carried = carry(value) as typeof value;
  expect(carried).toEqual(value);
  const [first, second] = carried.tilesets as [object[], object[]];
  expect(second[0]).toBe(first[7]);
  expect(carried.clips[1]!.frames[0]).toBe(carried.clips[0]!.frames[0]);
  expect(carried.mirrored[1]!.frames).toBe(carried.mirrored[0]!.frames);
});
