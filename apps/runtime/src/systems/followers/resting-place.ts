import type { Point } from "@halvane/shared/model/identifiers";
import { type Box, boxesMeet } from "../movement/action-motion";
import { isWall, isWalledOff, type WalledMap } from "../movement/walls";

/** The surroundings of a follower who comes to rest. Points are the positions of feet. */
interface RestingGround {
  walls: WalledMap;
  /** Walls and solid things near the player. */
  obstacles: readonly Readonly<Box>[];
  player: Readonly<Point>;
  /** The resting places of the other followers. */
  followers: readonly Readonly<Point>[];
  /** Events that the player may want to reach. */
  events: readonly Readonly<Point>[];
}

/** The ground under a character in pixels, relative to the feet, with some room in front. */
const FOOTPRINT: Readonly<Box> = { x: -4, y: -6, width: 8, height: 8 };
/** Characters that are closer than this in both directions hide each other. */
const ROOM = { player: { x: 18, y: 36 }, follower: { x: 16, y: 20 }, event: { x: 24, y: 28 } } as const;
const STEP_PIXELS = 8;
const FURTHEST_PIXELS = 72;

/** Offsets to nearby places, the shortest first. */
const WAYS_ASIDE: readonly Point[] = waysAside();

/** Returns the place itself if a follower can stand there, or else the nearest suitable one, if any. */
export function restingPlace(wish: Readonly<Point>, ground: RestingGround): Readonly<Point> | undefined {
  if (canStand(wish, ground)) return wish;
  const places = WAYS_ASIDE.map(({ x, y }) => ({ x: wish.x + x, y: wish.y + y })).filter(
    (place) => isFree(place, ground) && canStand(place, ground),
  );
  return places.find((place) => !isInWay(place, ground)) ?? places[0];
}

function canStand({ x, y }: Readonly<Point>, { walls, obstacles, player }: RestingGround): boolean {
  const ground = { ...FOOTPRINT, x: x + FOOTPRINT.x, y: y + FOOTPRINT.y };
  return (
    !isWall(walls, x, y) &&
    !isWalledOff(walls, player, { x, y }) &&
    !obstacles.some((obstacle) => boxesMeet(ground, obstacle))
  );
}

function isFree(place: Readonly<Point>, { player, followers }: RestingGround): boolean {
  return (
    !isWithin(ROOM.player, place, player) &&
    !followers.some((follower) => isWithin(ROOM.follower, place, follower))
  );
}

/** Whether the place is in a doorway or right in front of an event. */
function isInWay({ x, y }: Readonly<Point>, { walls, events }: RestingGround): boolean {
  const { tileWidth, tileHeight } = walls;
  return (
    (isWall(walls, x - tileWidth, y) && isWall(walls, x + tileWidth, y)) ||
    (isWall(walls, x, y - tileHeight) && isWall(walls, x, y + tileHeight)) ||
    events.some((event) => isWithin(ROOM.event, { x, y }, event))
  );
}

const isWithin = (room: Readonly<Point>, a: Readonly<Point>, b: Readonly<Point>) =>
  Math.abs(a.x - b.x) < room.x && Math.abs(a.y - b.y) < room.y;

function waysAside(): Point[] {
  const steps = Math.floor(FURTHEST_PIXELS / STEP_PIXELS);
  const offsets = Array.from({ length: 2 * steps + 1 }, (_, step) => (step - steps) * STEP_PIXELS);
  return offsets
    .flatMap((y) => offsets.map((x) => ({ x, y })))
    .filter(({ x, y }) => Math.hypot(x, y) <= FURTHEST_PIXELS)
    .sort((a, b) => Math.hypot(a.x, a.y) - Math.hypot(b.x, b.y));
}
