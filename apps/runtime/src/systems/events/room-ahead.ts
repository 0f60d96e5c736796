import type { Cell } from "@halvane/shared/maps/cells";
import { DIRECTION_VECTORS_8 } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellOf } from "../../core/cell-under";
import { entryBody, type GameWorld, type RuntimeEventVisual } from "../../core/game-world";
import { canWalk } from "./event-appearance";
import { cellOfEvent, countSteps, feetOfEvent, standsFirm } from "./event-cells";
import { leadsOn } from "./guards";
import type { MoveRouteEntry } from "./move-route";
import { isPassage } from "./passages";

/** Whom an event leads on; without a visual, the player. */
export interface Led {
  entry: MoveRouteEntry;
  visual: RuntimeEventVisual | undefined;
  here: Cell;
  /** Into which he is about to step. */
  next: Cell;
}

const NOWHERE: Readonly<Point> = { x: 0, y: 0 };

/**
 * Whether somebody stands where an event leads somebody else. A stone stops before all that is solid. People stop where
 * their way would end on each other, or where they meet; else they get past, and come to where the scene needs them.
 * Whoever has stood in the player's way comes out of it in any case.
 */
export function isHeldUp(map: GameMap, world: GameWorld, led: Led): boolean {
  const { entry, visual, here, next } = led;
  const { route } = entry;
  if (!route.options.skipIfBlocked || route.options.repeat) return false;
  if (countSteps(here, next) === 0 || (visual && !entryBody(visual.object)?.enable)) return false;
  const isStone = visual !== undefined && !canWalk(world, visual);
  const isPatient = isStone || route.isLastMove;
  const barsWay = (cell: Readonly<Cell>) =>
    isPassage(map, world, cell) || (!isStone && standsAtDoor(map, world, cell, visual));
  if (visual && world.player && countSteps(cellOf(map, world.player), next) === 0) {
    return (isPatient || comesTowards(world, entry, "player")) && !barsWay(here);
  }
  const isInWay = (other: RuntimeEventVisual) =>
    other !== visual &&
    entryBody(other.object)?.enable === true &&
    (isStone || canWalk(world, other)) &&
    takesUp(map, world, other, entry, next, isPatient);
  return world.eventVisuals.some(isInWay) && (isStone || !visual || !barsWay(here) || barsWay(next));
}

function standsAtDoor(
  map: GameMap,
  { eventVisuals }: GameWorld,
  cell: Readonly<Cell>,
  visual: RuntimeEventVisual | undefined,
): boolean {
  return eventVisuals.some(
    (other) => other !== visual && countSteps(cellOfEvent(map, other), cell) <= 1 && leadsOn(other),
  );
}

/** Whether somebody stands on a cell, is on his way there, or comes from there. Whoever patrols will be gone. */
function takesUp(
  map: GameMap,
  world: GameWorld,
  other: RuntimeEventVisual,
  entry: MoveRouteEntry,
  cell: Readonly<Cell>,
  isPatient: boolean,
): boolean {
  const route = world.moveRoutes.get(other.event.id)?.route;
  if (route?.options.repeat) return false;
  const { x, y } = feetOfEvent(map, other);
  const ahead = route?.ahead ?? NOWHERE;
  const isThere = countSteps(cellOf(map, { x, y }), cell) === 0;
  const isComing = countSteps(cellOf(map, { x: x + ahead.x, y: y + ahead.y }), cell) === 0;
  if (comesTowards(world, entry, other.event.id)) return isThere || isComing;
  return isPatient && isComing && (route !== undefined || standsFirm(world, other));
}

/** Two whom events lead towards each other. */
function comesTowards({ moveRoutes }: GameWorld, { route }: MoveRouteEntry, key: string): boolean {
  const other = moveRoutes.get(key);
  if (!other || other.route.options.repeat) return false;
  const way = route.ahead;
  const back = DIRECTION_VECTORS_8[other.target.direction];
  return way.x * back.x + way.y * back.y < 0;
}
