import type { Overlay } from "../model/animations";
import type { VisualDirection } from "../model/directions";

/** Whether an overlay is drawn in front of the character. "auto" puts it behind a character who faces away. */
export function inFrontOfBody(layer: Overlay["layer"], direction: VisualDirection): boolean {
  if (layer !== "auto") return layer === "front";
  return direction !== "north" && direction !== "northwest" && direction !== "northeast";
}
