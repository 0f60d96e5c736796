import { createDefaultTileset } from "@halvane/shared/content/new-project/default-tileset";
import { createMap } from "@halvane/shared/maps/create-map";
import { layersFromBelow } from "@halvane/shared/maps/layers";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { expect, it } from "vitest";
import { placeStampOnMap } from "./place-stamp-on-map";

const tileset = createDefaultTileset();
const LETTERS = "abcdefghijklmnopqrstuvwxyz";

/** A stamp from a drawing: each letter is a tile, capital letters are overhead. The lowest row is solid. */
function stampOf(drawing: string, isSolid = true): MapStamp {
  const rows = drawing.split(" ");
  const cells = rows.flatMap((row, y) =>
    [...row].map((letter, x) => ({
      x,
      y,
      layer: letter === letter.toUpperCase() ? ("foreground" as const) : ("details" as const),
      tileId: LETTERS.indexOf(letter.toLowerCase()),
    })),
  );
  const collisionCells = isSolid ? cells.filter(({ y }) => y === rows.length - 1) : [];
  const [width, height] = [rows[0]!.length, rows.length];
  const record = {
    id: drawing,
    name: drawing,
    category: "Test",
    tilesetId: tileset.id,
    events: [],
    tags: [],
  };
  return { ...record, width, height, cells, collisionCells };
}

const PINE = stampOf("A B c");
const FIR = stampOf("D E f");
const HOUSE = stampOf("GH ij kl");
const FLOWERS = stampOf("mn", false);
const FENCE = stampOf("op");
const BENCH = stampOf("qr");
const STAND = stampOf("ST wx");
const SIGN = stampOf("UV yz");
const stamps = [PINE, FIR, HOUSE, FLOWERS, FENCE, BENCH, STAND, SIGN];

const empty = createMap("Test", 4, 4, tileset.id);
empty.layers[0]!.data.fill(-1);

/** The tiles of each cell in drawing order, row by row, without empty cells. */
function drawingOf(map: GameMap): string {
  const layers = layersFromBelow(map);
  const cells = map.collision.map((_, index) =>
    layers.map(({ data }) => LETTERS[data[index]!] ?? "").join(""),
  );
  const rows = [0, 4, 8, 12].map((start) =>
    cells
      .slice(start, start + 4)
      .filter(Boolean)
      .join(" "),
  );
  return rows.filter(Boolean).join(" / ");
}

it.each<[string, MapStamp, MapStamp, number, number, string]>([
  ["a fence in front of another", FENCE, BENCH, 1, 1, "o pq r"],
  ["a fence only once in the same place", FENCE, FENCE, 0, 1, "o p"],
  ["a tree in the place of another", PINE, FIR, 0, 1, "d / e / f"],
  ["a sign on a stand of the same size", STAND, SIGN, 0, 1, "su tv / wy xz"],
  ["a bench on flowers", FLOWERS, BENCH, 0, 1, "mq nr"],
  ["flowers below a treetop", PINE, FLOWERS, 0, 2, "a / mb n / c"],
  ["a tree behind another that hides its trunk", FIR, PINE, 0, 0, "a / bd / ce / f"],
  ["a house with its wall in front of a treetop", PINE, HOUSE, 0, 1, "ag h / bi j / ck l"],
  ["a fence on a roof that would hide it", HOUSE, FENCE, 0, 1, "go hp / i j / k l"],
])("places %s", (_, first, second, x, y, expected) => {
  const map = placeStampOnMap(empty, first, { x: 0, y: 1 }, stamps, tileset).map;
  expect(drawingOf(placeStampOnMap(map, second, { x, y }, stamps, tileset).map)).toBe(expected);
});

it("leaves out tiles that a locked layer refuses, also in front of a treetop, and doesn't block their cells", () => {
  const locked = (map: GameMap) => ({
    ...map,
    layers: map.layers.map((layer) => ({ ...layer, locked: layer.role === "details" })),
  });
  const placement = placeStampOnMap(locked(empty), PINE, { x: 0, y: 0 }, stamps, tileset);
  expect(placement).toMatchObject({ cells: 2, clipped: true });
  expect(placement.map.collision).not.toContain(true);
  const tree = placeStampOnMap(empty, PINE, { x: 0, y: 1 }, stamps, tileset).map;
  const roofed = placeStampOnMap(locked(tree), HOUSE, { x: 0, y: 1 }, stamps, tileset).map;
  expect(drawingOf(roofed)).toBe("ag h / b / c");
});

it("places nothing on translucent snow, and matches the opacity if there is no other layer", () => {
  const [ground, details] = empty.layers;
  const snow = { ...details!, id: "snow", opacity: 0.5 };
  const placeBoth = (map: GameMap) => {
    const planted = placeStampOnMap(map, PINE, { x: 0, y: 0 }, stamps, tileset).map;
    const { layers } = placeStampOnMap(planted, FENCE, { x: 0, y: 2 }, stamps, tileset).map;
    const onDetails = layers.filter(({ role }) => role === "details");
    return onDetails.map(({ opacity, data }) => [opacity, data.some((tileId) => tileId >= 0)]);
  };
  expect(placeBoth({ ...empty, layers: [ground!, snow, details!] })).toEqual([
    [0.5, false],
    [1, true],
    [1, true],
  ]);
  expect(placeBoth({ ...empty, layers: [ground!, snow] })).toEqual([
    [0.5, true],
    [0.5, true],
  ]);

  const floor = { x: 0, y: 0, layer: "ground" as const, tileId: 0 };
  const room = { ...BENCH, cells: [floor, ...BENCH.cells] };
  const { layers } = placeStampOnMap(
    { ...empty, layers: [ground!, snow, details!] },
    room,
    { x: 0, y: 0 },
    [],
    tileset,
  ).map;
  expect(layers.map(({ id, data }) => [id, data[0]])).toEqual([
    [ground!.id, 0],
    ["snow", -1],
    [details!.id, BENCH.cells[0]!.tileId],
  ]);
});
