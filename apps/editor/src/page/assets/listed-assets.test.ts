import type { Asset } from "@halvane/shared/model/assets";
import { expect, it } from "vitest";
import { listedAssets, rolesIn } from "./listed-assets";

const asset = (name: string, rest: object = {}) =>
  ({
    id: name,
    name,
    category: "sprites",
    favorite: false,
    path: `zelda/${name}`,
    metadata: { role: "object" },
    ...rest,
  }) as Asset;
const assets = [
  asset("Chest"),
  asset("Door", { favorite: true }),
  asset("Old_chest", { metadata: { role: "sprite-sheet" } }),
  asset("Roof", { category: "tilesets" }),
];

it("filters assets by category, role and name, and lists favorites first", () => {
  const names = (search: string, role?: "object") =>
    listedAssets(assets, { category: "sprites", search, role }).map(({ name }) => name);
  expect(names("")).toEqual(["Door", "Chest", "Old_chest"]);
  expect(names("CHEST")).toEqual(["Chest", "Old_chest"]);
  expect(names("old chest")).toEqual(["Old_chest"]);
  expect(names("Old_")).toEqual(["Old_chest"]);
  expect(names("", "object")).toEqual(["Door", "Chest"]);
  expect(names("zelda")).toEqual([]);
  expect(rolesIn(assets, "sprites")).toEqual(["object", "sprite-sheet"]);
});
