import { frameBoxes } from "@halvane/shared/combat/geometry";
import { boxesOverlap, shapeOverlapsBoxes, type WorldShape } from "@halvane/shared/combat/hit-shapes";
import type { AnimationBox, AnimationFrame } from "@halvane/shared/model/animations";
import type { EntitySprite, GameWorld } from "../../core/game-world";

/** Contact decides hits, not distance: the pictures on screen have to touch. */

/** The first box of the attacker's frame that strikes the victim as it looks now. */
export function strikingBox(
  { animations }: GameWorld,
  frame: AnimationFrame,
  attacker: EntitySprite,
  victim: EntitySprite,
): AnimationBox | undefined {
  const attackBoxes = frameBoxes(frame, "attack");
  if (attackBoxes.length === 0) return undefined;
  return boxesOverlap(
    attackBoxes,
    attacker.x,
    attacker.y,
    frameBoxes(animations?.currentFrame(victim), "hurt"),
    victim.x,
    victim.y,
    attacker.scaleX || 1,
    victim.scaleX || 1,
  );
}

export function touchesFigure({ animations }: GameWorld, shape: WorldShape, sprite: EntitySprite): boolean {
  const hurtBoxes = frameBoxes(animations?.currentFrame(sprite), "hurt");
  return shapeOverlapsBoxes(shape, hurtBoxes, sprite.x, sprite.y, sprite.scaleX || 1) !== undefined;
}
