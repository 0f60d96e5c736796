/*
 * Places small stamps on a 4 × 4 map and checks the resulting tiles, collision, events and report.
 * The tests share one `map`, so they rely on `placeMapStamp` returning changed copies and leaving
 * its input alone. `stampOf` supplies a stamp with one ground tile and one details tile beside it,
 * and each test overrides only the fields it needs.
 */
import { expect, it } from "vitest";
import { MapEventSchema } from "../model/map-events";
import { type MapStamp, MapStampSchema } from "../model/map-stamps";
import { createMap } from "./create-map";
import { addMapLayer } from "./layers";
import { placeMapStamp } from "./stamp-placement";

const event = (id: string, x: number, commands: unknown[] = []) =>
  MapEventSchema.parse({
    id,
    name: id,
    x,
    y: 0,
    facing: "down",
    movement: "stationary",
    interactionRange: 1,
    pages: [
      {
        id: "page-1",
        name: "Page",
        conditions: [],
        trigger: "interaction",
        priority: "same",
        collision: true,
        commands,
      },
    ],
  });

const erase = (eventId: string) => ({ type: "eraseEvent", eventId });

function stampOf(fields: Partial<MapStamp>): MapStamp {
  // Parsing also supplies `collisionCells` and `events` if a test omits them; `placeMapStamp`
  // reads both without a check.
  return MapStampSchema.parse({
    id: "stall",
    name: "Stall",
    category: "Town",
    tilesetId: "tileset-basic",
    width: 2,
    height: 1,
    cells: [
      { x: 0, y: 0, layer: "ground", tileId: 5 },
      { x: 1, y: 0, layer: "details", tileId: 6 },
    ],
    ...fields,
  });
}

const map = addMapLayer(createMap("Test", 4, 4), { id: "roof", name: "Roof", role: "foreground" });

it("rejects a stamp for a different tileset", () => {
  const placement = placeMapStamp(map, stampOf({ tilesetId: "other" }), 0, 0);
  expect(placement).toEqual({ map, eventIds: [], cells: 0, clipped: false, refused: true });
  // `toEqual` would also accept a copy, but a refusal has to return the same map object.
  expect(placement.map).toBe(map);
});

it("clears everything above new ground, and blocks exactly the stamp's collision cells", () => {
  // All 16 cells start blocked and filled on each layer, so every cleared cell shows up.
  const full = {
    ...map,
    collision: new Array(16).fill(true),
    layers: map.layers.map((layer) => ({ ...layer, data: new Array(16).fill(1) })),
  };
  const { map: placed, clipped } = placeMapStamp(full, stampOf({ collisionCells: [{ x: 1, y: 0 }] }), 1, 0);
  expect(clipped).toBe(false);
  // With the origin at x = 1, the ground tile lands on index 1 and empties the layers above it.
  // The details tile lands on index 2 and replaces only the details there.
  expect(placed.layers.map((layer) => layer.data.slice(0, 4))).toEqual([
    [1, 5, 1, 1],
    [1, -1, 6, 1],
    [1, -1, 1, 1],
  ]);
  // Both drawn cells are unblocked first, then the stamp's collision cell at 1 + 1 = 2 is blocked
  // again.
  expect(placed.collision.slice(0, 4)).toEqual([true, false, true, true]);
  expect(full.layers[0]!.data).toEqual(new Array(16).fill(1));
});

// In each case only the ground tile is lost: at x = -1, to the lock or for want of a layer with
// its role. The details tile is still written.
it.each([
  ["off the map", map, -1],
  [
    "on a locked layer",
    { ...map, layers: map.layers.map((layer, index) => ({ ...layer, locked: index === 0 })) },
    0,
  ],
  ["on a missing layer", { ...map, layers: map.layers.filter((layer) => layer.role !== "ground") }, 0],
])("skips and reports cells %s", (_, target, originX) => {
  expect(placeMapStamp(target, stampOf({}), originX, 0)).toMatchObject({ cells: 1, clipped: true });
});

it("gives the events of each copy new ids, and updates their references", () => {
  const stamp = stampOf({
    events: [event("door", 0, [erase("lamp"), erase("villager")]), event("lamp", 1)],
  });
  const once = placeMapStamp(map, stamp, 0, 0);
  const twice = placeMapStamp(once.map, stamp, 0, 1);
  expect(once.eventIds).toEqual(["stall-door", "stall-lamp"]);
  expect(twice.eventIds).toEqual(["stall-door-2", "stall-lamp-2"]);
  // Index 2 is the first event of the second copy, because new events are appended. The villager
  // isn't part of the stamp, so its reference stays.
  expect(twice.map.events[2]!.pages[0]!.commands).toMatchObject([erase("stall-lamp-2"), erase("villager")]);
  expect(stamp.events[0]!.pages[0]!.commands).toMatchObject([erase("lamp"), erase("villager")]);

  const long = placeMapStamp(map, { ...stamp, id: "s".repeat(80) }, 0, 0);
  // The cut to 76 characters removes the part that tells the two ids apart, so the second one gets
  // "-2" and has 78.
  expect(long.eventIds.map((id) => id.length)).toEqual([76, 78]);
});
