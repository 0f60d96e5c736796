import type { Cell } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { eventAt } from "./event-to-select";

/**
 * Returns the given cell, or the next free one if it already has an event, because one event would hide the other.
 * The given cell may be outside the map if the pointer hasn't moved since a larger map was open.
 */
export function freeCell(map: Pick<GameMap, "width" | "height" | "events">, { x, y }: Cell): Cell {
  const wanted = { x: Math.min(x, map.width - 1), y: Math.min(y, map.height - 1) };
  for (const row of outwards(wanted.y, map.height)) {
    for (const column of outwards(wanted.x, map.width)) {
      if (!eventAt(map, { x: column, y: row })) return { x: column, y: row };
    }
  }
  return wanted;
}

/** Returns the indices from the start to the end, then those before the start, back to 0. */
function outwards(start: number, length: number): number[] {
  const places = [...Array(length).keys()];
  return [...places.slice(start), ...places.slice(0, start).reverse()];
}
