import type { Overlay } from "../model/animations";
import type { VisualDirection } from "../model/directions";

/** A figure facing away carries its weapon behind itself. */
export function inFrontOfBody(layer: Overlay["layer"], direction: VisualDirection): boolean {
  if (layer !== "auto") return layer === "front";
  return direction !== "north" && direction !== "northwest" && direction !== "northeast";
}
