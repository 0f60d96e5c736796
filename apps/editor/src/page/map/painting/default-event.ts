import { NEW_DIALOGUE } from "@halvane/shared/events/placeholder-message";
import { type Cell, mapIndex } from "@halvane/shared/maps/cells";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { newEvent } from "../../events/event-records";

/** Matches the names of tiles that characters can talk across. */
const COUNTER = /\b(checkout|counter|desk|market produce|stall|table|workbench|worktop)\b/i;
const DEEPEST_COUNTER = 2;
const SIDES = [
  [0, 1],
  [0, -1],
  [1, 0],
  [-1, 0],
] as const;
/** Extra reach in cells, because characters rarely stand exactly in the middle of a cell. */
const PLAY = 0.25;

/**
 * Creates an event that already says something, so that authors can try it at once. Players can talk to it across a
 * counter.
 */
export function createDefaultEvent(map: GameMap, cell: Cell, tileset: Tileset | undefined): MapEvent {
  const event = newEvent(cell, [{ type: "showText", speaker: "", text: NEW_DIALOGUE }]);
  const customer = tileset ? cellsToCustomer(map, cell, tileset) : 0;
  return { ...event, interactionRange: Math.max(event.interactionRange, customer + PLAY) };
}

/** The distance to a customer on the other side of a counter, or 0 if players can stand right in front. */
function cellsToCustomer(map: GameMap, { x, y }: Cell, tileset: Tileset): number {
  const { tiles } = tilesetLookup(tileset);
  const isCounter = (cell: number) =>
    map.layers.some(({ data }) => COUNTER.test(tiles[data[cell] ?? -1]?.name ?? ""));
  const isOnCounter = isCounter(mapIndex(map, x, y));
  const liesAtFrontEdge = isOnCounter && map.collision[mapIndex(map, x, y + 1)] === false;
  if (liesAtFrontEdge) return 0;
  const distances = SIDES.map(([across, down]) => {
    const cellAfter = (steps: number) => mapIndex(map, x + across * steps, y + down * steps);
    const isOpen = (steps: number) => map.collision[cellAfter(steps)] === false;
    // Players reach an event on a counter across its depth, not along its length.
    const deepest = isOnCounter && across ? DEEPEST_COUNTER - 1 : DEEPEST_COUNTER;
    let steps = 1;
    // Market stalls are open behind their goods.
    while (steps <= deepest && isCounter(cellAfter(steps)) && (steps === 1 || !isOpen(steps))) steps += 1;
    return steps > 1 && isOpen(steps) && !isOpen(steps - 1) ? steps : 0;
  });
  return Math.max(...distances);
}
