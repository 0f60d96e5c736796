import type { AnimationBox } from "@halvane/shared/model/animations";

const radii = new WeakMap<readonly AnimationBox[], number>();

/**
 * Returns the distance from its feet within which a character with these boxes can be hit, or 0 if it can't be hit at
 * all.
 */
export function figureRadius(hurtBoxes: readonly AnimationBox[], scale: number): number {
  let radius = radii.get(hurtBoxes);
  if (radius === undefined) {
    radius = Math.max(
      0,
      ...hurtBoxes.map(({ shape }) => {
        const own = shape.shape === "circle" ? shape.radius : Math.hypot(shape.width, shape.height) / 2;
        return Math.hypot(shape.x, shape.y) + own;
      }),
    );
    radii.set(hurtBoxes, radius);
  }
  return radius * Math.abs(scale);
}
