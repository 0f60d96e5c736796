import { MapStampSchema } from "@halvane/shared/model/map-stamps";
import { expect, it } from "vitest";
import { stampGroups, stampNames } from "./stamp-groups";

const stamp = (id: string, name: string, displayName?: string) =>
  MapStampSchema.parse({
    id,
    name,
    displayName,
    category: "Furnishings",
    tilesetId: "tileset-street",
    width: 1,
    height: 1,
    cells: [{ x: 0, y: 0, layer: "details", tileId: 0 }],
  });
const stamps = [stamp("a", "Whiteboard", "Hotel"), stamp("b", "Hotel"), stamp("c", "Whiteboard")];

it.each([
  ["hotel", ["a", "b"]],
  ["whiteboard", ["a", "c"]],
])("finds %s in the shown names and the original names of stamps", (search, found) => {
  expect(stampGroups(stamps, search).flatMap((group) => group.stamps.map(({ id }) => id))).toEqual(found);
});

it("numbers stamps with the same name", () => {
  expect([...stampNames(stamps).values()]).toEqual(["Hotel", "Hotel 2", "Whiteboard"]);
});
