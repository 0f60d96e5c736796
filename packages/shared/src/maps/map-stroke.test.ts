/*
 * Checks that a stroke, which collects many paint calls on one map, ends with the same cells as
 * separate edits. The tile tests run the edits through both the stroke and the plain functions, or
 * look at the cells around the painted ones, whose edges between materials are updated too. The
 * last two tests check the recorded ranges that let two versions of a cell list be compared
 * without reading every cell.
 */
import { expect, it } from "vitest";
import { createContourTileset, DIRT_TILE, GRASS_TILE, PATH_TILE } from "../fixtures/contour-tileset";
import { paintMapRegions, setMapCollisions, setMapTiles } from "./cell-edits";
import { differingRange } from "./copied-cells";
import { createMap } from "./create-map";
import { MapStroke } from "./map-stroke";
import { pasteMapRegion } from "./regions";
import { retileContourChanges, retileContourTerrain } from "./terrain/contour-retiling";

const GROUND = "layer-ground";
const tileset = createContourTileset();

it("has the same result as single edits, and doesn't change the original map", () => {
  const start = retileContourTerrain(createMap("Test", 10, 8, tileset.id), GROUND, tileset);
  const untouched = structuredClone(start);
  const stroke = new MapStroke(start, tileset);
  let expected = start;
  for (const [step, tileId] of [PATH_TILE, DIRT_TILE, GRASS_TILE, PATH_TILE, -1].entries()) {
    // Each step starts in the column where the last one ended, one row higher, so edges must be
    // updated again next to earlier paint. The last step reaches column 10, outside the map.
    const edits = [0, 1, 2].map((offset) => ({ x: step * 2 + offset, y: 7 - step, tileId }));
    expected = retileContourChanges(expected, setMapTiles(expected, GROUND, edits), tileset);
    stroke.paintTiles(GROUND, edits);
    expect(stroke.map).toEqual(expected);
  }
  expect(start).toEqual(untouched);
});

it("doesn't change cells between two painted cells", () => {
  // This new map has no edges between materials yet.
  const start = createMap("Test", 10, 8, tileset.id);
  // Cells 33 to 35 are a path in row 3. Its missing edges would appear if the stroke also updated
  // the cells between the two painted ones in that row.
  start.layers[0]!.data.fill(GRASS_TILE).fill(PATH_TILE, 33, 36);
  const stroke = new MapStroke(start, tileset);
  stroke.paintTiles(
    GROUND,
    [0, 9].map((x) => ({ x, y: 3, tileId: DIRT_TILE })),
  );
  expect(stroke.map.layers[0]!.data.slice(32, 37)).toEqual(start.layers[0]!.data.slice(32, 37));
});

it("returns the area to redraw, clamped to the map", () => {
  const stroke = new MapStroke(createMap("Test", 10, 8, tileset.id), tileset);
  // A painted cell can change the edges of its neighbors, so the area is one cell larger on each
  // side. Column 10 doesn't exist, which leaves columns 8 and 9.
  expect(stroke.paintTiles(GROUND, [{ x: 9, y: 3, tileId: PATH_TILE }])).toEqual({
    x: 8,
    y: 2,
    width: 2,
    height: 3,
  });
  expect(stroke.paintTiles(GROUND, [{ x: 10, y: 3, tileId: PATH_TILE }])).toBeUndefined();
  expect(stroke.paintTiles("unknown", [{ x: 1, y: 1, tileId: PATH_TILE }])).toBeUndefined();
});

it("paints collision and regions like single edits", () => {
  const start = createMap("Test", 4, 4);
  const stroke = new MapStroke(start);
  const blocked = [{ x: 1, y: 2, blocked: true }];
  const regions = [{ x: 3, y: 3, regionId: 999 }];
  stroke.paintCollision(blocked);
  stroke.paintRegions(regions);
  expect(stroke.map).toEqual(paintMapRegions(setMapCollisions(start, blocked), regions));
});

it("returns the range in which the cells of two versions can differ", () => {
  const maps = [retileContourTerrain(createMap("Test", 10, 30, tileset.id), GROUND, tileset)];
  for (const [y, tileId] of [
    [9, PATH_TILE],
    [12, DIRT_TILE],
    [11, -1],
  ] as const) {
    // Each stroke begins with the previous result, so the four versions form a chain of copies,
    // and the ranges of several links have to be combined.
    const stroke = new MapStroke(maps.at(-1)!, tileset);
    for (const x of [4, 5]) stroke.paintTiles(GROUND, [{ x, y, tileId }]);
    maps.push(stroke.map);
  }
  const cells = maps.map((map) => map.layers.find(({ id }) => id === GROUND)!.data);
  for (const [index, one] of cells.entries()) {
    for (const other of cells.slice(index + 1)) {
      const { start, end } = differingRange(one, other);
      // Rows 9 to 12 with one more on each side are six rows, or 60 cells. A fallback to the whole
      // list of 300 would fail here.
      expect(end - start).toBeLessThan(70);
      expect(one.slice(0, start)).toEqual(other.slice(0, start));
      expect(one.slice(end)).toEqual(other.slice(end));
      expect(differingRange(other, one)).toEqual({ start, end });
    }
  }
  // A spread copy has no recorded source, so the whole list counts as different even though the
  // cells are equal.
  expect(differingRange(cells[0]!, [...cells[0]!])).toEqual({ start: 0, end: 300 });
});

it("includes edges that were updated in place in this range", () => {
  const field = createMap("Test", 10, 30, tileset.id);
  field.layers[0]!.data.fill(GRASS_TILE);
  const start = retileContourTerrain(field, GROUND, tileset);
  const clip = { width: 1, height: 1, layers: { [GROUND]: [PATH_TILE] }, collision: [], regions: [] };
  const pasted = pasteMapRegion(start, clip, 4, 9);
  // The last argument returns the list it gets instead of a new copy, so the edges are written to
  // that same list.
  const joined = retileContourChanges(start, pasted, tileset, (cells) => cells);
  const [before, after] = [start, joined].map((map) => map.layers[0]!.data) as [number[], number[]];
  const changed = after.flatMap((tile, index) => (tile === before[index] ? [] : index));
  expect([changed[0], changed.at(-1)]).toEqual([83, 105]);
  // The paste itself changed only cell 94. The range must also cover its neighbors, from 83 at the
  // upper left to 105 at the lower right, with an exclusive end.
  expect(differingRange(before, after)).toEqual({ start: 83, end: 106 });
});
