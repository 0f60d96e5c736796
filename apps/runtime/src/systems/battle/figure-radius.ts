import type { AnimationBox } from "@halvane/shared/model/animations";

const radii = new WeakMap<readonly AnimationBox[], number>();

/** Returns how far from its feet a character can be hit, or 0 if it has no hurt boxes. */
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
