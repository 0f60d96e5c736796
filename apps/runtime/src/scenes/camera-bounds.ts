import type { Box } from "../systems/movement/action-motion";

/** Where the camera may look: the area, widened on both sides to the view where that is larger. */
export function cameraBounds(area: Readonly<Box>, viewWidth: number, viewHeight: number): Box {
  return {
    x: area.x - margin(area.width, viewWidth),
    y: area.y - margin(area.height, viewHeight),
    width: Math.max(area.width, viewWidth),
    height: Math.max(area.height, viewHeight),
  };
}

/** Whole pixels, or the art would blur. */
function margin(size: number, view: number): number {
  return Math.max(0, Math.floor((view - size) / 2));
}
