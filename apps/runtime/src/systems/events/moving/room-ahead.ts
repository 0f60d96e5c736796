import { type Cell, isSameCell } from "@halvane/shared/maps/cells";
import { DIRECTION_VECTORS_8 } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellOf } from "../../../core/cell-under";
import { entryBody, type GameWorld, type RuntimeEventVisual } from "../../../core/game-world";
import { isWall } from "../../movement/walls";
import { isSomebody } from "../showing/event-appearance";
import { isPassage, isWayOut } from "../ways/closed-ways";
import { cellOfEvent, countSteps, isTaken, standsFirm } from "../ways/event-cells";
import type { MoveRoute, MoveRouteEntry } from "./move-route";

/** A character or object that a move route moves. */
export interface Led {
  route: MoveRoute;
  feet: Readonly<Point>;
  /** Undefined for the player. */
  visual: RuntimeEventVisual | undefined;
}

const PLAYER = "player";
/** If two movers walk towards each other, both stop. Route → the other mover: "player" or an event id. */
const met = new WeakMap<MoveRoute, string>();
/** Route → the cell where its mover started. */
const starts = new WeakMap<MoveRoute, Cell>();

/**
 * Returns a point just ahead of the mover. Movers stop with their feet in the middle of a cell's lower edge, and from
 * there this point is already in the next cell.
 */
export function stepAhead({ tileWidth, tileHeight }: GameMap, { feet, route }: Omit<Led, "visual">): Point {
  const { x, y } = route.ahead;
  const distance = x !== 0 ? tileWidth / 2 + 1 : y < 0 ? tileHeight : 2;
  const share = Math.min(1, distance / Math.max(1, Math.hypot(x, y)));
  return { x: feet.x + share * x, y: feet.y + share * y };
}

/**
 * Whether something blocks the next step of a move route. Objects such as stones stop before anything solid.
 * Characters only stop if they would end on the same cell, or if two walk towards each other. Otherwise they walk
 * through each other, so that everyone arrives where the scene needs them. No mover stops on an occupied cell, or
 * where it would block the player's way.
 */
export function isHeldUp(map: GameMap, world: GameWorld, led: Led): boolean {
  const { route, feet, visual } = led;
  if (!route.options.skipIfBlocked || route.options.repeat) return false;
  const here = cellOf(map, feet);
  startOf(map, led);
  const next = cellOf(map, stepAhead(map, led));
  if (isSameCell(here, next)) return false;
  if (!visual) return world.eventVisuals.some((other) => isMet(map, world, led, other, next));
  if (!entryBody(visual.object)?.enable) return false;

  const isStone = !isSomebody(world, visual);
  const isSomebodyOn = (cell: Readonly<Cell>) =>
    willPlayerStandOn(map, world, cell) ||
    world.eventVisuals.some(
      (other) => other !== visual && willStandOn(map, world, other, cell) && isSomebody(world, other),
    );
  const staysBefore = () => isStone || (route.isLastMove && isOn(map, endOf(map, led, isSomebodyOn), here));
  const barsWay = (cell: Readonly<Cell>) =>
    isPassage(map, world, cell) || (!isStone && standsAtDoor(map, world, cell, visual));
  if (world.player && isOn(map, world.player, next)) {
    const entry = world.moveRoutes.get(PLAYER);
    const meets = met.get(route) === PLAYER || comesTowards(map, led, world.player, entry);
    const stays = willPlayerStandOn(map, world, next) && staysBefore();
    return (stays || meets) && !barsWay(here) && !isTaken(map, world, here, visual);
  }
  const isInWay = (other: RuntimeEventVisual) =>
    other !== visual &&
    ((willStandOn(map, world, other, next) && (isStone || isSomebody(world, other)) && staysBefore()) ||
      isMet(map, world, led, other, next));
  return world.eventVisuals.some(isInWay) && (isStone || !barsWay(here) || barsWay(next));
}

function isOn(map: GameMap, feet: Readonly<Point>, cell: Readonly<Cell>): boolean {
  return isSameCell(cellOf(map, feet), cell);
}

/** Returns the end of the current step: the last free position before a wall. */
function endOf(
  map: GameMap,
  { feet, route }: Omit<Led, "visual">,
  isTakenThen: (cell: Readonly<Cell>) => boolean = () => false,
): Readonly<Point> {
  const { x, y } = route.ahead;
  const cells = Math.ceil(Math.max(Math.abs(x) / map.tileWidth, Math.abs(y) / map.tileHeight));
  let end = feet;
  for (let cell = 1; cell <= cells; cell += 1) {
    const next = { x: feet.x + (x * cell) / cells, y: feet.y + (y * cell) / cells };
    if (isWall(map, next.x, next.y)) break;
    if (!isTakenThen(cellOf(map, next))) end = next;
  }
  return end;
}

function startOf(map: GameMap, { feet, route }: Omit<Led, "visual">): Readonly<Cell> {
  const start = starts.get(route) ?? cellOf(map, feet);
  starts.set(route, start);
  return start;
}

function willPlayerStandOn(map: GameMap, { player, moveRoutes }: GameWorld, cell: Readonly<Cell>): boolean {
  const route = moveRoutes.get(PLAYER)?.route;
  return player !== undefined && isOn(map, route ? endOf(map, { feet: player, route }) : player, cell);
}

/** Whether a solid event will be on the cell once it has stopped moving. Events on a repeating route never stop. */
function willStandOn(
  map: GameMap,
  world: GameWorld,
  other: RuntimeEventVisual,
  cell: Readonly<Cell>,
): boolean {
  const feet = other.object;
  const route = world.moveRoutes.get(other.event.id)?.route;
  if (!route) return isOn(map, feet, cell) && standsFirm(world, other);
  return (
    !route.options.repeat &&
    entryBody(other.object)?.enable === true &&
    isOn(map, endOf(map, { feet, route }), cell)
  );
}

/**
 * Whether another mover comes towards this one and is on the cell or about to step onto it. Also true if that mover
 * has already stopped there for this one.
 */
function isMet(
  map: GameMap,
  world: GameWorld,
  led: Led,
  other: RuntimeEventVisual,
  cell: Readonly<Cell>,
): boolean {
  const { route, visual } = led;
  if (!entryBody(other.object)?.enable) return false;
  const feet = other.object;
  const isThere = isOn(map, feet, cell);
  if (isThere && met.get(route) === other.event.id) return true;
  const entry = world.moveRoutes.get(other.event.id);
  if (!entry || !comesTowards(map, led, feet, entry)) return false;
  if (!isThere && !isOn(map, stepAhead(map, { feet, route: entry.route }), cell)) return false;
  met.set(entry.route, visual?.event.id ?? PLAYER);
  return true;
}

/**
 * Whether another mover comes towards this one. Movers that started on neighboring cells don't count: they swap
 * places.
 */
function comesTowards(
  map: GameMap,
  led: Led,
  feet: Readonly<Point>,
  other: MoveRouteEntry | undefined,
): boolean {
  if (!other || other.route.options.repeat) return false;
  const { ahead } = led.route;
  const way = DIRECTION_VECTORS_8[other.target.direction];
  const isOpposite = ahead.x * way.x + ahead.y * way.y < 0;
  return isOpposite && countSteps(startOf(map, led), startOf(map, { feet, route: other.route })) > 1;
}

function standsAtDoor(
  map: GameMap,
  world: GameWorld,
  cell: Readonly<Cell>,
  visual: RuntimeEventVisual,
): boolean {
  return world.eventVisuals.some(
    (other) => other !== visual && countSteps(cellOfEvent(map, other), cell) <= 1 && isWayOut(world, other),
  );
}
