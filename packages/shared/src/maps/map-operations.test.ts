/*
 * Checks the functions that create, edit, copy, resize and fill maps. They take a map and return a
 * new one, and several tests use toBe to show that an edit without effect returns the very same
 * object. Most tests start from small maps whose ground tiles equal their cell indexes, so an
 * expected list shows directly where each tile came from. Tile -1 stands for an empty cell
 * throughout.
 */
import { describe, expect, it } from "vitest";
import { createDefaultTileset } from "../content/new-project/default-tileset";
import { type GameMap, MapSchema } from "../model/maps";
import { addMapEvent, paintMapRegion, setMapCollisions, setMapTile, setMapTiles } from "./cell-edits";
import { createMap } from "./create-map";
import { floodFillRegion } from "./flood-fill";
import { addMapLayer, removeMapLayer, renameMapLayer, reorderMapLayer } from "./layers";
import { linePoints, rectanglePoints, regionFromCorners } from "./map-points";
import { clearMapRegion, copyMapRegion, pasteMapRegion } from "./regions";
import {
  anchorOffset,
  resizeMap,
  resizeMapAnchored,
  resizeMapOnGround,
  shiftMapContents,
} from "./resize-map";

const GROUND = "layer-ground";
const tileset = createDefaultTileset();

/** A map with one event. The ground cell at index i has tile i. */
function numberedMap(width: number, height: number, eventX = 0, eventY = 0): GameMap {
  const map = createMap("Test", width, height);
  // With tile i in cell i, a moved tile reveals its old position: on a map 6 wide, tile 7 came
  // from column 1 of row 1.
  map.layers[0]!.data = map.layers[0]!.data.map((_, index) => index);
  map.events = [
    {
      id: "event-1",
      name: "One",
      x: eventX,
      y: eventY,
      facing: "down",
      movement: "stationary",
      interactionRange: 1,
      pages: [],
    } as unknown as GameMap["events"][number],
  ];
  return map;
}

/**
 * Takes the first layer by position, so it suits only maps whose ground hasn't been reordered.
 */
const ground = (map: GameMap) => map.layers[0]!.data;
const lock = (map: GameMap): GameMap => ({
  ...map,
  layers: map.layers.map((layer) => ({ ...layer, locked: true })),
});

it("creates maps that match their schema", () => {
  const map = createMap("Meadow");
  // Parsing would add a default for any optional setting that is absent, so equality also shows
  // that createMap leaves none of them out.
  expect(MapSchema.parse(map)).toEqual(map);
  expect([map.width, map.height, ground(map).length]).toEqual([30, 20, 600]);
  expect(map.id).toMatch(/^map-[a-z0-9_-]{8}$/);
});

describe("layers", () => {
  const map = createMap("Test", 4, 4);

  it("adds, renames, moves and deletes layers, but keeps the last one", () => {
    const added = addMapLayer(map, { id: "roof", name: "Roof", role: "foreground" });
    expect(added.layers[2]).toMatchObject({ visible: true, locked: false, opacity: 1, role: "foreground" });
    expect(added.layers[2]!.data).toEqual(new Array(16).fill(-1));
    // A used id returns the same object, so the second name is ignored.
    expect(addMapLayer(added, { id: "roof", name: "Again" })).toBe(added);
    expect(renameMapLayer(map, GROUND, "  Floor ").layers[0]!.name).toBe("Floor");
    expect(renameMapLayer(map, GROUND, "   ")).toBe(map);
    const order = (moved: GameMap) => moved.layers.map((layer) => layer.id);
    // Target positions are clamped to the list: -1 becomes 0 here, and 99 becomes 2 in the next
    // check, the last of three layers.
    expect(order(reorderMapLayer(added, "roof", -1))).toEqual(["roof", GROUND, "layer-details"]);
    expect(order(reorderMapLayer(added, GROUND, 99))).toEqual(["layer-details", "roof", GROUND]);
    const single = removeMapLayer(map, "layer-details");
    // The only layer stays even if its id matches, because a map must keep at least one.
    expect(removeMapLayer(single, GROUND)).toBe(single);
    expect(removeMapLayer(map, "unknown")).toBe(map);
  });
});

