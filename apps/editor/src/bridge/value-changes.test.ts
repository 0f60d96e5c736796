import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { runSync } from "@halvane/shared/model/sliced-work";
import { expect, it } from "vitest";
import { applyChange, describeChange, type ValueChange } from "./value-changes";

/** Copies a change, as sending it to the host does. */
const carry = (change: ValueChange | undefined): ValueChange | undefined =>
  change && JSON.parse(JSON.stringify(change));

function turn(before: unknown, after: unknown): unknown {
  const change = carry(runSync(describeChange(before, after)));
  return change ? applyChange(before, change) : before;
}

it.each([
  ["a field", { a: 1, b: { c: 2 } }, { a: 1, b: { c: 3 } }],
  ["a new and a removed field", { a: 1, b: 2 }, { b: 2, c: [] }],
  ["a field set to undefined", { a: 1 }, { a: undefined }],
  ['a field named "__proto__"', JSON.parse('{"a":{}}'), JSON.parse('{"a":{"__proto__":"x"}}')],
  ["a list that grows", [1, 2], [1, 2, 3]],
  ["a list that empties", [{ id: "a" }], []],
  ["a list that fills", [], [{ id: "a" }]],
  ["records that swap", [{ id: "a" }, { id: "b", x: 1 }], [{ id: "b", x: 1 }, { id: "a" }]],
  ["records with equal ids", [{ id: "a" }, { id: "a", x: 1 }], [{ id: "a", x: 1 }, { id: "a" }]],
  [
    "records that are removed, moved and changed",
    [{ id: "a" }, { id: "b" }, { id: "c" }],
    [{ id: "c", x: 1 }, { id: "b" }],
  ],
  ["lists of lists", [[1], [2, 3]], [[2, 3], [1, 4], []]],
  ["the type", { a: [1] }, { a: { 0: 1 } }],
  ["null to a record, and back", [null, { a: null }], [{ a: 1 }, null]],
])("describes and applies a change: %s", (_name, before, after) => {
  expect(turn(before, after)).toEqual(JSON.parse(JSON.stringify(after)));
});

it("finds no changes between two copies of a project", () => {
  expect(runSync(describeChange(createSmallProject(), createSmallProject()))).toBeUndefined();
});

it("sends only the painted cell of a large map, and shares all other records", () => {
  const project = createSmallProject();
  const [map, ...others] = project.maps;
  const ground = { ...map!.layers[0]!, data: Array.from({ length: 100_000 }, (_, index) => index % 7) };
  const before = { ...project, maps: [{ ...map!, layers: [ground] }, ...others] };
  const painted = { ...ground, data: ground.data.with(4321, 99) };
  const after = { ...before, maps: [{ ...map!, layers: [painted] }, ...others] };
  const change = carry(runSync(describeChange(before, after)))!;
  expect(JSON.stringify(change).length).toBeLessThan(300);
  const changed = applyChange(before, change) as typeof before;
  expect(changed).toEqual(after);
  expect(changed.maps[1]).toBe(before.maps[1]);
  expect(changed.database).toBe(before.database);
});

it("describes the changes between random values", () => {
  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const anything = (depth: number): unknown => {
    const kind = random(depth > 0 ? 6 : 3);
    if (kind < 3) return [random(3), "text", null][kind];
    const entries = Array.from({ length: random(5) }, () => anything(depth - 1));
    if (kind === 3) return entries;
    return Object.fromEntries(entries.map((entry, index) => [["id", "a", "b", "c", "d"][index], entry]));
  };
  for (let round = 0; round < 3000; round += 1) {
    const [before, after] = [anything(4), anything(4)];
    expect(turn(before, after)).toEqual(after);
  }
});
