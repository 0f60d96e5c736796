import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";

const EDGE_PIXELS = 8;

/** Clamps a position to the map or arena, a few pixels away from its edge. */
export function insideEdge({ physics }: Phaser.Scene, { x, y }: Readonly<Point>): Point {
  const { left, top, right, bottom } = physics.world.bounds;
  return { x: keepBetween(x, left, right), y: keepBetween(y, top, bottom) };
}

function keepBetween(position: number, least: number, most: number): number {
  return Math.min(Math.max(least + EDGE_PIXELS, most - EDGE_PIXELS), Math.max(least + EDGE_PIXELS, position));
}
