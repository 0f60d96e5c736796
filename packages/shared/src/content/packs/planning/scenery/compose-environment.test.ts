/*
 * Composes scenes over one small drawing, 6 cells wide and 5 high, and compares the results mostly
 * as rows of text. The seen helper prints the topmost terrain of each cell and walls prints the
 * blocked cells, so a failure can be read like the drawing. Where the layer of a tile matters,
 * tests read it directly at y * width + x. The plan and the map are built once and shared, so
 * composing must leave them unchanged.
 */
import { expect, test } from "vitest";
import { createMap } from "../../../../maps/create-map";
import { NEIGHBOUR_BITS } from "../../../../maps/terrain/autotile-masks";
import type { GameMap } from "../../../../model/maps";
import type { MapScene } from "../../scenery-specs";
import { drawing } from "../../writing/drawing";
import { prop, surface, wall } from "../../writing/materials";
import { feet, sceneryPieces } from "../../writing/scenery-pieces";
import { planGenreEnvironment } from "../environment/plan-environment";
import { planGenreMap } from "../maps";
import { composeGenreEnvironment, composeScene } from "./compose-environment";

const piece = sceneryPieces("test");
/**
 * The crate piece is 2 by 2 cells, unlike the one-cell crate material of the drawing. The pit
 * blocks by itself and the bridge doesn't, which shows whether a piece can open a blocked cell.
 */
const plan = planGenreEnvironment(
  {
    id: "tileset-test",
    name: "Test",
    materials: [
      surface("test-grass", "Grass", "#008000", "blades"),
      surface("test-path", "Path", "#808000", "noise", { autotile: true, base: "test-grass" }),
      surface("test-pit", "Pit", "#000000", "noise", { collision: true }),
      wall("test-wall", "Wall", "#808080", "bricks", "test-grass"),
      { id: "test-window", name: "Window", kind: "structure", color: "#80c0ff", collision: true },
      prop("test-crate", "Crate", "#804000", "crate", "test-grass"),
    ],
  },
  [
    piece("crate", "Crate", "crate", [2, 2]),
    piece("bridge", "Bridge", "stairs", [1, 1], { collision: false }),
  ],
);

/**
 * One crate stands on grass at 2,1 and one on a pit at 3,1, so removing them has different effects
 * on collision. The wall is at 1,3 with a pit to its right.
 */
const map = planGenreMap(
  {
    id: "map-test",
    name: "Test",
    template: "field",
    tilesetId: "tileset-test",
    layout: drawing(`
      ......
      ..cC..
      .===..
      .#O...
      ......
      `),
    legend: {
      ".": { ground: "test-grass" },
      "=": { ground: "test-path" },
      "#": { ground: "test-grass", over: "test-wall" },
      O: { ground: "test-pit" },
      c: { ground: "test-grass", over: "test-crate" },
      C: { ground: "test-pit", over: "test-crate" },
    },
  },
  plan,
  new Map(),
).map;

const { tiles } = plan.tileset;
/**
 * Terrains that aren't listed here are printed as "?", as the bridge is.
 */
const LETTERS = new Map([
  ["test-grass", "."],
  ["test-path", "="],
  ["test-pit", "O"],
  ["test-wall", "#"],
  ["test-crate", "c"],
]);
const drawn = (composed: GameMap, letter: (index: number) => string) =>
  Array.from({ length: composed.height }, (_, y) =>
    Array.from({ length: composed.width }, (_, x) => letter(y * composed.width + x)).join(""),
  );
/** The topmost tile of each cell. */
const seen = (composed: GameMap) =>
  drawn(composed, (index) => {
    // Later layers are drawn above earlier ones, and a negative id is an empty cell, so the search
    // starts from the last layer.
    const top = composed.layers.findLast(({ data }) => data[index]! >= 0);
    return LETTERS.get(tiles[top?.data[index] ?? -1]?.terrain ?? "") ?? "?";
  });
