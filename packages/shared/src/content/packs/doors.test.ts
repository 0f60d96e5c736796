/*
 * Checks the doors of all packs as they are after expansion. Rooms and maps are first brought into
 * one form with a common test for blocked cells; the lists of doors and of transfers are derived
 * from that. The tests then compare how doors behave with the cells around them and with the doors
 * on the other side.
 */
import { expect, test } from "vitest";
import type { MapEvent } from "../../model/map-events";
import { expandGenrePack } from "./expand-pack";
import { PACKS } from "./registry";

type Place = Pick<MapEvent, "x" | "y">;

/** Every room and map with its doors. Cells beyond a room's edge count as open. */
const places = PACKS.map((pack) => expandGenrePack(pack)).flatMap(({ maps, mapStamps }) => [
  ...mapStamps.map(({ id, events, collisionCells }) => ({
    id,
    events,
    isBlocked: ({ x, y }: Place) => collisionCells.some((cell) => cell.x === x && cell.y === y),
  })),
  ...maps.map(({ id, events, collision, width, height }) => ({
    id,
    events,
    // The bounds come first because cells are stored row by row: with a width of 40, (-1, 1) would
    // read index 39, the last cell of row 0.
    isBlocked: ({ x, y }: Place) =>
      x < 0 || y < 0 || x >= width || y >= height || collision[y * width + x] === true,
  })),
]);

const doors = places.flatMap(({ id, events, isBlocked }) =>
  events.flatMap((event) => {
    // A door counts as such if one of its pages has a sprite that is drawn below; that page is its
    // open state.
    const open = event.pages.find(({ spriteAssetId, priority }) => spriteAssetId && priority === "below");
    return open ? [{ id, event, open, isBlocked }] : [];
  }),
);

test("an open door can be walked through unless there is a wall behind it", () => {
  const shown = doors.map(({ id, event, open, isBlocked }) => {
    const { x, y } = event;
    const sides = [
      [
        { x, y: y - 1 },
        { x, y: y + 1 },
      ],
      [
        { x: x - 1, y },
        { x: x + 1, y },
      ],
    ];
    // A way needs a free door cell and two free cells opposite each other, above and below or left
    // and right. One free side isn't enough.
    const isWay = !isBlocked(event) && sides.some((pair) => !pair.some(isBlocked));
    return { door: `${event.id} in ${id}`, isOpenToWalkers: !open.collision, isWay };
  });
  // Guards against an empty list, with which the next check would pass without testing a door.
  expect(shown.length).toBeGreaterThan(60);
  expect(shown.filter(({ isOpenToWalkers, isWay }) => isOpenToWalkers !== isWay)).toEqual([]);
  expect(shown.filter(({ isWay }) => !isWay).map(({ door }) => door)).toEqual([
    "door in stamp-fantasy-thatched-cottage",
    "stamp-fantasy-thatched-cottage-door-3 in map-fantasy-greenhollow",
    "stamp-modern-shop-frontage-door in map-modern-high-street",
    "stamp-modern-shop-frontage-door-2 in map-modern-high-street",
  ]);
});

const ways = places.flatMap(({ id, events }) =>
  events.flatMap((event) =>
    event.pages.flatMap(({ commands }) =>
      commands.flatMap((command) =>
        command.type === "transferPlayer" ? [{ event, from: id, to: command }] : [],
      ),
    ),
  ),
);

test("going back through a door leads to the door that the player came from", () => {
  const farOff = ways.flatMap(({ event, from, to }) => {
    const waysBack = ways.filter((way) => way.from === to.mapId && way.to.mapId === from);
    const steps = waysBack.map((way) => Math.abs(way.event.x - to.x) + Math.abs(way.event.y - to.y));
    // Transfers with no way back are skipped; the minimum of an empty list is Infinity and would
    // count as far off. Otherwise the nearest way back may be at most two steps from the arrival
    // cell.
    return steps.length > 0 && Math.min(...steps) > 2 ? [event.id] : [];
  });
  expect(ways.length).toBeGreaterThan(20);
  expect(farOff).toEqual([]);
});

/** How far to the side of a door the player can stand: the wall there keeps them from going farther. */
const ASIDE = 1.3;

test.each(["longhouse-commons-door", "habitat-concourse-hatch", "dock-concourse-hatch"])(
  "%s can be opened from every open cell in front of it, and the cells beside it are blocked",
  (doorId) => {
    const [place] = places.filter(({ events }) => events.some(({ id }) => id === doorId));
    const door = place!.events.find(({ id }) => id === doorId)!;
    expect([-1, 1].map((side) => place!.isBlocked({ x: door.x + side, y: door.y }))).toEqual([true, true]);
    expect(place!.isBlocked({ x: door.x + 1, y: door.y - 1 })).toBe(false);
    // The farthest standing point is 1.3 cells aside and one row away, about 1.64 cells from the
    // door.
    expect(Math.hypot(ASIDE, 1)).toBeLessThan(door.interactionRange);
  },
);
