import type { AnimationClip } from "../model/animations";
import { diagonalToCardinal, type VisualDirection } from "../model/directions";

/**
 * Returns the clip for a direction. Diagonals fall back to cardinal directions, and any direction falls back to
 * south.
 */
export function clipInDirection(
  direction: VisualDirection,
  clipFacing: (direction: VisualDirection) => AnimationClip | undefined,
): AnimationClip | undefined {
  const exact = clipFacing(direction);
  if (exact) return exact;
  const cardinal = diagonalToCardinal[direction];
  return (cardinal && clipFacing(cardinal)) ?? clipFacing("south");
}
