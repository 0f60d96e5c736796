import { type Cell, isSameCell, mapIndex } from "@halvane/shared/maps/cells";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellOf } from "../../../core/cell-under";
import {
  type EntitySprite,
  type EventObject,
  entryBody,
  type RuntimeEventVisual,
} from "../../../core/game-world";
import { type Box, boxesMeet, footprintOf, grown, occupiedGround } from "../../movement/action-motion";
import { isWallCell, wallBoxesIn } from "../../movement/walls";
import { barrierOf } from "../ways/closed-ways";
import { cellOfEvent, countSteps, type EventWorld, isTaken, SIDES } from "../ways/event-cells";
import { roundCorner, straightWay } from "../ways/round-corners";

/*
 * Distances between the player and events. Authors and players think in cells, so the exact position of the feet
 * within a cell doesn't matter.
 */

/** The largest gap between two bodies that count as touching. */
const CONTACT_PIXELS = 2;
/**
 * Shrinks the player's body slightly, so that a wall alongside doesn't count as an obstacle. Positions are rarely
 * whole pixels.
 */
const BRUSH_PIXELS = 0.1;
/** A giant is more than this many times as wide as the player. */
const GIANT = 1.4;
/** The cosine of the largest angle at which the player looks at an event. */
const IN_SIGHT = Math.cos(Math.PI / 3.6);
const NOWHERE: Readonly<Point> = { x: 0, y: 0 };
/** How far a thing such as a bed can extend to either side, in cells. */
const LARGEST_THING = 4;
/** How far a thing such as a bookcase can extend above its foot, in cells. */
const TALLEST_THING = 2;

export function distanceBetween(one: Readonly<Point>, other: Readonly<Point>): number {
  return Math.hypot(one.x - other.x, one.y - other.y);
}

export function standsOnCellOf(map: GameMap, player: EntitySprite, visual: RuntimeEventVisual): boolean {
  return isSameCell(cellOf(map, player), cellOfEvent(map, visual));
}

/**
 * Whether the player is on one of the four cells next to the event, next to a giant, or as close as a wide body can
 * get.
 */
export function standsBeside(map: GameMap, player: EntitySprite, visual: RuntimeEventVisual): boolean {
  return (
    countSteps(cellOf(map, player), cellOfEvent(map, visual)) === 1 ||
    standsAtGiant(map, player, visual) ||
    SIDES.some((side) => liesRightBefore(map, player, player, visual, side))
  );
}

/**
 * An event that is wider than its cell, and much wider than the player, can be reached from all cells around its
 * body.
 */
function standsAtGiant(map: GameMap, player: EntitySprite, { object }: RuntimeEventVisual): boolean {
  const own = occupiedGround(player);
  const ground = occupiedGround(object);
  const { tileWidth, tileHeight } = map;
  if (!own || !ground || ground.width <= Math.max(tileWidth, own.width * GIANT)) return false;
  const { x, y } = cellOf(map, player);
  // Half a cell more on each side than the player's own cell.
  const nearby = {
    x: (x - 0.5) * tileWidth,
    y: (y - 0.5) * tileHeight,
    width: 2 * tileWidth,
    height: 2 * tileHeight,
  };
  return boxesMeet(nearby, ground);
}

/**
 * Whether a wall is between the player and a thing. The blocked cell in front of the player can be a wall, or the
 * near part of the thing itself, for example of a bed. It is a wall if it continues beyond the thing's end, or if the
 * thing has no end nearby and open ground behind it.
 */
export function liesBehindWall(
  map: GameMap,
  world: EventWorld,
  from: Readonly<Cell>,
  thing: Readonly<Cell>,
): boolean {
  const way = { x: Math.sign(thing.x - from.x), y: Math.sign(thing.y - from.y) };
  const isOpen = (steps: number, aside: number) => {
    const cell = { x: from.x + steps * way.x + aside * way.y, y: from.y + steps * way.y + aside * way.x };
    return !isWallCell(map, cell.x, cell.y) && !isTaken(map, world, cell);
  };
  const cells = Array.from({ length: LARGEST_THING }, (_, index) => index + 1);
  const ends = [-1, 1].map((side) => cells.find((cell) => isOpen(1, side * cell) || isOpen(2, side * cell)));
  const goesOn = [-1, 1].some((side, index) => ends[index] && !isOpen(1, side * ends[index]));
  return goesOn || (ends.every((end) => end === undefined) && isOpen(3, 0));
}

/**
 * Whether a cell shows the upper part of the thing with this foot, for example of a bookcase. Such cells are open,
 * because characters can walk behind the thing. The foot can also be the other half of a thing that is two cells wide.
 */
export function isUpperPart(map: GameMap, foot: Readonly<Cell>, cell: Readonly<Cell>): boolean {
  const height = foot.y - cell.y;
  if (Math.abs(cell.x - foot.x) > 1 || height < 1 || height > TALLEST_THING) return false;
  if (!isWallCell(map, cell.x, foot.y)) return false;
  const foregrounds = map.layers.filter(({ role }) => role === "foreground");
  return [foot.x, cell.x]
    .flatMap((x) => Array.from({ length: height }, (_, row) => mapIndex(map, x, cell.y + row)))
    .every((index) => foregrounds.some(({ data }) => data[index]! >= 0));
}

/** Whether the event is in front of the player rather than to the side, as seen from the middle of the body. */
export function looksAt(player: EntitySprite, way: Readonly<Point>, { object }: RuntimeEventVisual): boolean {
  const own = middleOf(player);
  const other = middleOf(object);
  const x = other.x - own.x;
  const y = other.y - own.y;
  return x * way.x + y * way.y > Math.hypot(x, y) * IN_SIGHT;
}