const walls = (composed: GameMap) => drawn(composed, (index) => (composed.collision[index] ? "#" : "."));
const compose = (scene: Partial<MapScene>) => composeScene(map, plan, "test", { scenery: [], ...scene });

// Both crates go, but 3,1 still blocks because of the pit below. The last check makes sure that
// the shared map wasn't changed in place.
test("removes one-cell scenery, whose cells then only block if the ground does", () => {
  const before = structuredClone(map);
  const composed = compose({});
  expect(seen(composed)).toEqual(["......", "...O..", ".===..", ".#O...", "......"]);
  expect(walls(composed)).toEqual(["......", "...#..", "......", ".##...", "......"]);
  expect(map).toEqual(before);
});

// The crate at 1,1 covers columns 0 and 1 of rows 0 and 1, so for an even width the middle is the
// right one of the two cells. Just its bottom row blocks. The bridge hides the pit at 2,3, but the
// cell stays blocked.
test("places scenery by its bottom middle cell, and never unblocks cells", () => {
  const composed = compose({ scenery: feet({ crate: "1,1 5,4", bridge: "2,3" }) });
  expect(seen(composed)).toEqual(["cc....", "cc.O..", ".===..", ".#?.cc", "....cc"]);
  expect(walls(composed)).toEqual(["......", "##.#..", "......", ".##...", "....##"]);
});

// Region ids count up from 1 in the order of placement. The crate at 5,4 gets region 2 on row 3,
// while its bottom row 4 keeps region 0. Without fadingPieces there are no roof regions.
test("gives each fading piece its own region, above its bottom row", () => {
  const composed = compose({ scenery: feet({ crate: "1,1 5,4", bridge: "2,3" }), fadingPieces: ["crate"] });
  const regions = drawn(composed, (index) => String(composed.regions[index]));
  expect(regions).toEqual(["110000", "000000", "000000", "000022", "000000"]);
  expect(composed.roofRegions.map(({ regionId }) => regionId)).toEqual([1, 2]);
  expect(compose({ scenery: feet({ crate: "1,1" }) }).roofRegions).toEqual([]);
});

test("blocks closed cells even if they are empty", () => {
  expect(walls(compose({ closed: [[0, 0]] }))).toEqual(["#.....", "...#..", "......", ".##...", "......"]);
});

// The crate at 1,3 covers the wall, which must stay on the details layer. That cell still blocks
// because of the wall, and 0,3 beside it stays open.
test("mounted pieces keep the wall behind them and don't block", () => {
  const composed = compose({ mounted: feet({ crate: "1,3 5,4" }) });
  expect(seen(composed)).toEqual(["......", "...O..", "cc==..", "ccO.cc", "....cc"]);
  expect(walls(composed)).toEqual(["......", "...#..", "......", ".##...", "......"]);
  const [, details] = composed.layers;
  expect(tiles[details!.data[3 * composed.width + 1]!]?.terrain).toBe("test-wall");
});

// All four cells of the crate are on the details layer, including the upper row.
test("door leaves are behind characters and don't block", () => {
  const composed = compose({ doorLeaves: feet({ crate: "5,4" }) });
  const [, details] = composed.layers;
  const cells = [3, 4].flatMap((y) =>
    [4, 5].map((x) => tiles[details!.data[y * composed.width + x]!]?.terrain),
  );
  expect(cells).toEqual(Array(4).fill("test-crate"));
  expect(walls(composed)).toEqual(walls(compose({})));
});

// The crate at 5,0 reaches above the map, so just its bottom row is drawn, without an error. At
// 1,3 the wall is found on the ground layer, below the crate.
test("the tops of pieces are in front of walls, don't replace them and don't block", () => {
  const composed = compose({ tops: feet({ crate: "1,3 5,0" }) });
  expect(seen(composed)).toEqual(["....cc", "...O..", ".===..", "ccO...", "......"]);
  expect(walls(composed)).toEqual(walls(compose({})));
  expect(tiles[composed.layers[0]!.data[3 * composed.width + 1]!]?.terrain).toBe("test-wall");
});

