import type { Cell } from "@halvane/shared/maps/cells";
import { differingRange } from "@halvane/shared/maps/copied-cells";
import type { GameMap } from "@halvane/shared/model/maps";

/**
 * The cells that differ between two versions of a map, and those where an event was added, moved or removed. The new
 * cell of a moved event comes before its old one.
 */
export function* changedCells(before: GameMap, after: GameMap): Iterable<Cell> {
  const earlierLists = cellLists(before);
  for (const [name, cells] of cellLists(after)) {
    const earlier = earlierLists.get(name);
    if (!earlier || earlier === cells) continue;
    const { start, end } = differingRange(earlier, cells);
    for (let index = start; index < end; index += 1) {
      if (cells[index] !== earlier[index]) {
        yield { x: index % after.width, y: Math.floor(index / after.width) };
      }
    }
  }
  if (before.events === after.events) return;
  const places = [before, after].map(
    ({ events }) => new Set(events.map(({ id, x, y }) => `${id} ${x} ${y}`)),
  );
  for (const { id, x, y } of [...after.events, ...before.events]) {
    if (!places.every((known) => known.has(`${id} ${x} ${y}`))) yield { x, y };
  }
}

const cellLists = ({ layers, collision, regions }: GameMap) =>
  new Map<string, readonly unknown[]>([
    ...layers.map(({ id, data }) => [`layer ${id}`, data] as const),
    ["collision", collision],
    ["regions", regions],
  ]);
