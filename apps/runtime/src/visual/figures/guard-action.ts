import type { VisualDirection } from "@halvane/shared/model/directions";
import type { AnimationCatalog } from "./animation-catalog";

const GUARD_ACTIONS = ["guard", "shield-block", "magical-guard"];

/** The first guard action that the character has an animation for, or else "idle". */
export function guardAction(
  animations: AnimationCatalog | undefined,
  setKey: string,
  direction: VisualDirection,
): string {
  return GUARD_ACTIONS.find((action) => animations?.clip(setKey, action, direction)) ?? "idle";
}
