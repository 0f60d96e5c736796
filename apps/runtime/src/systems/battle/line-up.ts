import { splitByDirection, stepToFiringLine } from "@halvane/shared/combat/directions";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EntitySprite, GameWorld } from "../../core/game-world";
import { isWalledOff, type WalledMap } from "../movement/walls";

/**
 * After a shot, the shooter has this long to line up with its target again. Without this pause, a shooter with a
 * short cooldown would keep shooting past the target.
 */
export const LINES_UP_FOR_MS = 600;

/**
 * Returns the step that brings the shooter into its firing line, or undefined if its next shot can already hit the
 * target.
 */
export function stepToShoot(
  { animations }: GameWorld,
  shooter: EntitySprite,
  target: Readonly<Point>,
  facing: VisualDirection,
): Point | undefined {
  const isWalking = animations?.currentClipFrame(shooter)?.clip.action === "walk";
  return stepToFiringLine({ x: target.x - shooter.x, y: target.y - shooter.y }, facing, isWalking);
}

/**
 * Whether there is no wall between the shooter and a target on the firing line. The shot flies straight ahead, but
 * also hits slightly to the side.
 */
export function isShotFree(
  walls: WalledMap,
  shooter: Readonly<Point>,
  target: Readonly<Point>,
  facing: VisualDirection,
): boolean {
  const { along } = splitByDirection({ x: target.x - shooter.x, y: target.y - shooter.y }, facing);
  const nearest = { x: shooter.x + along.x, y: shooter.y + along.y };
  return !isWalledOff(walls, shooter, nearest) && !isWalledOff(walls, nearest, target);
}
