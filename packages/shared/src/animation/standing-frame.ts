import type { AnimationFrame } from "../model/animations";

/**
 * Returns the walking frame that shows a character standing, for sheets with only walking frames: the first one, or
 * the middle one of three, where both feet are together.
 */
export function standingFrame(steps: readonly AnimationFrame[]): AnimationFrame | undefined {
  const cells = [...new Set(steps.map(({ frame }) => frame))].sort((one, other) => one - other);
  return cells.length === 3 ? steps.find(({ frame }) => frame === cells[1]) : steps[0];
}
