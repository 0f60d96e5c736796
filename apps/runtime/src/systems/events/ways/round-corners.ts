import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { type Box, boxesMeet } from "../../movement/action-motion";
import { pastCorner } from "../../movement/corners";
import { wallBoxesIn } from "../../movement/walls";
import { type EventWorld, groundOfEvents } from "./event-cells";
import { barriersIn } from "./passages";

/** In cells: whoever leans against a wall further beside an opening stays there. */
const LONGEST = 0.25;
const TOUCHING_PIXELS = 1;
/** No stick is pushed quite straight: up to this slope one faces along one axis. */
const STRAIGHT = Math.tan(Math.PI / 8);

interface RoundCorner {
  /** How far to step aside. */
  aside: Readonly<Point>;
  /** How far the way is surely open from there. */
  open: number;
}

/** The axis along which somebody walks, if he does so straight. */
export function straightWay({ x, y }: Readonly<Point>): Point | undefined {
  if (x === 0 && y === 0) return undefined;
  if (Math.abs(y) <= STRAIGHT * Math.abs(x)) return { x: Math.sign(x), y: 0 };
  if (Math.abs(x) <= STRAIGHT * Math.abs(y)) return { x: 0, y: Math.sign(y) };
  return undefined;
}

/** How a body gets past what is right before it; undefined where that is nothing, or more than a corner. */
export function roundCorner(
  map: GameMap,
  world: EventWorld,
  body: Readonly<Box>,
  way: Readonly<Point>,
): RoundCorner | undefined {
  const { tileWidth, tileHeight } = map;
  // Who stands in the row of an opening still reaches into the next one by what lies below his feet.
  const longest = way.x === 0 ? LONGEST * tileWidth : Math.max(LONGEST * tileHeight, body.height / 2);
  const near = {
    x: body.x - longest,
    y: body.y - longest,
    width: body.width + 2 * longest,
    height: body.height + 2 * longest,
  };
  const inner = {
    x: body.x + TOUCHING_PIXELS,
    y: body.y + TOUCHING_PIXELS,
    width: body.width - 2 * TOUCHING_PIXELS,
    height: body.height - 2 * TOUCHING_PIXELS,
  };
  // Whoever has come onto him lets him out.
  const events = groundOfEvents(world).filter((ground) => !boxesMeet(inner, ground));
  const obstacles = [...wallBoxesIn(map, near), ...barriersIn(map, world, near), ...events];
  const bounds = { x: 0, y: 0, width: map.width * tileWidth, height: map.height * tileHeight };
  const distance = pastCorner(body, way, obstacles, longest, bounds);
  if (distance === 0) return undefined;
  return { aside: way.x === 0 ? { x: distance, y: 0 } : { x: 0, y: distance }, open: longest };
}