// Both crates stand on the same cell. The bottom row of the furniture is on the details layer and
// that of the overhead piece on the foreground, so both remain.
test("overhead pieces are in front of the furniture below and don't replace it", () => {
  const composed = compose({ scenery: feet({ crate: "1,4" }), overhead: feet({ crate: "1,4" }) });
  const [, details, foreground] = composed.layers;
  const terrainAt = (layer: typeof details, x: number, y: number) =>
    tiles[layer!.data[y * composed.width + x]!]?.terrain;
  expect([terrainAt(details, 0, 4), terrainAt(foreground, 0, 4)]).toEqual(["test-crate", "test-crate"]);
  expect(walls(composed)).toEqual(walls(compose({ scenery: feet({ crate: "1,4" }) })));
});

test("laid floors connect to each other and don't replace the ground below them", () => {
  const laidFloors = {
    layout: ["  ==", "  = "],
    legend: { "=": { ground: "test-path" } },
  };
  const composed = compose({ laidFloors });
  const [ground, laid] = composed.layers;
  expect(ground).toEqual(compose({}).layers[0]);
  expect([laid?.role, laid?.data.filter((id) => id >= 0).map((id) => tiles[id]?.terrain)]).toEqual([
    "ground",
    ["test-path", "test-path", "test-path"],
  ]);
  // The indexes 2, 3 and 8 are the cells 2,0, 3,0 and 2,1. The last one connects to the north
  // alone, although the drawing has a path directly south of it at 2,2: laid floors don't join the
  // ground below.
  expect([2, 3, 8].map((index) => tiles[laid!.data[index]!]?.autotileMask)).toEqual([
    NEIGHBOUR_BITS.E | NEIGHBOUR_BITS.S,
    NEIGHBOUR_BITS.W,
    NEIGHBOUR_BITS.N,
  ]);
  expect(walls(composed)).toEqual(walls(compose({})));
});

// The floor at 0,0 is there just to create the layer. The wall behind the crate is then copied to
// that layer with the same tile id, and the grass below it survives.
test("a wall behind scenery keeps its tile if there is a layer for laid floors", () => {
  const laidFloors = { layout: ["="], legend: { "=": { ground: "test-path" } } };
  const wallAt = 3 * map.width + 1;
  const bare = compose({ laidFloors }).layers.find(({ role }) => role === "details");
  const [ground, laid] = compose({ laidFloors, scenery: feet({ crate: "1,3" }) }).layers;
  expect(laid!.data[wallAt]).toBe(bare!.data[wallAt]);
  expect(tiles[ground!.data[wallAt]!]?.terrain).toBe("test-grass");
});

// The sealed cell 2,3 takes its material from the wall on its left, at 1,3. The copy is drawn on
// the foreground and adds no collision.
test("joined walls connect to each other and across sealed cells, which stay open", () => {
  const composed = compose({ joinedWalls: { sealed: [[2, 3]] } });
  const [, details, foreground] = composed.layers;
  const wall = tiles[details!.data[3 * composed.width + 1]!];
  const seal = tiles[foreground!.data[3 * composed.width + 2]!];
  expect([wall, seal].map((tile) => [tile?.terrain, tile?.autotileMask])).toEqual([
    ["test-wall", NEIGHBOUR_BITS.E],
    ["test-wall", NEIGHBOUR_BITS.W],
  ]);
  expect(walls(composed)).toEqual(walls(compose({})));
});

// The crate covers columns 2 and 3, so it takes the place of the sealing wall on the foreground.
// That wall is first copied to the ground layer.
test("a wall on a sealed cell is visible behind a piece in front of it", () => {
  const composed = compose({ joinedWalls: { sealed: [[2, 3]] }, mounted: feet({ crate: "3,3" }) });
  const at = 3 * composed.width + 2;
  const [ground, , foreground] = composed.layers;
  expect([ground, foreground].map((layer) => tiles[layer!.data[at]!]?.terrain)).toEqual([
    "test-wall",
    "test-crate",
  ]);
});

