import { expect, it } from "vitest";
import { createDefaultTileset } from "../../content/new-project/default-tileset";
import { defaultFloor } from "../../content/packs/default-floor";
import { packTilesetPlans } from "../../content/packs/planning/world";
import { PACKS } from "../../content/packs/registry";
import { createStarterTilesets } from "../../content/starter/tilesets/starter-tilesets";
import type { GameMap } from "../../model/maps";
import { mapIndex } from "../cells";
import { createMap } from "../create-map";
import { MapStroke } from "../map-stroke";
import { resizeMapOnGround } from "../resize-map";
import { SOLID_MASK } from "./autotile-masks";
import { retileContourTerrain } from "./contour-retiling";
import { isContourTerrain } from "./contour-tables";
import { blendGround, fillBlendGround, variantsOf } from "./materials";
import { paintAutotile } from "./paint-autotile";

it.each(createStarterTilesets().map((tileset) => [tileset.name, tileset] as const))(
  "%s: each terrain brush draws edges from the first cell on",
  (_name, tileset) => {
    const map = fillBlendGround(createMap("New", 5, 5, tileset.id), tileset);
    const groundTerrain = tileset.tiles[map.layers[0]!.data[0]!]!.terrain;
    const brushes = new Map(
      tileset.tiles
        .filter((tile) => isContourTerrain(tile) && tile.terrain !== groundTerrain)
        .map((tile) => [tile.terrain, tile]),
    );
    expect(brushes.size).toBeGreaterThan(2);
    for (const brush of brushes.values()) {
      const stroke = new MapStroke(map, tileset);
      stroke.paintTiles("layer-ground", paintAutotile(map, "layer-ground", 2, 2, brush, tileset));
      const painted = tileset.tiles[stroke.map.layers[0]!.data[12]!]!;
      expect([painted.terrain, painted.autotileMask]).toEqual([brush.terrain, 0]);
    }
  },
);

const packTilesets = PACKS.flatMap((pack) => [...packTilesetPlans(pack).values()]).map(
  ({ tileset }) => tileset,
);

it.each([...createStarterTilesets(), ...packTilesets].map((tileset) => [tileset.name, tileset] as const))(
  "%s: new ground has the same textures as after an edit",
  (_name, tileset) => {
    const map = fillBlendGround(createMap("New", 6, 6, tileset.id), tileset, defaultFloor(tileset.id));
    expect(retileContourTerrain(map, "layer-ground", tileset)).toEqual(map);
  },
);

it.each([...createStarterTilesets(), ...packTilesets].map((tileset) => [tileset.name, tileset] as const))(
  "%s: painting the ground's own tile on a new map shows no seam",
  (_name, tileset) => {
    const terrain = defaultFloor(tileset.id);
    const map = fillBlendGround(createMap("New", 5, 5, tileset.id), tileset, terrain);
    const terrains = ({ layers }: GameMap) =>
      layers[0]!.data.map((id) => [tileset.tiles[id]!.terrain, tileset.tiles[id]!.autotileMask]);
    const stroke = new MapStroke(map, tileset);
    stroke.paintTiles("layer-ground", [{ x: 2, y: 2, tileId: blendGround(tileset, terrain)![0]! }]);
    expect(terrains(stroke.map)).toEqual(terrains(map));
  },
);

it("returns the same map if the tileset has no terrain brushes", () => {
  const map = createMap("New", 5, 5);
  expect(fillBlendGround(map, createDefaultTileset())).toBe(map);
});

it("keeps plain stone and water at the old border of an enlarged map", () => {
  const tileset = createStarterTilesets().find(({ id }) => id === "tileset-village")!;
  for (const name of ["Material stone 0", "Material water 0"]) {
    const { id } = tileset.tiles.find((tile) => tile.name === name)!;
    const map = createMap("Quay", 4, 4, tileset.id);
    map.layers[0]!.data.fill(id);
    const [ground] = resizeMapOnGround(map, 5, 4, "right", tileset, [0]).layers;
    expect(ground!.data.slice(0, 5)).toEqual([0, id, id, id, id]);
  }
});

it.each([
  ["a sea", "Water 47", "Grass", true, ["4,0", "4,1", "4,2"]],
  ["a sea", "Water 47", "Grass", false, []],
  ["a meadow", "Grass", "Water 47", false, ["3,1"]],
])("draws shores at the old border of %s, but not across its ground", (_map, main, other, fills, shores) => {
  const plans = PACKS.flatMap((pack) => [...packTilesetPlans(pack).values()]);
  const { tileset } = plans.find((plan) => plan.tileset.id === "tileset-fantasy-field")!;
  const [ground, spot] = [main, other].map((name) => tileset.tiles.find((tile) => tile.name === name)!.id);
  const old = createMap("Coast", 4, 6, tileset.id);
  old.layers[0]!.data.fill(ground!);
  old.layers[0]!.data[mapIndex(old, 3, 1)] = spot!;
  const map = resizeMapOnGround(old, 6, 6, "top-left", tileset, fills ? [ground!] : []);
  const edges = map.layers[0]!.data.flatMap((tileId, index) => {
    const { autotileMask = SOLID_MASK } = tileset.tiles[tileId] ?? {};
    return autotileMask === SOLID_MASK ? [] : `${index % map.width},${Math.floor(index / map.width)}`;
  });
  expect(edges).toEqual(shores);
});

it("fills new cells with a terrain's middle, even if most of its cells are edges, as in a narrow corridor", () => {
  const { tiles, ...tileset } = createDefaultTileset();
  const pieces = [2, 64, SOLID_MASK].map((autotileMask, id) => ({
    ...tiles[0]!,
    id,
    autotileGroup: "corridor",
    autotileMask,
  }));
  expect(variantsOf(pieces[0]!, { ...tileset, tiles: pieces })).toEqual([2]);
});