describe("areas of cells", () => {
  it("copies only cells inside the map and cuts off a paste at the edge", () => {
    const map = numberedMap(6, 5);
    // The area spans columns and rows -2 to 1. Only 0 and 1 are inside the map, which leaves a
    // clip of 2 × 2 cells.
    const clip = copyMapRegion(map, { x: -2, y: -2, width: 4, height: 4 })!;
    expect(clip.layers[GROUND]).toEqual([0, 1, 6, 7]);
    expect(copyMapRegion(map, { x: 6, y: 0, width: 2, height: 2 })).toBeUndefined();

    // The clip's upper row lands on row -1 and its right column on column 6, both outside. Only
    // tile 6, from its lower left, arrives at column 5 of row 0.
    const pasted = pasteMapRegion(map, clip, 5, -1);
    expect(ground(pasted).flatMap((tile, index) => (tile === index ? [] : [[index, tile]]))).toEqual([
      [5, 6],
    ]);
  });

  it("clears everything above the ground, and the ground itself only if nothing is above it", () => {
    const map = addMapLayer(createMap("Test", 4, 4), { id: "roofs", name: "Roofs", role: "foreground" });
    // On a map 4 wide this covers cells 5, 6, 9 and 10. Cell 15 is outside and shows that tiles
    // elsewhere survive.
    const house = { x: 1, y: 1, width: 2, height: 2 };
    for (const layer of map.layers.slice(1)) layer.data[5] = 7;
    map.layers[1]!.data[15] = 7;
    const cleared = clearMapRegion(map, house);
    // Only cell 5 had something above it, yet the ground stays in all four cells. The choice
    // between ground and upper layers is made for the whole area, not per cell.
    expect(cleared.layers.map(({ data }) => data.filter((tile) => tile >= 0).length)).toEqual([16, 1, 0]);
    // Now nothing lies above the area, so a second call removes its four ground tiles: 16 - 4 =
    // 12.
    expect(ground(clearMapRegion(cleared, house)).filter((tile) => tile >= 0)).toHaveLength(12);
    // Tiles on locked layers stay, so the floor below them can be cleared.
    const kept = { ...map, layers: map.layers.map((layer, depth) => ({ ...layer, locked: depth > 0 })) };
    expect(ground(clearMapRegion(kept, house)).filter((tile) => tile >= 0)).toHaveLength(12);
  });

  it("changes regions and collision even if all layers are locked, but never the layers' tiles", () => {
    // Cell 0 is the only open one, so that a closed cell pasted there later makes a visible
    // difference.
    const map = lock({
      ...numberedMap(4, 4),
      collision: new Array(16).fill(true).with(0, false),
      regions: new Array(16).fill(3),
    });
    const cleared = clearMapRegion(map, { x: 0, y: 0, width: 2, height: 1 });
    // Clearing resets the region to 0, but leaves the collision list as it was, including the
    // closed cell 1.
    expect([ground(cleared), cleared.collision, cleared.regions[0]]).toEqual([ground(map), map.collision, 0]);
    const clip = copyMapRegion(map, { x: 1, y: 1, width: 1, height: 1 })!;
    const pasted = pasteMapRegion(cleared, clip, 0, 0);
    // The copied cell has ground tile 5, collision and region 3. Only the last two arrive, as the
    // layers are locked.
    expect([ground(pasted), pasted.collision[0], pasted.regions[0]]).toEqual([ground(map), true, 3]);
  });
});

