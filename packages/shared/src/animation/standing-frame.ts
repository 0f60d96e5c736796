import type { AnimationFrame } from "../model/animations";

/**
 * How somebody stands whose sheet holds nothing but steps: as they begin, and of three pictures as the middle one, which
 * lies between a step with either foot.
 */
export function standingFrame(steps: readonly AnimationFrame[]): AnimationFrame | undefined {
  const cells = [...new Set(steps.map(({ frame }) => frame))].sort((one, other) => one - other);
  return cells.length === 3 ? steps.find(({ frame }) => frame === cells[1]) : steps[0];
}
