import type { Cell } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { eventAt } from "./event-meant";

/**
 * The cell, where it has no event yet, else the next one without: nobody would see one event behind another. The pointer
 * may have rested there since a larger map was on show.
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

/** From the start to the end, and then back from there to the beginning. */
function outwards(start: number, length: number): number[] {
  const places = [...Array(length).keys()];
  return [...places.slice(start), ...places.slice(0, start).reverse()];
}