describe("resize and shift", () => {
  // Centering splits the difference in half and rounds upward: 1.5 becomes 2, but -1.5 becomes -1.
  // The anchor "top" fixes only the vertical side, so columns are still centered.
  it.each([
    ["center", 10, 13, 2],
    ["center", 13, 10, -1],
    ["top-left", 10, 13, 0],
    ["bottom-right", 20, 10, -10],
    ["top", 10, 14, 2],
  ] as const)("%s from %i to %i moves columns by %i", (anchor, from, to, offset) => {
    expect(anchorOffset(anchor, from, to, "x")).toBe(offset);
  });

  it("keeps cells and events at the anchored corner", () => {
    const small = resizeMapAnchored(numberedMap(20, 20, 15, 15), 10, 10, "bottom-right");
    // Columns and rows both move by -10, so the new first cell shows the old cell in column 10 of
    // row 10, which is tile 210.
    expect(ground(small)[0]).toBe(10 * 20 + 10);
    expect(small.events[0]).toMatchObject({ x: 5, y: 5 });
    // The same shift puts this event at -5, -5, outside the map, so it is dropped.
    expect(resizeMapAnchored(numberedMap(20, 20, 5, 5), 10, 10, "bottom-right").events).toEqual([]);
  });

  it("extends the ground into new cells, but nothing above it", () => {
    // With the ground second in the list, the test fails if the ground is assumed to be the first
    // layer.
    const detailsFirst = reorderMapLayer(createMap("Test", 4, 4), "layer-ground", 1);
    const [details, floor] = resizeMapOnGround(detailsFirst, 5, 4, "top-left", tileset, [7]).layers;
    expect(floor!.data.slice(0, 5)).toEqual([0, 0, 0, 0, 7]);
    expect(details!.data).toEqual(new Array(20).fill(-1));
    // The pattern of four variants stays aligned with the old contents.
    const grown = resizeMapOnGround(createMap("Test", 4, 4), 5, 5, "bottom-right", tileset, [1, 2, 3, 4]);
    // Old contents move by one column and row, so the new corner is at -1, -1 in old coordinates.
    // The variants repeat in blocks of 2 × 2, and odd columns in odd rows get the fourth. The new
    // first cell of the next row is in an even old row, so it gets the second.
    expect(ground(grown).slice(0, 10)).toEqual([4, 3, 4, 3, 4, 2, 0, 0, 0, 0]);
  });

  it("limits the size and fills new cells", () => {
    // The width 5.9 is cut to 5, and the height 3 is raised to 4. In the second row, the first 7
    // is the old tile and the last one is the fill.
    const resized = resizeMap(numberedMap(4, 4), 5.9, 3, 7);
    expect([resized.width, resized.height]).toEqual([5, 4]);
    expect(ground(resized).slice(0, 10)).toEqual([0, 1, 2, 3, 7, 4, 5, 6, 7, 7]);
    expect(resizeMap(numberedMap(4, 4), 3, 5000).height).toBe(2048);
  });

  it("loses contents pushed over an edge", () => {
    // Tiles 3 and 7 leave at the right, empty cells enter at the left, and the event moves from
    // column 3 to 4, which no longer exists.
    const shifted = shiftMapContents(numberedMap(4, 4, 3, 0), 1, 0);
    expect(ground(shifted).slice(0, 8)).toEqual([-1, 0, 1, 2, -1, 4, 5, 6]);
    expect(shifted.events).toEqual([]);
  });
});

describe("points", () => {
  it("draws lines and rectangles", () => {
    const pairs = (points: { x: number; y: number }[]) => points.map(({ x, y }) => `${x},${y}`).join(" ");
    // The error term starts at 3 - 1 = 2. The first step changes only x, the second changes both,
    // and the third only x again.
    expect(pairs(linePoints(0, 0, 3, 1))).toBe("0,0 1,0 2,1 3,1");
    expect(pairs(linePoints(2, 2, 2, 2))).toBe("2,2");
    // The corners are given in reverse order and both are included, which makes 3 × 3 cells. The
    // outline lacks only the middle one.
    const square = regionFromCorners(2, 2, 0, 0);
    expect(rectanglePoints(square, false)).toHaveLength(8);
    expect(rectanglePoints(square, true)).toHaveLength(9);
  });
});