function middleOf(object: EventObject): Point {
  const ground = occupiedGround(object);
  return ground ? { x: ground.x + ground.width / 2, y: ground.y + ground.height / 2 } : object;
}

/** The direction in which the player walks, even against an obstacle. Zero while standing. */
export function walkingWay(player: EntitySprite): Readonly<Point> {
  return entryBody(player)?.velocity ?? NOWHERE;
}

/** Whether the two bodies touch, whatever their size. */
export function restsAgainst(player: EntitySprite, { object }: RuntimeEventVisual): boolean {
  const own = entryBody(player);
  const other = entryBody(object);
  return (
    own !== null &&
    other?.enable === true &&
    Math.max(own.left, other.left) - Math.min(own.right, other.right) <= CONTACT_PIXELS &&
    Math.max(own.top, other.top) - Math.min(own.bottom, other.bottom) <= CONTACT_PIXELS
  );
}

/**
 * Whether the player walks against the event's cell and is stopped by a wall or by the event itself, for example at a
 * door in a wall or in a narrow doorway. The feet may be lower than the cell if the middle of the body is level with
 * it.
 */
export function walksAgainst(
  map: GameMap,
  world: EventWorld,
  player: EntitySprite,
  visual: RuntimeEventVisual,
): boolean {
  const way = walkingWay(player);
  const places = placesOf(map, player, visual);
  return SIDES.some(
    (side) =>
      side.x * way.x + side.y * way.y > 0 &&
      places.some((from) => liesRightBefore(map, player, from, visual, side)) &&
      isHeld(
        map,
        player,
        side,
        [occupiedGround(visual.object) ?? [], barrierOf(map, world, visual) ?? []].flat(),
      ) &&
      !stepsOn(map, world, player, visual, side),
  );
}

/**
 * Returns the positions to check from: the feet, and also the middle of the body if the event's cell is blocked or
 * the middle is on it. At the map's left or right edge, where the player can't go further, the top of the body counts
 * too.
 */
function placesOf(map: GameMap, player: EntitySprite, visual: RuntimeEventVisual): Readonly<Point>[] {
  const ground = occupiedGround(player);
  if (!ground || ground.height > map.tileHeight) return [player];
  const middle = { x: player.x, y: ground.y + ground.height / 2 };
  const { x, y } = cellOfEvent(map, visual);
  if (x === 0 || x === map.width - 1) return [player, middle, { x: player.x, y: ground.y + CONTACT_PIXELS }];
  const isClosed = isWallCell(map, x, y) || occupiedGround(visual.object) !== undefined;
  return isClosed || isSameCell(cellOf(map, middle), { x, y }) ? [player, middle] : [player];
}

/** Whether the player only touches a corner, and can slide past the event or onto its cell. */
function stepsOn(
  map: GameMap,
  world: EventWorld,
  player: EntitySprite,
  visual: RuntimeEventVisual,
  side: Readonly<Point>,
): boolean {
  const { body, x, y } = player;
  const way = straightWay(walkingWay(player));
  if (!body || !("sourceWidth" in body) || way?.x !== side.x || way.y !== side.y) return false;
  const aside = roundCorner(map, world, footprintOf(player, body), way)?.aside;
  if (!aside) return false;
  const next = cellOf(map, { x: x + aside.x, y: y + aside.y });
  return [cellOf(map, player), cellOfEvent(map, visual)].some((cell) =>
    side.x === 0 ? cell.x === next.x : cell.y === next.y,
  );
}

/**
 * Whether the event's cell is one of those between the player's position and the ground right in front of the body.
 */
function liesRightBefore(
  map: GameMap,
  player: EntitySprite,
  from: Readonly<Point>,
  visual: RuntimeEventVisual,
  side: Readonly<Point>,
): boolean {
  const next = nextGround(player, side);
  if (!next) return false;
  const near = cellOf(map, from);
  const far = cellOf(map, {
    x: side.x === 0 ? from.x : side.x < 0 ? next.x : next.x + next.width,
    y: side.y === 0 ? from.y : side.y < 0 ? next.y : next.y + next.height,
  });
  const { x, y } = cellOfEvent(map, visual);
  return isBetween(x, near.x, far.x) && isBetween(y, near.y, far.y);
}

function isBetween(value: number, one: number, other: number): boolean {
  return value >= Math.min(one, other) && value <= Math.max(one, other);
}

function isHeld(map: GameMap, player: EntitySprite, side: Readonly<Point>, things: readonly Box[]): boolean {
  const next = nextGround(player, side);
  if (!next) return false;
  const { width, height, tileWidth, tileHeight } = map;
  return (
    next.x < 0 ||
    next.y < 0 ||
    next.x + next.width > width * tileWidth ||
    next.y + next.height > height * tileHeight ||
    [...wallBoxesIn(map, next), ...things].some((obstacle) => boxesMeet(next, obstacle))
  );
}

/** The ground under the player's body after a small step. */
function nextGround(player: EntitySprite, side: Readonly<Point>): Box | undefined {
  const { body } = player;
  if (!body || !("sourceWidth" in body)) return undefined;
  const { x, y, width, height } = footprintOf(player, body);
  const next = { x: x + side.x * CONTACT_PIXELS, y: y + side.y * CONTACT_PIXELS, width, height };
  return grown(next, -BRUSH_PIXELS);
}
