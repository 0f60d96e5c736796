import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import { type Cell, mapIndex } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellUnder, feetOf } from "../core/cell-under";
import { cellOfEvent, walksAbout } from "../systems/events/ways/event-cells";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";
import { putPlayer } from "./spawning";

/**
 * After this many reachable cells, the search stops: the player isn't trapped. The limit keeps the search fast on
 * large maps, because it runs before every event.
 */
const ROOMY_CELLS = 4000;

interface Transfers {
  /** Map id → cells where the player can arrive. */
  arrivals: Map<string, Cell[]>;
  /** Events that transfer the player. */
  exits: Set<MapEvent>;
}

const transfersByBundle = new WeakMap<ProjectBundle, Transfers>();

/** Whether the player can walk from this place to an exit of the map, or to a cell where players arrive. */
export function hasWayOut(scene: GameScene, place: Readonly<Point> = scene.state.playerPosition): boolean {
  const map = currentMap(scene);
  const ends = waysOut(scene, map);
  if (ends.size === 0) return false;
  let count = 0;
  for (const cell of cellsInReach(map, openGround(scene, map), [cellUnder(map, feetOf(map, place))])) {
    count += 1;
    if (ends.has(cell) || count > ROOMY_CELLS) return true;
  }
  return false;
}

/**
 * Frees a player whom an update of the game has trapped: moves them to the nearest cell that can be reached from a
 * place where players arrive.
 */
export function freeTrappedPlayer(scene: GameScene): void {
  if (hasWayOut(scene)) return;
  const map = currentMap(scene);
  const { x, y } = scene.state.playerPosition;
  let nearest: Cell | undefined;
  let shortest = Number.POSITIVE_INFINITY;
  const isOpen = openGround(scene, map);
  for (const cell of cellsInReach(map, isOpen, arrivalCells(scene, map).filter(isOpen))) {
    const place = { x: cell % map.width, y: Math.floor(cell / map.width) };
    const distance = Math.hypot(place.x - Math.round(x), place.y - Math.round(y));
    if (distance >= shortest) continue;
    shortest = distance;
    nearest = place;
  }
  if (nearest) putPlayer(scene, nearest);
}

/** Yields the reachable cells, the nearest first, so that a search can stop early on large maps. */
function* cellsInReach(
  map: GameMap,
  isOpen: (cell: number) => boolean,
  starts: readonly number[],
): Generator<number> {
  const reached = new Set(starts);
  for (const cell of reached) {
    yield cell;
    for (const next of neighbors(map, cell)) if (isOpen(next)) reached.add(next);
  }
}

/** The cells where players arrive, and those on and next to exits. */
function waysOut(scene: GameScene, map: GameMap): Set<number> {
  const { exits } = transfersOf(scene.bundle);
  const ends = new Set(arrivalCells(scene, map));
  for (const event of map.events) {
    if (!exits.has(event)) continue;
    const cell = mapIndex(map, event.x, event.y);
    ends.add(cell);
    for (const next of neighbors(map, cell)) ends.add(next);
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
  /** Records where transfers lead. Returns whether the commands contain a transfer. */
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
  // Common events count too: a plugin may call them.
  for (const { commands } of commonEvents) note(commands);
  const exits = maps
    .flatMap(({ events }) => events)
    .filter(({ pages }) => pages.map(({ commands }) => note(commands)).includes(true));
  const transfers = { arrivals, exits: new Set(exits) };
  transfersByBundle.set(bundle, transfers);
  return transfers;
}

/**
 * Returns a function that tells whether a cell can be walked through. It reads the events' pages, not their bodies:
 * an arena battle disables the bodies, and a body changes one frame after its page.
 */
function openGround({ world, eventSystem }: GameScene, map: GameMap): (cell: number) => boolean {
  const firm = world.eventVisuals.filter((visual) => {
    const { event } = visual;
    return event.pages[eventSystem.activePageIndex(event)]?.collision && !walksAbout(world, visual);
  });
  const taken = new Set(
    firm.map((visual) => {
      const { x, y } = cellOfEvent(map, visual);
      return mapIndex(map, x, y);
    }),
  );
  return (cell) => !map.collision[cell] && !taken.has(cell);
}

function neighbors(map: GameMap, cell: number): number[] {
  const x = cell % map.width;
  const y = Math.floor(cell / map.width);
  return [
    mapIndex(map, x - 1, y),
    mapIndex(map, x + 1, y),
    mapIndex(map, x, y - 1),
    mapIndex(map, x, y + 1),
  ].filter((next) => next >= 0);
}
