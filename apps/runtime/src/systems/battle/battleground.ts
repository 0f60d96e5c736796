import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import type { GameWorld } from "../../core/game-world";

/** Clamps a position to the area that the battle takes place in. */
export function clampToBattleground(
  { physics }: Phaser.Scene,
  { fieldTop }: Pick<GameWorld, "fieldTop">,
  { x, y }: Readonly<Point>,
): Point {
  const { left, top, right, bottom } = physics.world.bounds;
  return {
    x: Math.min(right, Math.max(left, x)),
    y: Math.min(bottom, Math.max(fieldTop ?? top, y)),
  };
}