describe("flood fill", () => {
  const fill = (rows: number[][], tolerance: number, matches?: (tile: number, start: number) => boolean) => {
    const map = createMap("Test", 4, 4);
    map.layers[0]!.data = rows.flat();
    return ground(floodFillRegion(map, GROUND, 0, 0, 99, tolerance, matches));
  };

  it("fills neighbors, except diagonal ones, if the tolerance or the matcher accepts their tiles", () => {
    const rows = [
      [10, 12, 13, 10],
      [8, -1, 10, 10],
      [13, 10, 10, 10],
      [10, 10, 10, 10],
    ];
    expect(fill(rows, 0)).toEqual([99, 12, 13, 10, 8, -1, 10, 10, 13, 10, 10, 10, 10, 10, 10, 10]);
    // Both neighbors of the start, 12 and 8, differ from 10 by exactly 2 and are filled. Beyond
    // them, 13 and -1 exceed the tolerance. Tiles are compared with the start tile, not with the
    // neighbor they were reached from.
    expect(fill(rows, 2)).toEqual([99, 99, 13, 10, 99, -1, 10, 10, 13, 10, 10, 10, 10, 10, 10, 10]);
    // A matcher replaces the tolerance, so 0 has no effect here.
    expect(fill(rows, 0, (tile) => tile > 0).filter((tile) => tile !== 99)).toEqual([-1]);
  });

  it("fills a winding corridor", () => {
    const drawing = [".#...#....", ".#.#.#.##.", ".#.#.#..#.", "...#...#..", "####.###.#", "...#.....#"];
    const map = createMap("Maze", 10, 6);
    map.layers[0]!.data = drawing.flatMap((row) => [...row].map((mark) => (mark === "#" ? 1 : 0)));
    const filled = ground(floodFillRegion(map, GROUND, 0, 0, 9));
    const unreached = filled.flatMap((tile, index) => (tile === 0 ? [index] : []));
    // The walls in cells 40 to 43 and 53 enclose these three, so the fill must not get there. It
    // reaches all other open cells only if it follows runs both upward and downward.
    expect(unreached).toEqual([50, 51, 52]);
  });

  it("leaves locked layers alone, and areas that already have the tile", () => {
    const map = createMap("Test", 4, 4);
    // The ground already has tile 0, and without a matcher there would be nothing to change.
    expect(floodFillRegion(map, GROUND, 0, 0, 0)).toBe(map);
    const locked = lock(map);
    expect(floodFillRegion(locked, GROUND, 0, 0, 5)).toBe(locked);
  });
});

describe("cell edits", () => {
  const map = createMap("Test", 4, 4);

  it("gives the same result for a batch as for single edits", () => {
    // Cell 1, 1 is edited twice, so the later tile must win. Column 9 is outside, but without a
    // check it would become index 9, a valid cell two rows further down.
    const edits = [
      { x: 1, y: 1, tileId: 5 },
      { x: 9, y: 0, tileId: 6 },
      { x: 1, y: 1, tileId: 7 },
      { x: 3, y: 3, tileId: 8 },
    ];
    const oneByOne = edits.reduce(
      (edited, { x, y, tileId }) => setMapTile(edited, GROUND, x, y, tileId),
      map,
    );
    expect(setMapTiles(map, GROUND, edits)).toEqual(oneByOne);
    expect(ground(map)).toEqual(new Array(16).fill(0));
    expect(setMapTile(map, GROUND, -1, 0, 5)).toBe(map);
  });

  it("never leaves a gap in a list that is too short", () => {
    // The list has one entry and the edit goes to index 2, so index 1 must be filled with false.
    const damaged = { ...map, collision: [true] };
    expect(setMapCollisions(damaged, [{ x: 2, y: 0, blocked: true }]).collision.slice(0, 4)).toEqual([
      true,
      false,
      true,
      false,
    ]);
  });

  it.each([
    [300, 255],
    [-2, 0],
    [2.9, 2],
  ])("stores region %d as %d", (given, stored) => {
    // The regions start at 9, so that even storing 0 is a real change.
    const painted = paintMapRegion({ ...map, regions: new Array(16).fill(9) }, 0, 0, given);
    expect(painted.regions[0]).toBe(stored);
    // The comparison must use the stored value: 300 differs from 255, but painting it again
    // changes nothing.
    expect(paintMapRegion(painted, 0, 0, given)).toBe(painted);
  });

  it("rejects events outside the map and ids that are already used", () => {
    const event = { ...numberedMap(4, 4).events[0]!, x: 3, y: 3 };
    const placed = addMapEvent(map, event);
    expect(placed.events).toEqual([event]);
    expect(() => addMapEvent(placed, event)).toThrow('An event with identifier "event-1" already exists.');
    // Column 4 equals the width, one past the last column. The id is still free on this map, so
    // only the position can cause the error.
    expect(() => addMapEvent(map, { ...event, x: 4 })).toThrow(RangeError);
  });
});
