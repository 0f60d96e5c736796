import { visitCommands } from "@halvane/shared/events/visit-commands";
import { type Cell, mapIndex } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { CommandOfType } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellUnder } from "../core/cell-under";
import { nearestOpenCell } from "../core/nearest-place";
import { cellOfEvent, walksAbout } from "../systems/events/event-cells";
import { answersPlayer } from "../systems/events/event-triggers";
import { followPlayer } from "./camera";
import type { GameScene } from "./game-scene";
import { currentMap, feetOf } from "./places";
import { createFollowers } from "./spawning";

/** Whoever has so much room isn't shut in. Every scene asks before it begins, also on the largest maps. */
const ROOMY_CELLS = 4000;

type Transfer = CommandOfType<"transferPlayer">;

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

/** Nothing answers the player wherever he can walk. */
export function isAlone(scene: GameScene): boolean {
  const map = currentMap(scene);
  const reached = cellsInReach(scene, scene.state.playerPosition);
  return scene.world.eventVisuals.every((visual) => {
    const { x, y } = cellOfEvent(map, visual);
    const cell = mapIndex(map, x, y);
    return !answersPlayer(visual) || [cell, ...neighbours(map, cell)].every((near) => !reached.has(near));
  });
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

/** Puts the player on the nearest cell from which there is a way out, or at least no wall. */
export function leadOut(scene: GameScene): void {
  const { state, world } = scene;
  const map = currentMap(scene);
  const { x, y } = state.playerPosition;
  const from = { x: Math.round(x), y: Math.round(y) };
  state.playerPosition = nearestWithWayOut(scene, map, from) ?? nearestOpenCell(map, from);
  const feet = feetOf(map, state.playerPosition);
  world.player?.setPosition(feet.x, feet.y);
  createFollowers(scene);
  followPlayer(scene);
}

function nearestWithWayOut(scene: GameScene, map: GameMap, from: Readonly<Cell>): Cell | undefined {
  const isTaken = takenCells(scene, map);
  const isOpen = (cell: number) => !map.collision[cell] && !isTaken.has(cell);
  const reached = new Set([...waysOut(scene, map)].filter(isOpen));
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
function waysOut({ bundle }: GameScene, map: GameMap): Set<number> {
  const { arrivals, exits } = transfersOf(bundle);
  const ends = new Set((arrivals.get(map.id) ?? []).map(({ x, y }) => mapIndex(map, x, y)));
  for (const event of map.events) {
    if (!exits.has(event)) continue;
    const cell = mapIndex(map, event.x, event.y);
    ends.add(cell);
    for (const next of neighbours(map, cell)) ends.add(next);
  }
  ends.delete(-1);
  return ends;
}

function transfersOf(bundle: ProjectBundle): Transfers {
  const known = transfersByBundle.get(bundle);
  if (known) return known;
  const { startingMapId, startingPosition } = bundle.manifest.settings;
  const arrivals = new Map([[startingMapId, [startingPosition]]]);
  const exits = new Set<MapEvent>();
  const note = ({ mapId, x, y }: Transfer) => {
    const cells = arrivals.get(mapId) ?? [];
    cells.push({ x, y });
    arrivals.set(mapId, cells);
  };
  for (const event of bundle.maps.flatMap(({ events }) => events)) {
    for (const { commands } of event.pages) {
      visitCommands(commands, (command) => {
        if (command.type !== "transferPlayer") return;
        exits.add(event);
        note(command);
      });
    }
  }
  for (const { commands } of bundle.commonEvents) {
    visitCommands(commands, (command) => {
      if (command.type === "transferPlayer") note(command);
    });
  }
  const transfers = { arrivals, exits };
  transfersByBundle.set(bundle, transfers);
  return transfers;
}

/** By whom the player couldn't pass. While he fights in an arena, their bodies are out of its way. */
function takenCells({ world }: GameScene, map: GameMap): Set<number> {
  const firm = world.eventVisuals.filter(
    (visual) => visual.event.pages[visual.pageIndex]?.collision && !walksAbout(world, visual),
  );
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
