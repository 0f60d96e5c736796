import type { Overlay } from "../model/animations";
import type { VisualDirection } from "../model/directions";

/** Whether a weapon is drawn in front of the character. If the character faces away, it's behind. */
export function inFrontOfBody(layer: Overlay["layer"], direction: VisualDirection): boolean {
  if (layer !== "auto") return layer === "front";
  return direction !== "north" && direction !== "northwest" && direction !== "northeast";
}
