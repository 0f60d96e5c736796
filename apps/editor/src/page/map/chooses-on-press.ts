import type { PointerEvent } from "react";

/**
 * Who drags a tile or a stamp from its list to the map has chosen it, though no click comes of that. A finger that
 * drags scrolls the list.
 */
export const choosesOnPress = (choose: () => void) => ({
  onPointerDown({ button, pointerType }: PointerEvent) {
    if (button === 0 && pointerType !== "touch") choose();
  },
  onClick: choose,
});
