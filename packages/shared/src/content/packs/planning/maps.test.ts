/*
 * Plans the first map of a small fixture pack with varied rooms, drawings and tilesets, and checks
 * the resulting events, collision and problem messages. The tileset plans and stamps are computed
 * once at load, and `plan` overlays changes on the map's spec without altering it.
 */
import { expect, it } from "vitest";
import { MapSchema } from "../../../model/maps";
import { runSync } from "../../../model/sliced-work";
import { SMALL_PACK } from "../fixtures/small-pack";
import type { GenreMapSpec } from "../world-specs";
import { planGenreMap } from "./maps";
import { packTilesetPlans, planPackWorld } from "./world";

const plans = packTilesetPlans(SMALL_PACK);
const tileset = plans.get("tileset-hut-yard")!;
const yard = SMALL_PACK.mapSpecs[0]!;
const stamps = new Map(runSync(planPackWorld(SMALL_PACK, plans)).stamps.map((stamp) => [stamp.id, stamp]));

const plan = (changes: Partial<GenreMapSpec> = {}) => planGenreMap({ ...yard, ...changes }, tileset, stamps);

const away = { to: { mapId: "map-away", x: 1, y: 2 } };
const room = { stampId: "stamp-hut-room", x: 2, y: 1 };
/**
 * Expected wherever the room's door isn't on the map: when the room is refused, or when the door's
 * cell lies outside.
 */
const NO_DOOR = 'Room "stamp-hut-room" has no event "door" to lead to "map-away".';

it("paints terrain and rooms, and adds the map's events", () => {
  const { map, problems } = plan({
    ambience: "asset-ambience-wind",
    rooms: [{ ...room, doors: { door: away } }],
  });
  expect(problems).toEqual([]);
  expect(MapSchema.parse(map)).toEqual(map);
  // Events of the drawing's stamp come first, then those of rooms, then ambience and drawn
  // enemies. The room stands at 2,1, so its chest at 3,1 within the room ends up at 5,2.
  expect(map.events.map(({ id, x, y }) => [id, x, y])).toEqual([
    ["map-hut-yard-keeper", 8, 6],
    ["stamp-hut-room-chest", 5, 2],
    ["stamp-hut-room-door", 4, 4],
    ["map-hut-yard-ambience", 0, 0],
    ["event-hut-slug", 0, 7],
  ]);
  // The hut's walls block. Its floor and its door's cell don't.
  const row = (y: number) =>
    map.collision
      .slice(y * map.width, (y + 1) * map.width)
      .map(Number)
      .join("");
  expect([1, 2, 4].map(row)).toEqual(["0011111000", "0010001000", "0011011000"]);
  expect(map.events[2]!.pages).toMatchObject([
    {
      name: "Enter",
      animationAction: "closed",
      collision: true,
      commands: [{ type: "transferPlayer", mapId: "map-away", x: 1, y: 2 }],
    },
  ]);
  expect(map.events[3]!.pages[0]!.commands).toMatchObject([{ type: "playBgs", volume: 0.35 }]);
  // The slug has neither a text nor a fanfare, so the commands for both are left out.
  expect(map.events[4]!.pages[0]!.commands.map(({ type }) => type)).toEqual([
    "startBattle",
    "setSelfSwitch",
    "eraseEvent",
  ]);
});

it("can connect a door to another map in only one copy of a room", () => {
  const twice = [room, { ...room, y: 4, doors: { door: { name: "Away", ...away } } }];
  const doors = plan({ rooms: twice }).map.events.filter(({ id }) => id.includes("room-door"));
  // The second copy's events get new ids. The door is looked up per placement, so the first copy
  // keeps its name.
  expect(doors.map(({ id, name }) => [id, name])).toEqual([
    ["stamp-hut-room-door", "Hut Door"],
    ["stamp-hut-room-door-2", "Away"],
  ]);
});

// Messages are compared in order, with those about doors last. At y = 6 the room's chest lands on
// row 7, the last of the map, and can still become an exit, while its door would be on row 9 and
// is lost. Without its first row, the yard still draws the slug once, and "SS" adds two more,
// hence two messages. The tileset mismatch appears twice because the map and its terrain stamp are
// both checked.
it.each<[string, Partial<GenreMapSpec>, string[]]>([
  [
    "a drawing that is too small",
    { layout: [",,,", ",,,"], rooms: [] },
    ["The drawing is 3x2; a map is at least 4x4."],
  ],
  [
    "a room that the pack lacks, and its doors",
    { rooms: [room, { stampId: "stamp-attic", x: 0, y: 0, doors: { hatch: away } }] },
    [
      'Room 2 places "stamp-attic", which this pack does not ship.',
      'Room "stamp-attic" has no event "hatch" to lead to "map-away".',
    ],
  ],
  [
    "a room that runs off the map, and its lost door",
    { rooms: [{ ...room, y: 6, doors: { door: away, chest: away } }] },
    ['Room "stamp-hut-room" at 2,6 runs off the map.', NO_DOOR],
  ],
  [
    "an enemy that is drawn twice",
    { layout: [...yard.layout.slice(1), "SS"], rooms: [] },
    [
      "Row 8 is 2 cells wide, not 10.",
      '"event-hut-slug" is drawn more than once.',
      '"event-hut-slug" is drawn more than once.',
    ],
  ],
  [
    "a spec for a different tileset",
    { tilesetId: "tileset-sea", rooms: [{ ...room, doors: { door: away } }] },
    [
      'Planned against tileset "tileset-hut-yard" but names "tileset-sea".',
      'Planned against tileset "tileset-hut-yard" but names "tileset-sea".',
      "The terrain could not be drawn onto its own map.",
      'Room "stamp-hut-room" is built from tileset "tileset-hut-yard", not "tileset-sea".',
      NO_DOOR,
    ],
  ],
])("reports %s, and still creates the map", (_, changes, problems) => {
  const planned = plan(changes);
  expect(planned.problems).toEqual(problems);
  // Even a 3x2 drawing has to give a map that the schema accepts.
  expect(MapSchema.safeParse(planned.map).success).toBe(true);
});
