/*
 * Checks environment plans built from the shipped tileset specs: the sheet sizes, the ids, tags
 * and art of blended edges, and the layers and collision of scenery stamps. A tile's id is its
 * position, so one index reads the tile from `tileset.tiles` and its picture from `cells`. The
 * plan of the first fantasy tileset is computed once at load and shared by the tests on edges and
 * water, which only read it. The scenery tests plan again with just the objects they need.
 */
import { expect, test } from "vitest";
import { TilesetSchema } from "../../../../model/tilesets";
import { PACK_ENVIRONMENTS, sceneryOn } from "../../environments";
import { FANTASY_TILESETS } from "../../fantasy/tilesets";
import { MODERN_TILESETS } from "../../modern/tilesets";
import { PACKS } from "../../registry";
import { sceneryPieces } from "../../writing/scenery-pieces";
import { planGenreEnvironment } from "./plan-environment";

/** Number of tiles, columns and rows of the shipped sheets. */
const SHEETS = {
  "tileset-fantasy-field": [2620, 32, 82],
  "tileset-fantasy-village": [769, 32, 25],
  "tileset-fantasy-interior": [760, 32, 24],
  "tileset-fantasy-forest": [2615, 32, 82],
  "tileset-fantasy-crypt": [529, 32, 17],
  "tileset-sci-fi-deck": [641, 32, 21],
  "tileset-sci-fi-habitat": [641, 32, 21],
  "tileset-sci-fi-lab": [866, 32, 28],
  "tileset-sci-fi-dock": [636, 32, 20],
  "tileset-sci-fi-derelict": [2492, 32, 78],
  "tileset-modern-street": [694, 32, 22],
  "tileset-modern-flat": [690, 32, 22],
  "tileset-modern-office": [685, 32, 22],
  "tileset-modern-precinct": [690, 32, 22],
  "tileset-modern-backlot": [690, 32, 22],
  "tileset-post-apoc-wastes": [669, 32, 21],
  "tileset-post-apoc-commons": [2705, 32, 85],
  "tileset-post-apoc-shelter": [669, 32, 21],
  "tileset-post-apoc-ruins": [4565, 64, 72],
  "tileset-post-apoc-deep": [4569, 64, 72],
};

const fantasy = PACK_ENVIRONMENTS.find(({ id }) => id === "fantasy")!.scenery;
const field = planGenreEnvironment(FANTASY_TILESETS[0]!, fantasy);

test("the tilesets of every pack have the size of their sheets", () => {
  const sizes = PACKS.flatMap(({ id, tilesetSpecs }) => {
    const { scenery } = PACK_ENVIRONMENTS.find((environment) => environment.id === id)!;
    return tilesetSpecs.map((spec) => {
      const { cells, columns, rows } = planGenreEnvironment(spec, scenery);
      return [spec.id, [cells.length, columns, rows]];
    });
  });
  // Compares in both directions: a tileset missing from `SHEETS` fails, and so does an entry there
  // that no pack ships. A change to a material or a scenery piece shifts the tile count, so the
  // table has to change with it.
  expect(Object.fromEntries(sizes)).toEqual(SHEETS);
});

test("an edge tile can be found by its neighboring material, mask and texture", () => {
  const { tiles } = field.tileset;
  expect(tiles[0]).toMatchObject({
    autotileGroup: "fantasy-grass-on-fantasy-path",
    autotileMask: 255,
    tags: [
      "ground",
      "renaissance",
      "phase-group:fantasy-grass",
      "texture-0",
      "terrain-contour",
      "blend-under-fantasy-path",
    ],
  });
  // The plain plan takes ids 0 to 101, and grass is the first material to get textures. Each mask
  // has four tiles in a row, so mask 37 with the second texture is 102 + 148 + 1 = 251. The name
  // counts textures from 1, while the tag and `phase` count from 0.
  const edge = 102 + 4 * 37 + 1;
  expect(tiles[edge]).toMatchObject({ id: edge, name: "Grass · edge 37 · 2", autotileMask: 37 });
  expect(tiles[edge]!.tags).toContain("texture-1");
  expect(field.cells[edge]).toEqual({
    materialId: "fantasy-grass",
    phase: 1,
    mask: 37,
    under: "fantasy-path",
    contour: true,
  });
  // Parsing must give back an equal tileset, so the planner has to write it in the form that the
  // schema returns.
  expect(TilesetSchema.parse(field.tileset)).toEqual(field.tileset);
});

test("water has tiles for 47 masks, and one-cell scenery has no texture variants", () => {
  const named = (terrain: string) => field.tileset.tiles.filter((tile) => tile.terrain === terrain);
  const water = named("fantasy-water");
  // The plain plan has one tile for each of the 47 masks, and the texture pass adds four for each:
  // 47 + 188 = 235. Water has no blending partner here, so its tiles keep the group
  // `fantasy-water` and get no contour tag.
  expect(water).toHaveLength(47 + 47 * 4);
  expect(new Set(water.map(({ autotileGroup }) => autotileGroup))).toEqual(new Set(["fantasy-water"]));
  expect(water.flatMap(({ tags }) => tags)).not.toContain("terrain-contour");
  const compact = named("fantasy-field-fence").filter(({ category }) => category === "Compact scenery");
  expect(compact).toHaveLength(1);
});