// The wall is in the corner at 0,0. With "beside" it connects to the left but not upward, and with
// true also to the north and the corner between.
test("joined walls end at the map's edge, or continue beyond it", () => {
  const groundPlan = { layout: ["#"], legend: { "#": { ground: "test-grass", over: "test-wall" } } };
  const cornerOf = (continueOutside: boolean | "beside") => {
    const composed = compose({ groundPlan, joinedWalls: { sealed: [], continueOutside } });
    return tiles[composed.layers[1]!.data[0]!]?.autotileMask;
  };
  const { N, W, NW } = NEIGHBOUR_BITS;
  expect([false, "beside" as const, true].map(cornerOf)).toEqual([0, W, N | W | NW]);
});

// Each cell has walls on all sides, counting those beyond the edge, so the tiles of all layers are
// removed. Collision is kept, which is what makes the empty cells unreachable.
test("cells inside walls that continue beyond the map are empty and unreachable", () => {
  const wall = { ground: "test-grass", over: "test-wall" };
  const groundPlan = { layout: Array<string>(5).fill("######"), legend: { "#": wall } };
  const composed = compose({ groundPlan, joinedWalls: { sealed: [], continueOutside: true } });
  expect(composed.layers.flatMap(({ data }) => data).every((id) => id === -1)).toBe(true);
  expect(composed.collision.every(Boolean)).toBe(true);
});

// The cell 2,0 has walls to its east, south and west, and floor at 1,1 diagonally below it. That
// floor corner counts as connected, which adds SW to the mask.
test("the top of a wall continues where the wall turns toward the player", () => {
  const wall = { ground: "test-grass", over: "test-wall" };
  const groundPlan = {
    layout: ["####", "..##", "..##"],
    legend: { "#": wall, ".": { ground: "test-grass" } },
  };
  const composed = compose({ groundPlan, joinedWalls: { sealed: [] } });
  const { E, S, SE, SW, W } = NEIGHBOUR_BITS;
  const turn = tiles[composed.layers[1]!.data[2]!];
  expect(turn?.autotileMask).toBe(E | S | SE | SW | W);
});

// Glazing changes how the walls at 0 and 3 connect, not the window tiles between them. Each window
// takes the wall material from its left, so the material passes through both.
test("a wall continues behind its windows if it is glazed", () => {
  const groundPlan = {
    layout: ["#oo#"],
    legend: {
      "#": { ground: "test-grass", over: "test-wall" },
      o: { ground: "test-grass", over: "test-window" },
    },
  };
  const endsOf = (glazed: boolean) => {
    const [, details] = compose({ groundPlan, joinedWalls: { sealed: [], glazed } }).layers;
    expect([1, 2].map((x) => tiles[details!.data[x]!]?.terrain)).toEqual(["test-window", "test-window"]);
    return [0, 3].map((x) => tiles[details!.data[x]!]?.autotileMask);
  };
  expect(endsOf(false)).toEqual([0, 0]);
  expect(endsOf(true)).toEqual([NEIGHBOUR_BITS.E, NEIGHBOUR_BITS.W]);
});

// The crate would cover columns 1 and 2 of rows 2 and 3. Its left half is uncovered, so the
// foreground is empty at 1,2 and the wall remains at 1,3.
test("uncovered cells show the wall instead of an overlapping piece", () => {
  const composed = compose({
    scenery: feet({ crate: "2,3" }),
    uncovered: [
      [1, 2],
      [1, 3],
    ],
  });
  const [, details, foreground] = composed.layers;
  const terrainsOf = (layer: typeof details, y: number) =>
    [1, 2].map((x) => tiles[layer!.data[y * composed.width + x]!]?.terrain);
  expect(terrainsOf(foreground, 2)).toEqual([undefined, "test-crate"]);
  expect(terrainsOf(details, 3)).toEqual(["test-wall", "test-crate"]);
});

