import { stepToFiringLine } from "@halvane/shared/combat/directions";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EntitySprite, GameWorld } from "../../core/game-world";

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
