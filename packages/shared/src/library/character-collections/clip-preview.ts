import type { AnimationClip, AnimationFrame } from "../../model/animations";
import { diagonalToCardinal, type VisualDirection } from "../../model/directions";

/** The clip that comes nearest to an action and facing. */
export function previewedClip(
  clips: readonly AnimationClip[],
  action: string,
  facing: VisualDirection,
): AnimationClip | undefined {
  const candidates = clips.filter((clip) => clip.action === action);
  const towards = (direction: VisualDirection) => candidates.find((clip) => clip.direction === direction);
  return (
    towards(facing) ?? towards(diagonalToCardinal[facing] ?? facing) ?? towards("south") ?? candidates[0]
  );
}

/** What a clip that plays in a loop shows after some time. */
export function frameAt({ frames }: AnimationClip, elapsedMs: number): AnimationFrame {
  const length = frames.reduce((sum, { durationMs }) => sum + durationMs, 0);
  let left = elapsedMs % length;
  for (const frame of frames) {
    if (left < frame.durationMs) return frame;
    left -= frame.durationMs;
  }
  return frames[0]!;
}
