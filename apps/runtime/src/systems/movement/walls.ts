import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { type Box, boxesMeet, constrainActionMotion, grown } from "./action-motion";

export type WalledMap = Pick<GameMap, "width" | "height" | "tileWidth" | "tileHeight" | "collision">;

/** Returns the blocked cells in an area. Neighbors in a row are merged into one box. */
export function wallBoxesIn(map: WalledMap, area: Readonly<Box>): Box[] {
  const { tileWidth, tileHeight } = map;
  const left = Math.max(0, Math.floor(area.x / tileWidth));
  const top = Math.max(0, Math.floor(area.y / tileHeight));
  const right = Math.min(map.width - 1, Math.floor((area.x + area.width) / tileWidth));
  const bottom = Math.min(map.height - 1, Math.floor((area.y + area.height) / tileHeight));
  const boxes: Box[] = [];
  for (let row = top; row <= bottom; row += 1) {
    let open: Box | undefined;
    for (let column = left; column <= right; column += 1) {
      if (!map.collision[row * map.width + column]) {
        open = undefined;
      } else if (open) {
        open.width += tileWidth;
      } else {
        open = { x: column * tileWidth, y: row * tileHeight, width: tileWidth, height: tileHeight };
        boxes.push(open);
      }
    }
  }
  return boxes;
}

/** Whether feet at this point are in a wall or off the map. */
export function isWall(map: WalledMap, x: number, footY: number): boolean {
  return isWallCell(map, Math.floor(x / map.tileWidth), Math.floor(groundOf(footY) / map.tileHeight));
}

/** On a cell's top edge, feet still stand on the cell above. */
const groundOf = (footY: number) => footY - 1;

export function isWallCell({ width, height, collision }: WalledMap, column: number, row: number): boolean {
  if (column < 0 || row < 0 || column >= width || row >= height) return true;
  return collision[row * width + column] === true;
}

/** The tolerance for touching walls, because positions are rarely whole pixels. */
const TOUCHING_PIXELS = 0.1;

/**
 * Returns how far a body has to move to get out of the walls that it overlaps, for example after an event has moved
 * the body there or has added a wall. The body stays in place if its feet are in a wall, or if it doesn't fit between
 * two walls.
 */
export function outOfWalls(
  walls: readonly Readonly<Box>[],
  ground: Readonly<Box>,
  feet: Readonly<Point>,
): Point {
  const { x, y, width, height } = ground;
  const out = { left: 0, right: 0, up: 0, down: 0 };
  const inner = grown(ground, -TOUCHING_PIXELS);
  for (const wall of walls) {
    if (!boxesMeet(inner, wall)) continue;
    const right = wall.x + wall.width;
    const bottom = wall.y + wall.height;
    if (right <= feet.x) out.right = Math.max(out.right, right - x);
    else if (wall.x > feet.x) out.left = Math.max(out.left, x + width - wall.x);
    else if (bottom < feet.y) out.down = Math.max(out.down, bottom - y);
    else if (wall.y > groundOf(feet.y)) out.up = Math.max(out.up, y + height - wall.y);
  }
  return {
    x: out.left && out.right ? 0 : out.right - out.left,
    y: out.up && out.down ? 0 : out.down - out.up,
  };
}

/**
 * Characters this close to a wall count as in front of it, because they may lean against the wall or come out of it.
 */
const LEANING_PIXELS = 8;

/**
 * Whether a wall blocks the straight line between two positions. Also true if the line only touches a wall's corner,
 * or starts in a wall. Never true for two characters that touch.
 */
export function isWalledOff(map: WalledMap, from: Readonly<Point>, to: Readonly<Point>): boolean {
  const end = 1 - LEANING_PIXELS / Math.hypot(to.x - from.x, to.y - from.y);
  if (end <= 0) return false;
  const across = borders(from.x, to.x, map.tileWidth);
  const down = borders(groundOf(from.y), groundOf(to.y), map.tileHeight);
  while (!isWallCell(map, across.cell, down.cell)) {
    const next = across.at < down.at ? across : down;
    if (!(next.at < end)) return false;
    next.cell += next.step;
    next.at += next.every;
  }
  return true;
}

/** Returns the line's first cell along one axis, and the fractions of the line at which it enters the next cells. */
function borders(from: number, to: number, size: number) {
  const cell = Math.floor(from / size);
  const step = Math.sign(to - from);
  const first = (step > 0 ? cell + 1 : cell) * size;
  const every = size / Math.abs(to - from);
  return { cell, step, every, at: step === 0 ? Number.POSITIVE_INFINITY : (first - from) / (to - from) };
}

/**
 * Moves a body back out of the obstacles that a physics step has moved it into, and returns by how much.
 * `obstaclesIn` looks them up for the area of the movement.
 */
export function keepOut(
  body: Phaser.Physics.Arcade.Body,
  obstaclesIn: (area: Readonly<Box>) => readonly Box[],
): Point | undefined {
  const { prev, position, width, height } = body;
  const dx = position.x - prev.x;
  const dy = position.y - prev.y;
  if (!body.enable || (dx === 0 && dy === 0)) return undefined;
  const obstacles = obstaclesIn({
    x: Math.min(prev.x, position.x),
    y: Math.min(prev.y, position.y),
    width: width + Math.abs(dx),
    height: height + Math.abs(dy),
  });
  if (obstacles.length === 0) return undefined;
  const allowed = constrainActionMotion({ x: prev.x, y: prev.y, width, height }, dx, dy, obstacles);
  position.set(prev.x + allowed.x, prev.y + allowed.y);
  body.updateCenter();
  return { x: dx - allowed.x, y: dy - allowed.y };
}
