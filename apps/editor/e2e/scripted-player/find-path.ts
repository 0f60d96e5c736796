import { mapIndex } from "@halvane/shared/maps/cells";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { scene } from "./running-game";

type Cell = readonly [column: number, row: number];

const STEPS: readonly Cell[] = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
];

type CellTest = (column: number, row: number) => boolean;

/**
 * Returns a function that checks whether a cell is blocked by collision, an event or a character. Events for which
 * `givesWay` returns true don't block.
 */
function blockedCells(givesWay: (event: MapEvent) => boolean): CellTest {
  const { map, world } = scene();
  const taken = new Set(
    world.eventVisuals
      .filter(({ event, pageIndex }) => event.pages[pageIndex]?.collision && !givesWay(event))
      .map(({ object }) =>
        mapIndex(
          map!,
          Math.round(object.x / map!.tileWidth - 0.5),
          Math.round(object.y / map!.tileHeight - 1),
        ),
      ),
  );
  return (column, row) => {
    const cell = mapIndex(map!, column, row);
    return cell < 0 || map!.collision[cell] === true || taken.has(cell);
  };
}

/** The open cell nearest to the player. */
function cellOfPlayer(isBlocked: CellTest): Cell {
  const { x, y } = scene().state.playerPosition;
  const distance = ([column, row]: Cell) => Math.hypot(column - x, row - y);
  const around = [Math.floor(x), Math.ceil(x)].flatMap((column) =>
    [Math.floor(y), Math.ceil(y)].map((row): Cell => [column, row]),
  );
  const [nearest] = around.sort((one, other) => distance(one) - distance(other));
  return around.find((cell) => !isBlocked(...cell)) ?? nearest!;
}

const hurts = ([column, row]: Cell) => {
  const { map, terrain } = scene();
  return terrain.at((column + 0.5) * map!.tileWidth, (row + 1) * map!.tileHeight).damage > 0;
};

const opens = ({ pages }: MapEvent) => pages.some(({ collision }) => !collision);

/**
 * Finds the shortest path to a matching cell: around spikes if possible, and through closed doors only if necessary.
 * Undefined if there is none.
 */
export function findPath(isThere: CellTest): Cell[] | undefined {
  return (
    findShortestPath(
      isThere,
      blockedCells(() => false),
      hurts,
    ) ??
    findShortestPath(isThere, blockedCells(opens), hurts) ??
    findShortestPath(isThere, blockedCells(opens), () => false)
  );
}

/** Whether something in the cell has to be opened first. */
export const hasToBeOpened = (cell: Cell) => blockedCells(() => false)(...cell);

function findShortestPath(
  isThere: CellTest,
  isBlocked: CellTest,
  avoids: (cell: Cell) => boolean,
): Cell[] | undefined {
  const start = cellOfPlayer(isBlocked);
  const cameFrom = new Map<string, Cell | undefined>([[`${start}`, undefined]]);
  const found = [start];
  for (const cell of found) {
    const [column, row] = cell;
    if (isThere(column, row)) {
      const path: Cell[] = [];
      for (let at: Cell | undefined = cell; at; at = cameFrom.get(`${at}`)) path.unshift(at);
      return path;
    }
    for (const [right, down] of STEPS) {
      const next: Cell = [column + right, row + down];
      if (cameFrom.has(`${next}`) || isBlocked(...next) || avoids(next)) continue;
      cameFrom.set(`${next}`, cell);
      found.push(next);
    }
  }
  return undefined;
}
