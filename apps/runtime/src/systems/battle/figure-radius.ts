import { frameBoxes } from "@halvane/shared/combat/geometry";
import type { AnimationFrame } from "@halvane/shared/model/animations";

const radii = new WeakMap<AnimationFrame, number>();

/** How far from its feet a figure can be hit while it shows the frame; 0: not at all. */
export function figureRadius(frame: AnimationFrame | undefined, scale: number): number {
  if (!frame) return 0;
  let radius = radii.get(frame);
  if (radius === undefined) {
    radius = Math.max(
      0,
      ...frameBoxes(frame, "hurt").map(({ shape }) => {
        const own = shape.shape === "circle" ? shape.radius : Math.hypot(shape.width, shape.height) / 2;
        return Math.hypot(shape.x, shape.y) + own;
      }),
    );
    radii.set(frame, radius);
  }
  return radius * Math.abs(scale);
}