test("a ground with two neighboring materials has edges for both, and uses the first by default", () => {
  const ruins = PACKS.flatMap(({ tilesetSpecs }) => tilesetSpecs).find(({ id }) => id.endsWith("-ruins"))!;
  const { tiles } = planGenreEnvironment(ruins, []).tileset;
  const road = tiles.filter(({ terrain }) => terrain === "post-apoc-broken-road");
  expect(road[0]!.autotileGroup).toBe("post-apoc-broken-road-on-post-apoc-ash-drift");
  // One tile of the plain plan, then 256 masks × 4 textures = 1024 edges for each of the two
  // neighbors. The plain tile can name only one group, which is why the order of the partners
  // matters.
  expect(road).toHaveLength(1 + 2 * 1024);
});

const piece = sceneryPieces("test");

// Each string is a row of cells. The letter is the first one of the layer: `d` for details, `f`
// for foreground, which is drawn in front of characters. A capital means that the cell blocks. The
// oak blocks only at the middle of its bottom row, the bed follows its own `walls` drawing, and
// the ramp blocks nowhere but still has a foreground cell. The inn's bottom row is open at its
// fourth cell.
test.each([
  [piece("oak", "Oak", "tree", [3, 4]), ["fff", "fff", "fff", "dDd"]],
  [piece("bed", "Bed", "bed", [2, 3], { walls: ".. ## ##" }), ["dd", "DD", "DD"]],
  [piece("ramp", "Ramp", "pillar", [1, 2], { collision: false }), ["f", "d"]],
  [fantasy.find(({ id }) => id === "fantasy-vale-inn")!, [...Array(4).fill("FFFFFFF"), "FFFDFFF", "DDDdDDD"]],
])("scenery: $name has the right cells in front of characters and blocks the right ones", (object, drawn) => {
  const { sceneryStamps, tileset } = planGenreEnvironment(FANTASY_TILESETS[0]!, [object]);
  const { cells, collisionCells } = sceneryStamps[0]!;
  const letters = cells.map(({ x, y, layer, tileId }) => {
    // The tiles themselves never collide, even under a blocking cell. Blocking comes from the
    // stamp's `collisionCells`, which is what the capitals are read from.
    expect(tileset.tiles[tileId]).toMatchObject({
      collision: false,
      name: `${object.name} ${x + 1},${y + 1}`,
    });
    const blocks = collisionCells.some((cell) => cell.x === x && cell.y === y);
    return blocks ? layer[0]!.toUpperCase() : layer[0];
  });
  // Joining works only if the stamp lists its cells row by row from the top left, so this checks
  // their order too.
  expect(letters.join("")).toBe(drawn.join(""));
});

test("scenery with a different picture on a tileset gets a different display name, but keeps its name and id", () => {
  const modern = PACK_ENVIRONMENTS.find(({ id }) => id === "modern")!;
  const [street] = MODERN_TILESETS;
  const { sceneryStamps, tileset } = planGenreEnvironment(street!, sceneryOn(street!.id, modern));
  const hotel = sceneryStamps.find(({ displayName }) => displayName === "Hotel")!;
  // The id is made from the tileset and the scenery object, so it stays the same whatever the
  // picture shows. Only the tile names and `displayName` follow the picture.
  expect(hotel).toMatchObject({ id: "stamp-modern-street-modern-whiteboard", name: "Whiteboard" });
  expect(tileset.tiles[hotel.cells[0]!.tileId]!.name).toBe("Hotel 1,1");
  expect(sceneryStamps.find(({ name }) => name === "Sofa")).not.toHaveProperty("displayName");
});

test("authors can place only the part of a piece that is visible on their tileset", () => {
  const object = piece("marker", "Road Marker", "sign", [2, 3]);
  const offered = (stamped: string) => {
    const { offeredStamps, sceneryStamps, tileset } = planGenreEnvironment(FANTASY_TILESETS[0]!, [
      { ...object, stamped },
    ]);
    const { height, cells, collisionCells } = offeredStamps[0]!;
    const kinds = cells.map(({ x, y, layer, tileId }) => [x, y, layer, tileset.tiles[tileId]!.collisionKind]);
    // The full stamp keeps all 2 × 3 cells, whatever `stamped` leaves out.
    expect(sceneryStamps[0]!.cells).toHaveLength(6);
    return { height, kinds, collisionCells };
  };
  // Dots leave cells out. The empty rows above and below are cut off, so the middle row moves to y
  // = 0 and the height is 1. `_` gives a passable cell and `=` a bridge, and neither blocks.
  expect(offered(".. _= ..")).toEqual({
    height: 1,
    kinds: [
      [0, 0, "details", "passable"],
      [1, 0, "details", "bridge"],
    ],
    collisionCells: [],
  });
  // An empty row between used ones stays, so the height is 3 and the last cell keeps y = 2. `^`
  // puts a cell in the foreground without a collision cell, although its tile's kind is "blocked";
  // `#` adds the collision cell.
  expect(offered("^. .. #.")).toEqual({
    height: 3,
    kinds: [
      [0, 0, "foreground", "blocked"],
      [0, 2, "details", "blocked"],
    ],
    collisionCells: [{ x: 0, y: 2 }],
  });
});
