import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { type Box, constrainActionMotion } from "./action-motion";

export type WalledMap = Pick<GameMap, "width" | "height" | "tileWidth" | "tileHeight" | "collision">;

/** The blocked cells that an area touches, each row's neighbours joined into one box. */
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

/** Whether feet at this pixel stand in a wall or off the map. On a cell's top edge they still stand on the cell above. */
export function isWall(
  { width, height, tileWidth, tileHeight, collision }: WalledMap,
  x: number,
  footY: number,
): boolean {
  const column = Math.floor(x / tileWidth);
  const row = Math.floor((footY - 1) / tileHeight);
  if (column < 0 || row < 0 || column >= width || row >= height) return true;
  return collision[row * width + column] === true;
}

const SAMPLE_PIXELS = 8;

/** Whether somebody's feet stand in a wall, or one lies on their straight way to a place. */
export function isWalledOff(map: WalledMap, from: Readonly<Point>, to: Readonly<Point>): boolean {
  const samples = Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / SAMPLE_PIXELS);
  for (let sample = 0; sample < samples; sample += 1) {
    const share = sample / samples;
    if (isWall(map, from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share)) return true;
  }
  return false;
}

/** Takes back what a physics step moved a body into the map's walls. */
export function keepOutOfWalls(map: WalledMap, body: Phaser.Physics.Arcade.Body): void {
  const { prev, position, width, height } = body;
  const dx = position.x - prev.x;
  const dy = position.y - prev.y;
  if (!body.enable || (dx === 0 && dy === 0)) return;
  const walls = wallBoxesIn(map, {
    x: Math.min(prev.x, position.x),
    y: Math.min(prev.y, position.y),
    width: width + Math.abs(dx),
    height: height + Math.abs(dy),
  });
  if (walls.length === 0) return;
  const allowed = constrainActionMotion({ x: prev.x, y: prev.y, width, height }, dx, dy, walls);
  position.set(prev.x + allowed.x, prev.y + allowed.y);
  body.updateCenter();
}
