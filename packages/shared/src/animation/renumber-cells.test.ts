import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import { renumberCells } from "./renumber-cells";

it.each<[string, [number, number], [number, number], number[], number[]]>([
  ["longer rows", [4, 3], [6, 3], [4, 5, 11], [6, 7, 15]],
  ["longer rows and more of them", [4, 2], [5, 4], [3, 7], [3, 8]],
  ["longer rows and a frame that was already missing", [4, 2], [6, 2], [3, 8], [3, 12]],
  ["more rows", [4, 2], [4, 3], [3, 7], [3, 7]],
  ["shorter rows without unused frames", [4, 2], [3, 2], [2, 4, 6], [2, 3, 5]],
  ["one row split into two", [4, 1], [2, 2], [0, 1, 2, 3], [0, 1, 2, 3]],
  ["two rows joined into one", [2, 2], [4, 1], [0, 1, 2, 3], [0, 1, 2, 3]],
])("keeps the pictures of clips when columns change, with %s", (_name, before, after, cells, expected) => {
  const grid = ([columns, rows]: [number, number]) => ({ frameWidth: 16, frameHeight: 24, columns, rows });
  const project = createSmallProject();
  const hero = project.assets.find(({ id }) => id === "asset-hero")!;
  const [clip] = project.animations.filter(({ assetId }) => assetId === hero.id);
  project.animations = [{ ...clip!, frames: cells.map((frame) => ({ ...clip!.frames[0]!, frame })) }];
  const draft = structuredClone(project);
  renumberCells(project, draft, hero, grid(after), grid(before));
  expect(draft.animations[0]!.frames.map(({ frame }) => frame)).toEqual(expected);
});
