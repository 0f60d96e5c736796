import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import { type Cell, mapIndex } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellUnder } from "../core/cell-under";
import { cellOfEvent, walksAbout } from "../systems/events/ways/event-cells";
import type { GameScene } from "./game-scene";
import { currentMap, feetOf } from "./places";
import { putPlayer } from "./spawning";

/** Whoever has so much room isn't shut in. Every scene asks before it begins, also on the largest maps. */
const ROOMY_CELLS = 4000;

interface Transfers {
  /** Where the player can come to a map. */
  arrivals: Map<string, Cell[]>;
  /** The events that lead him on. */
  exits: Set<MapEvent>;
}

const transfersByBundle = new WeakMap<ProjectBundle, Transfers>();

/** Whether the player can walk from his place to one where he could also arrive, or to one that leads him on. */
export function hasWayOut(scene: GameScene, place: Readonly<Point> = scene.state.playerPosition): boolean {
  const ends = waysOut(scene, currentMap(scene));
  if (ends.size === 0) return false;
  const reached = cellsInReach(scene, place, ends);
  return reached.size > ROOMY_CELLS || [...reached].some((cell) => ends.has(cell));
}

/** No more of them than matter, and none beyond `ends`. */
function cellsInReach(
  scene: GameScene,
  place: Readonly<Point>,
  ends?: ReadonlySet<number>,
): ReadonlySet<number> {
  const map = currentMap(scene);
  const isTaken = takenCells(scene, map);
  const reached = new Set([cellUnder(map, feetOf(map, place))]);
  for (const cell of reached) {
    if (ends?.has(cell) || reached.size > ROOMY_CELLS) break;
    for (const next of neighbours(map, cell))
      if (!map.collision[next] && !isTaken.has(next)) reached.add(next);
  }
  return reached;
}

/** Whom a new version of the game has shut in comes to the nearest cell from which there is a way out. */
export function keepWayOut(scene: GameScene): void {
  if (hasWayOut(scene)) return;
  const map = currentMap(scene);
  const { x, y } = scene.state.playerPosition;
  const from = { x: Math.round(x), y: Math.round(y) };
  const place = nearestWithWayOut(scene, map, from);
  if (place) putPlayer(scene, place);
}

function nearestWithWayOut(scene: GameScene, map: GameMap, from: Readonly<Cell>): Cell | undefined {
  const isTaken = takenCells(scene, map);
  const isOpen = (cell: number) => !map.collision[cell] && !isTaken.has(cell);
  // Whoever arrives there gets on.
  const reached = new Set(arrivalCells(scene, map).filter(isOpen));
  let nearest: Cell | undefined;
  let shortest = Number.POSITIVE_INFINITY;
  for (const cell of reached) {
    for (const next of neighbours(map, cell)) if (isOpen(next)) reached.add(next);
    const place = { x: cell % map.width, y: Math.floor(cell / map.width) };
    const distance = (place.x - from.x) ** 2 + (place.y - from.y) ** 2;
    if (distance >= shortest) continue;
    shortest = distance;
    nearest = place;
  }
  return nearest;
}

/** The cells where the player can arrive, and those on and beside what leads him on. */
function waysOut(scene: GameScene, map: GameMap): Set<number> {
  const { exits } = transfersOf(scene.bundle);
  const ends = new Set(arrivalCells(scene, map));
  for (const event of map.events) {
    if (!exits.has(event)) continue;
    const cell = mapIndex(map, event.x, event.y);
    ends.add(cell);
    for (const next of neighbours(map, cell)) ends.add(next);
  }
  return ends;
}

function arrivalCells({ bundle }: GameScene, map: GameMap): number[] {
  const places = transfersOf(bundle).arrivals.get(map.id) ?? [];
  return places.map(({ x, y }) => mapIndex(map, x, y)).filter((cell) => cell >= 0);
}

function transfersOf(bundle: ProjectBundle): Transfers {
  const known = transfersByBundle.get(bundle);
  if (known) return known;
  const { maps, commonEvents, manifest } = bundle;
  const { startingMapId, startingPosition } = manifest.settings;
  const arrivals = new Map([[startingMapId, [startingPosition]]]);
  /** Whether the commands lead the player anywhere. */
  const note = (commands: readonly EventCommand[]): boolean => {
    let leadsOn = false;
    visitCalledCommands(commands, commonEvents, (command) => {
      if (command.type !== "transferPlayer") return;
      const { mapId, x, y } = command;
      arrivals.set(mapId, [...(arrivals.get(mapId) ?? []), { x, y }]);
      leadsOn = true;
    });
    return leadsOn;
  };
  // A plugin may call them.
  for (const { commands } of commonEvents) note(commands);
  const exits = maps
    .flatMap(({ events }) => events)
    .filter(({ pages }) => pages.map(({ commands }) => note(commands)).includes(true));
  const transfers = { arrivals, exits: new Set(exits) };
  transfersByBundle.set(bundle, transfers);
  return transfers;
}

/**
 * By whom the player couldn't pass. Their pages tell it, not their bodies: these are out of the way of a fight in an
 * arena, and learn only with the next frame what an event has just changed.
 */
function takenCells({ world, eventSystem }: GameScene, map: GameMap): Set<number> {
  const firm = world.eventVisuals.filter((visual) => {
    const { event } = visual;
    return event.pages[eventSystem.activePageIndex(event)]?.collision && !walksAbout(world, visual);
  });
  return new Set(
    firm.map((visual) => {
      const { x, y } = cellOfEvent(map, visual);
      return mapIndex(map, x, y);
    }),
  );
}

function neighbours(map: GameMap, cell: number): number[] {
  const x = cell % map.width;
  const y = Math.floor(cell / map.width);
  return [
    mapIndex(map, x - 1, y),
    mapIndex(map, x + 1, y),
    mapIndex(map, x, y - 1),
    mapIndex(map, x, y + 1),
  ].filter((next) => next >= 0);
}
