import type { PointerEvent } from "react";
import { isPrimaryPress } from "../form/command-key";

/**
 * Selects a tile or stamp on pointer down, because dragging it to the map fires no click. A finger that drags scrolls
 * the list instead.
 */
export const selectOnPress = (choose: () => void) => ({
  onPointerDown(press: PointerEvent) {
    if (isPrimaryPress(press) && press.pointerType !== "touch") choose();
  },
  onClick: choose,
});
