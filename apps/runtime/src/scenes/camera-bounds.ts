import type { Box } from "../systems/movement/action-motion";

/** Returns the camera's bounds: the area, extended equally on both sides if the view is larger. */
export function cameraBounds(area: Readonly<Box>, viewWidth: number, viewHeight: number): Box {
  return {
    x: area.x - margin(area.width, viewWidth),
    y: area.y - margin(area.height, viewHeight),
    width: Math.max(area.width, viewWidth),
    height: Math.max(area.height, viewHeight),
  };
}

/** In whole pixels: fractions would blur the art. */
function margin(size: number, view: number): number {
  return Math.max(0, Math.floor((view - size) / 2));
}
