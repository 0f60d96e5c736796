import { runSync } from "@halvane/shared/model/sliced-work";
import { expect, it } from "vitest";
import { nameCells, packLists, placeCells, unpackLists } from "./packed-cells";
import { applyChange, describeChange } from "./value-changes";

const CELL_COUNT = 20_000;
const tiles = Array.from({ length: CELL_COUNT }, (_, index) => (index % 900) - 1);
const collision = tiles.map((tile) => tile % 5 === 0);
const map = { name: "Wood", collision, layers: [{ id: "ground", data: tiles }], events: [{ id: "a" }] };

it("packs and unpacks the cells of a map, and shares all other records", () => {
  const packed = runSync(packLists(map)) as typeof map;
  expect(packed.collision).toBeInstanceOf(Uint8Array);
  expect(packed.layers[0]!.data).toBeInstanceOf(Int16Array);
  expect(packed.events).toBe(map.events);
  expect(runSync(unpackLists(packed))).toEqual(map);
});

it("sends a map without its cells, and inserts them later", () => {
  const packed = runSync(packLists(map));
  const cells = new Map<string, unknown>();
  const named = nameCells(packed, (list) => {
    cells.set(`list ${cells.size}`, list);
    return `list ${cells.size - 1}`;
  });
  expect(named).toMatchObject({ collision: "list 0", layers: [{ data: "list 1" }], events: map.events });
  expect(placeCells(named, cells)).toEqual(packed);
});

it.each([
  ["an empty list", []],
  ["a short list", [1, 2, 3]],
  ["strings", tiles.map(String)],
  ["fractions", tiles.with(19_000, 0.5)],
  ["numbers beyond 32 bits", tiles.with(3, 2 ** 31)],
  ["booleans with a gap", [...collision, null]],
  ["numbers among booleans", [...collision, 1]],
])("doesn't pack %s", (_name, list) => {
  expect(runSync(packLists(list))).toBe(list);
});

it.each<[string, unknown[], unknown[]]>([
  ["tiles", tiles, tiles.with(7, 32_767)],
  ["booleans", collision, collision.with(7, !collision[7])],
  ["a tile id that needs more room", tiles, tiles.with(7, 40_000)],
  ["an entry of another type", collision, (collision as unknown[]).with(7, 1)],
  ["a whole new list", tiles, tiles.map((tile) => tile + 1)],
  ["a longer list", tiles, [...tiles, 70_000]],
])("applies a change to packed cells: %s", (_name, before, after) => {
  const change = runSync(describeChange(before, after))!;
  const kept = runSync(packLists(before));
  const changed = applyChange(kept, change);
  expect(runSync(unpackLists(changed))).toEqual(after);
  expect(runSync(unpackLists(kept))).toEqual(before);
});
