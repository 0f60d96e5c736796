/*
 * Tests how drawings become stamps and how the things in them become event pages. The tests share
 * one small tileset and one legend, and `plan` combines them with a layout, so each case is just a
 * few characters of drawing. Faulty drawings are expected to return problems beside a stamp, not
 * to throw.
 */
import { expect, it } from "vitest";
import { AUTOTILE_MASKS } from "../../../maps/terrain/autotile-masks";
import { MapStampSchema } from "../../../model/map-stamps";
import type { GenreLegendEntry, GenreStampSpec, GenreStampThing } from "../world-specs";
import { pagesFor } from "./room-things";
import { planGenreStamp } from "./stamps";
import { planGenreTileset } from "./tilesets";

const tileset = planGenreTileset({
  id: "tileset-test",
  name: "Test",
  materials: [
    { id: "grass", name: "Grass", kind: "ground", color: "#00ff00" },
    { id: "path", name: "Path", kind: "ground", color: "#aa8800", autotile: true },
    { id: "wall", name: "Wall", kind: "wall", color: "#555555" },
  ],
});
/**
 * Tile ids follow the order of the materials. Grass takes id 0, the path's 47 autotiles take 1 to
 * 47, and the wall comes next at 48.
 */
const GRASS = 0;
const PATH = 1;
const WALL = 48;

const lever: GenreStampThing = { id: "lever", name: "Lever", role: "switch", activates: "gate" };
const chest: GenreStampThing = { id: "chest", name: "Chest", role: "container" };

/**
 * The wall entries differ only in `collision`, which shows that the legend overrides the tile. "!"
 * has no material at all, and "g" names one that the tileset lacks.
 */
const LEGEND: Readonly<Record<string, GenreLegendEntry>> = {
  ".": { ground: "grass" },
  "#": { ground: "grass", over: "wall" },
  "/": { ground: "grass", over: "wall", collision: false },
  "!": { collision: true },
  p: { ground: "path" },
  P: { ground: "path", continuesOutside: true },
  o: { ground: "grass", over: "path" },
  g: { ground: "grass", over: "gold" },
  c: { ground: "grass", event: chest },
  l: { ground: "grass", event: lever },
};

const plan = (layout: string[], changes: Partial<GenreStampSpec> = {}) =>
  planGenreStamp(
    {
      id: "room",
      name: "Room",
      category: "Test",
      tilesetId: "tileset-test",
      layout,
      legend: LEGEND,
      ...changes,
    },
    tileset,
  );

// Rows that are blank or empty may be short, so only row 2 of the first case is reported. Unknown
// characters come before unknown materials, and each group is sorted by code unit, which puts "Q"
// before "z".
it.each<[string, string[], string[]]>([
  ["short rows", ["#.#", "#", " ", ""], ["Row 2 is 1 cells wide, not 3."]],
  ["an empty drawing", [], ["The layout is empty.", "The room draws no tiles."]],
  [
    "unknown characters and materials, each once",
    ["zgQ", "gz."],
    [
      'Layout character "Q" is not in the legend.',
      'Layout character "z" is not in the legend.',
      'Material "gold" is not in tileset "tileset-test".',
    ],
  ],
  [
    "a switch for a missing object",
    ["l"],
    ['Event "lever" activates "gate", which this room has no event for.'],
  ],
  ["no errors in a complete room", ["###", "#c#"], []],
])("reports %s", (_, layout, problems) => {
  expect(plan(layout).problems).toEqual(problems);
});

it("uses the given tileset if the room names a different one, and reports it", () => {
  const { stamp, problems } = plan(["."], { tilesetId: "tileset-other" });
  expect(stamp.tilesetId).toBe("tileset-test");
  expect(problems).toEqual(['Planned against tileset "tileset-test" but names "tileset-other".']);
});

it("places each cell on its layers, and blocks cells according to the tiles or the legend", () => {
  const { stamp } = plan(["#/!", "og "]);
  expect(MapStampSchema.parse(stamp)).toEqual(stamp);
  const cells = stamp.cells.map(({ x, y, layer, tileId }) => [x, y, layer, tileId]);
  // "!" draws nothing and yet blocks 2,0. For "o" only the path is listed, since its tile belongs
  // on the ground layer too and takes the place of the grass. The blank at 2,1 leaves no cell.
  expect(cells).toEqual([
    [0, 0, "ground", GRASS],
    [0, 0, "details", WALL],
    [1, 0, "ground", GRASS],
    [1, 0, "details", WALL],
    [0, 1, "ground", PATH],
    [1, 1, "ground", GRASS],
  ]);
  expect(stamp.collisionCells).toEqual([
    { x: 0, y: 0 },
    { x: 2, y: 0 },
  ]);
});

it("connects a material to itself, and beyond the edge only if the drawing continues", () => {
  // Subtracting `PATH` turns a tile id into an index of the mask table. Grass has a lower id and
  // gives false.
  const masks = (layout: string[]) =>
    plan(layout).stamp.cells.map(({ tileId }) => tileId >= PATH && AUTOTILE_MASKS[tileId - PATH]);
  // These are the mask bits of the four sides. In ".P." the neighbors to the west and east are
  // grass inside the drawing, while north and south lie outside it and count as path.
  const [west, east, south, north] = [8, 16, 64, 2];
  expect(masks(["pp."])).toEqual([east, west, false]);
  expect(masks([".P."])).toEqual([false, north | south, false]);
});

it("numbers objects that are drawn more than once", () => {
  // Numbers follow reading order, so the chest in the second row comes last.
  const events = plan(["c.c", "c"]).stamp.events.map(({ id, x, y }) => [id, x, y]);
  expect(events).toEqual([
    ["chest", 0, 0],
    ["chest-2", 2, 0],
    ["chest-3", 0, 1],
  ]);
});

const say = (speaker: string) => ({ type: "showText", speaker, text: "Hm." });
const useUp = { type: "setSelfSwitch", key: "A", value: true };

// Each row gives a role, the fields added to a common thing, and the commands expected on its
// first page. Zero gold adds no gold command, and a person speaks under their name unless
// `speaker` is set.
it.each<[string, Partial<GenreStampThing>, unknown[]]>([
  ["door", {}, [useUp]],
  ["container", { gold: 5 }, [{ type: "changeGold", operation: "add", amount: 5 }, say(""), useUp]],
  ["container", { gold: 0 }, [say(""), useUp]],
  ["rest", {}, [say(""), { type: "fullRecover", target: { kind: "party" } }]],
  ["switch", { activates: "gate" }, [say(""), { ...useUp, eventId: "gate" }, useUp]],
  ["readable", {}, [say("")]],
  ["decor", {}, []],
  ["person", {}, [say("Ann")]],
  ["person", { portraitAssetId: "ann" }, [{ ...say("Ann"), portraitAssetId: "ann" }]],
  ["person", { speaker: "A voice" }, [say("A voice")]],
])("creates working pages for a %s (%o)", (role, fields, commands) => {
  const thing = { id: "it", name: "Ann", text: "Hm.", role, ...fields } as GenreStampThing;
  const [first, second, ...others] = pagesFor("it", thing);
  expect(first!.commands).toEqual(commands);
  expect(others).toEqual([]);
  // Objects that can be used up have a second page. Only open doors can be walked through.
  expect(second !== undefined).toBe(["door", "container", "switch"].includes(role));
  // The second page needs the self switch that `useUp` sets, so it applies once the first page has
  // run.
  if (second) {
    expect(second).toMatchObject({ commands: [], collision: role !== "door", animationAction: "opening" });
    expect(second.conditions).toEqual([{ type: "self-switch", key: "A", value: true }]);
  }
});
