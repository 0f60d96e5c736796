/*
 * Picks one clip of an action by falling back from the exact facing to less exact ones. It never
 * substitutes another action, so the result is undefined if no clip has it.
 */
import type { AnimationClip } from "../../model/animations";
import { diagonalToCardinal, type VisualDirection } from "../../model/directions";

/** The clip that matches an action and facing best. */
export function previewedClip(
  clips: readonly AnimationClip[],
  action: string,
  facing: VisualDirection,
): AnimationClip | undefined {
  const candidates = clips.filter((clip) => clip.action === action);
  const towards = (direction: VisualDirection) => candidates.find((clip) => clip.direction === direction);
  // A facing without a cardinal entry repeats the first lookup.
  return (
    towards(facing) ?? towards(diagonalToCardinal[facing] ?? facing) ?? towards("south") ?? candidates[0]
  );
}
