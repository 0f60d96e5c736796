import { alongAndAside, stepToFiringLine } from "@halvane/shared/combat/directions";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EntitySprite, GameWorld } from "../../core/game-world";
import { isWalledOff, type WalledMap } from "../movement/walls";

/** After a shot, whose pictures may outlast the pause until the next: nobody shoots past a victim for ever. */
export const LINES_UP_FOR_MS = 600;

/** How the shooter has to move for its next shot to fly at the target; nothing when it would. */
export function stepToShoot(
  { animations }: GameWorld,
  shooter: EntitySprite,
  target: Readonly<Point>,
  facing: VisualDirection,
): Point | undefined {
  const isWalking = animations?.currentClipFrame(shooter)?.clip.action === "walk";
  return stepToFiringLine({ x: target.x - shooter.x, y: target.y - shooter.y }, facing, isWalking);
}

/** Whether no wall stops a shot at a target on the firing line: it flies straight ahead, and strikes beside its way. */
export function isShotFree(
  walls: WalledMap,
  shooter: Readonly<Point>,
  target: Readonly<Point>,
  facing: VisualDirection,
): boolean {
  const { along } = alongAndAside({ x: target.x - shooter.x, y: target.y - shooter.y }, facing);
  const nearest = { x: shooter.x + along.x, y: shooter.y + along.y };
  return !isWalledOff(walls, shooter, nearest) && !isWalledOff(walls, nearest, target);
}
