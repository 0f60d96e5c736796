import type { AnimationClip } from "../model/animations";
import { diagonalToCardinal, type VisualDirection } from "../model/directions";

/** Four-way art serves an eight-way world, and south serves every direction without a clip. */
export function clipInDirection(
  direction: VisualDirection,
  clipFacing: (direction: VisualDirection) => AnimationClip | undefined,
): AnimationClip | undefined {
  const exact = clipFacing(direction);
  if (exact) return exact;
  const cardinal = diagonalToCardinal[direction];
  return (cardinal && clipFacing(cardinal)) ?? clipFacing("south");
}