// The drawn path on row 2 disappears before the patch is added. The marks at 1,3 and 2,3 have no
// effect, because a wall and a pit block those cells.
test("patches replace the drawn ground of their terrain, and only cover unblocked cells of their base", () => {
  const patch = {
    terrain: "test-path",
    base: "test-grass",
    at: [0, 2] as const,
    rows: ["xx....", "xxx...", ".xx"],
  };
  expect(seen(compose({ patches: [patch] }))).toEqual(["......", "...O..", "==....", "=#O...", ".==..."]);
});

// The area covers columns 2 and 3 of rows 1 to 3. Both pits are in it, so their cells become grass
// and can be walked on.
test("a clearing replaces everything in its area with plain ground", () => {
  const clearings = { terrain: "test-grass", width: 2, height: 3, at: [[2, 1]] as const };
  const composed = compose({ clearings });
  expect(seen(composed)).toEqual(["......", "......", ".=....", ".#....", "......"]);
  expect(walls(composed)).toEqual(["......", "......", "......", ".#....", "......"]);
});

// Short and empty rows count as spaces to their right. On row 3 the path replaces the wall at 1,3
// and opens its cell, while the pit beside it stays.
test("a ground plan replaces the drawing except where it has spaces", () => {
  const wall = { ground: "test-grass", over: "test-wall" };
  const groundPlan = {
    layout: ["##", "#", "", " ="],
    legend: { "#": wall, "=": { ground: "test-path" } },
  };
  const composed = compose({ groundPlan });
  expect(seen(composed)).toEqual(["##....", "#..O..", ".===..", ".=O...", "......"]);
  expect(walls(composed)).toEqual(["##....", "#..#..", "......", "..#...", "......"]);
});

// A house blocks its upper row too, unlike other scenery. The step at 1,3 is open even though the
// drawing has a wall there.
test("players can't walk through the houses of a terrace, except on the steps in front of a door", () => {
  const composed = compose({ terrace: { houses: feet({ crate: "1,3 5,1" }), steps: [[1, 3]] } });
  expect(seen(composed)).toEqual(["....cc", "...Occ", "cc==..", "ccO...", "......"]);
  expect(walls(composed)).toEqual(["....##", "...###", "##....", "#.#...", "......"]);
});

test("a scene sets the map's light, weather and lamps", () => {
  const light = { color: "#ff8844", radius: 3, intensity: 1, flicker: 0 };
  const lamp = { id: "lamp", name: "Lamp", x: 1, y: 1, pages: [] } as unknown as GameMap["events"][number];
  const scene = {
    scenery: [],
    lighting: { darkness: 0.5 },
    weather: { kind: "fog", intensity: 0.2 } as const,
    lamps: { lamp: light },
  };
  const composed = composeScene({ ...map, events: [lamp] }, plan, "test", scene);
  expect(composed).toMatchObject({
    lighting: { ...map.lighting, darkness: 0.5 },
    weather: scene.weather,
    events: [{ ...lamp, light }],
  });
});

// The crate at 0,3 is clipped because its left half would be in column -1. The lamp fails because
// the drawn map has no event with that id.
test.each([
  [
    { lamps: { lantern: { color: "#ffffff", radius: 1, intensity: 1, flicker: 0 } } },
    'missing event "lantern"',
  ],
  [{ scenery: feet({ barrel: "2,2" }) }, "map-test: unknown scenery barrel"],
  [{ scenery: feet({ crate: "0,3" }) }, "map-test: clipped scenery crate at 0,3"],
  [
    { clearings: { terrain: "snow", width: 1, height: 1, at: [[0, 0]] as const } },
    "map-test: its tileset has no snow",
  ],
])("rejects an invalid scene: %#", (scene, message) => {
  expect(() => compose(scene)).toThrow(message);
});

// Expects the same object, not an equal copy.
test("a map without a scene doesn't change", () => {
  const plain = createMap("Plain", 4, 4, "tileset-test");
  expect(composeGenreEnvironment(plain, plan, "fantasy")).toBe(plain);
});
