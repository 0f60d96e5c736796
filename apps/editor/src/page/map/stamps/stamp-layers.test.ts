import { createMap } from "@halvane/shared/maps/create-map";
import type { LayerRole } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { addLayerFor, withLayersFor } from "./stamp-layers";

const tree = {
  cells: (["foreground", "details", "ground"] as const).map((layer, y) => ({ x: 0, y, layer, tileId: 1 })),
};

const mapWith = (...roles: LayerRole[]) => {
  const map = createMap("Test", 4, 4);
  return { ...map, layers: roles.map((role) => ({ ...map.layers[0]!, id: role, role })) };
};

it.each<[string, LayerRole[], number, LayerRole[]]>([
  ["a foreground for the treetop", ["ground", "details"], 0, ["ground", "details", "foreground"]],
  ["ground and details below the foreground", ["foreground"], 0, ["ground", "details", "foreground"]],
  ["none for tiles off the map", ["ground", "details"], -1, ["ground", "details"]],
])("adds the layers that a stamp needs: %s", (_, roles, y, expected) => {
  const layers = withLayersFor(tree, mapWith(...roles), { x: 0, y }).layers.map(({ role }) => role);
  expect(layers).toEqual(expected);
});

it("adds the same layers if two authors stamp on one map, so that they can be merged", () => {
  const map = mapWith("details");
  // The second foreground is for a tree in front of another one.
  const stampAt = (x: number) => addLayerFor(withLayersFor(tree, map, { x, y: 0 }), "foreground");
  expect(stampAt(0)).toEqual(stampAt(1));
});
