import { expect, test } from "vitest";
import { neighbours, walkedCells } from "../../fixtures/walked-cells";
import { mapIndex } from "../../maps/cells";
import type { MapEvent } from "../../model/map-events";
import type { GameMap } from "../../model/maps";
import { expandGenrePack } from "./expand-pack";
import type { GenrePack } from "./pack-record";
import { PACKS } from "./registry";
import type { MapPlace } from "./world-specs";

/** Doors with furniture right before them: they are opened from beside it. */
const USED_FROM_A_CORNER = ["stamp-sci-fi-hydroponics-door", "stamp-sci-fi-observation-deck-door"];

const offersSomething = ({ pages }: MapEvent) =>
  pages.some(({ trigger, commands }) => trigger === "interaction" && commands.length > 0);
const standsInTheWay = ({ pages }: MapEvent) => pages[0]?.collision === true && pages[0].priority === "same";
/** An opened door, a beaten foe. */
const givesWay = ({ pages }: MapEvent) => pages.some(({ collision }) => !collision);

/** Where a pack's player comes onto its maps. */
function arrivals({ startingPoint }: GenrePack, maps: readonly GameMap[]): MapPlace[] {
  const commands = maps.flatMap(({ events }) =>
    events.flatMap(({ pages }) => pages.flatMap((page) => page.commands)),
  );
  const targets = commands.flatMap((command) => (command.type === "transferPlayer" ? [command] : []));
  return [...(startingPoint ? [startingPoint] : []), ...targets];
}

/** The events that the player can use, walking on through whatever gives way. */
function usableFrom(map: GameMap, x: number, y: number): Set<MapEvent> {
  const cellOf = (event: MapEvent) => mapIndex(map, event.x, event.y);
  const used = new Set<MapEvent>();
  for (let before = -1; before < used.size; ) {
    before = used.size;
    const obstacles = map.events.filter(
      (event) => standsInTheWay(event) && !(used.has(event) && givesWay(event)),
    );
    const blocked = new Set(obstacles.map(cellOf));
    const walked = walkedCells(map, x, y, (cell) => !map.collision[cell] && !blocked.has(cell));
    for (const event of map.events) {
      if ([cellOf(event), ...neighbours(map, cellOf(event))].some((cell) => walked.has(cell)))
        used.add(event);
    }
  }
  return used;
}

const places = PACKS.flatMap((pack) => {
  const { maps } = expandGenrePack(pack);
  return arrivals(pack, maps).map((place) => ({ ...place, map: maps.find(({ id }) => id === place.mapId)! }));
});

test.each(places)("everything on $mapId can be reached from $x,$y", ({ map, x, y }) => {
  expect(map.collision[mapIndex(map, x, y)]).toBe(false);
  expect(map.events.filter((event) => event.x === x && event.y === y)).toEqual([]);
  const usable = usableFrom(map, x, y);
  const missed = map.events.filter((event) => offersSomething(event) && !usable.has(event));
  expect(missed.map(({ id }) => id).filter((id) => !USED_FROM_A_CORNER.includes(id))).toEqual([]);
});
