import { createDefaultTileset } from "@halvane/shared/content/new-project/default-tileset";
import { createMap } from "@halvane/shared/maps/create-map";
import { placeMapStamp } from "@halvane/shared/maps/stamp-placement";
import type { EventCommand } from "@halvane/shared/model/commands";
import { type MapEvent, MapEventSchema } from "@halvane/shared/model/map-events";
import { MapStampSchema } from "@halvane/shared/model/map-stamps";
import { expect, it } from "vitest";
import { placeStampOnMap } from "./place-stamp-on-map";
import { withoutDecorInDoors, withoutDuplicateEvents } from "./room-events";

const map = createMap("House", 4, 4);

/** Each copy of a map gets new page ids. */
let pageCount = 0;

function event(id: string, x: number, commands: EventCommand[] = []): MapEvent {
  pageCount += 1;
  const page = {
    id: `page-${pageCount}`,
    name: "Page",
    conditions: [],
    trigger: "interaction",
    priority: "same",
    collision: true,
    commands,
  };
  return MapEventSchema.parse({ id, name: id, x, y: 0, pages: [page] });
}

const room = (id: string, events: MapEvent[]) =>
  MapStampSchema.parse({
    id,
    name: id,
    category: "Rooms",
    tilesetId: map.tilesetId,
    width: 2,
    height: 1,
    cells: [{ x: 0, y: 0, layer: "ground", tileId: 0 }],
    events,
  });

it("keeps one door when two rooms with the same door overlap, and keeps new or changed events", () => {
  const opensDoor: EventCommand = { type: "eraseEvent", eventId: "door" };
  const kitchen = placeMapStamp(map, room("kitchen", [event("door", 0), event("oven", 1)]), 0, 0).map;
  const study = room("study", [event("door", 0), event("desk", 1, [opensDoor])]);

  const placed = withoutDuplicateEvents(kitchen.events, placeMapStamp(kitchen, study, 0, 0).map);
  expect(placed.events.map(({ id }) => id)).toEqual(["kitchen-door", "kitchen-oven", "study-desk"]);
  const [command] = placed.events[2]!.pages[0]!.commands;
  expect(command).toMatchObject({ eventId: "kitchen-door" });

  const changed = kitchen.events.map((known) => ({ ...known, name: `Old ${known.name}` }));
  const beside = placeMapStamp({ ...kitchen, events: changed }, study, 0, 0).map;
  expect(withoutDuplicateEvents(changed, beside).events).toHaveLength(4);
});

it("leaves out the torch of a shared wall where the other room has its door, in either order", () => {
  const kitchen = room("kitchen", [event("door", 0, [{ type: "eraseEvent", eventId: "door" }])]);
  const bedroom = room("bedroom", [event("torch", 0), event("torch", 1)]);
  const place = (before: typeof map, stamp: typeof kitchen) =>
    withoutDecorInDoors(before.events, placeMapStamp(before, stamp, 0, 0).map, [kitchen, bedroom]);
  for (const [first, second] of [
    [kitchen, bedroom],
    [bedroom, kitchen],
  ] as const) {
    const { events } = place(place(map, first), second);
    expect(events.map(({ name, x }) => `${name} ${x}`).sort()).toEqual(["door 0", "torch 1"]);
  }
});

it("keeps the doorway of a room when another room's wall is placed there, in either order", () => {
  const tileset = createDefaultTileset(map.tilesetId);
  const door = event("door", 0);
  door.pages.push({ ...door.pages[0]!, id: "page-open", collision: false });
  const walls = [0, 1].map((x) => ({ x, y: 0, layer: "details" as const, tileId: 1 }));
  const floor = [0, 1].map((x) => ({ x, y: 0, layer: "ground" as const, tileId: 0 }));
  const kitchen = {
    ...room("kitchen", [door]),
    cells: [...floor, walls[1]!],
    collisionCells: [{ x: 1, y: 0 }],
  };
  const bedroom = { ...room("bedroom", []), cells: [...floor, ...walls], collisionCells: walls };
  for (const rooms of [
    [kitchen, bedroom],
    [bedroom, kitchen],
  ]) {
    const { layers, collision } = rooms.reduce(
      (before, stamp) => placeStampOnMap(before, stamp, { x: 0, y: 0 }, rooms, tileset).map,
      map,
    );
    expect([layers[1]!.data.slice(0, 2), collision.slice(0, 2)]).toEqual([
      [-1, 1],
      [false, true],
    ]);
  }
});

it("gives the door of each placed house a new id, because two authors may place the same house", () => {
  const house = room("house", [event("door", 0)]);
  const tileset = createDefaultTileset(map.tilesetId);
  const ids = [0, 2].map((x) => placeStampOnMap(map, house, { x, y: 0 }, [house], tileset).map.events[0]!.id);
  expect(new Set(ids).size).toBe(2);
});
