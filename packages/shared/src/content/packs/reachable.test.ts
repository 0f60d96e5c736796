/*
 * Checks for each pack that the player can get to the events on its maps. Every pack is expanded,
 * its starting point and the targets of its transfers are collected, and each of these cells
 * becomes a test case together with its map.
 */
import { expect, test } from "vitest";
import { unreachableEvents } from "../../fixtures/unreachable-events";
import { mapIndex } from "../../maps/cells";
import type { GameMap } from "../../model/maps";
import { expandGenrePack } from "./expand-pack";
import type { GenrePack } from "./pack-record";
import { PACKS } from "./registry";
import type { MapPlace } from "./world-specs";

/** Doors with furniture directly in front of them. The player opens them from the cell beside the furniture. */
const USED_FROM_A_CORNER = ["stamp-sci-fi-hydroponics-door", "stamp-sci-fi-observation-deck-door"];

/** The cells where the player arrives on a pack's maps. */
function arrivals({ startingPoint }: GenrePack, maps: readonly GameMap[]): MapPlace[] {
  const commands = maps.flatMap(({ events }) =>
    events.flatMap(({ pages }) => pages.flatMap((page) => page.commands)),
  );
  const targets = commands.flatMap((command) => (command.type === "transferPlayer" ? [command] : []));
  return [...(startingPoint ? [startingPoint] : []), ...targets];
}

/**
 * Runs while the file loads, because `test.each` needs its cases before the tests start.
 */
const places = PACKS.flatMap((pack) => {
  const { maps } = expandGenrePack(pack);
  // The `!` relies on each target's map belonging to the same pack as the transfer.
  return arrivals(pack, maps).map((place) => ({ ...place, map: maps.find(({ id }) => id === place.mapId)! }));
});

test.each(places)("everything on $mapId can be reached from $x,$y", ({ map, x, y }) => {
  expect(map.collision[mapIndex(map, x, y)]).toBe(false);
  expect(map.events.filter((event) => event.x === x && event.y === y)).toEqual([]);
  expect(unreachableEvents(map, x, y).filter((id) => !USED_FROM_A_CORNER.includes(id))).toEqual([]);
});
