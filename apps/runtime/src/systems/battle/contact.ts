import { frameBoxes } from "@halvane/shared/combat/geometry";
import { boxesOverlap, shapeOverlapsBoxes, type WorldShape } from "@halvane/shared/combat/hit-shapes";
import type { AnimationBox, AnimationFrame } from "@halvane/shared/model/animations";
import type { EntitySprite, GameWorld } from "../../core/game-world";

/** Hits depend on contact, not on distance: an attack box has to overlap a hurt box. */

/**
 * The minimum size of a hurt box. Without it, swords and arrows would miss small enemies such as rats. The height
 * lets a standing hero hit back at an enemy that attacks from below, and shoot at one in the same row.
 */
const SMALLEST_TARGET = { width: 12, height: 36 } as const;

/** Returns the first attack box in the attacker's frame that overlaps one of the victim's hurt boxes. */
export function touchingAttackBox(
  world: GameWorld,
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
    hurtBoxesOf(world, victim),
    victim.x,
    victim.y,
    attacker.scaleX || 1,
    victim.scaleX || 1,
  );
}

export function touchesFigure(world: GameWorld, shape: WorldShape, sprite: EntitySprite): boolean {
  const hurtBoxes = hurtBoxesOf(world, sprite);
  return shapeOverlapsBoxes(shape, hurtBoxes, sprite.x, sprite.y, sprite.scaleX || 1) !== undefined;
}

const enlarged = new WeakMap<readonly AnimationBox[], { scale: number; boxes: readonly AnimationBox[] }>();

/** Returns the hurt boxes of the current frame, before scaling. */
export function hurtBoxesOf({ animations }: GameWorld, sprite: EntitySprite): readonly AnimationBox[] {
  const drawn = animations?.hurtBoxes(sprite) ?? [];
  const scale = Math.abs(sprite.scaleX) || 1;
  const known = enlarged.get(drawn);
  if (known?.scale === scale) return known.boxes;
  const boxes = drawn.map((box) =>
    atLeast(box, SMALLEST_TARGET.width / scale, SMALLEST_TARGET.height / scale),
  );
  enlarged.set(drawn, { scale, boxes });
  return boxes;
}

/** Enlarges a box to at least this size. It grows upward, so that the feet stay on the ground. */
function atLeast(box: AnimationBox, width: number, height: number): AnimationBox {
  const { shape } = box;
  if (shape.shape === "circle")
    return { ...box, shape: { ...shape, radius: Math.max(width / 2, shape.radius) } };
  const missing = Math.max(0, height - shape.height);
  return {
    ...box,
    shape: {
      ...shape,
      y: shape.y - missing / 2,
      width: Math.max(width, shape.width),
      height: shape.height + missing,
    },
  };
}
