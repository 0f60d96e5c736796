import type { PointerEvent } from "react";
import { isPrimaryPress } from "../form/command-key";

/**
 * Who drags a tile or a stamp from its list to the map has chosen it, though no click comes of that. A finger that
 * drags scrolls the list.
 */
export const choosesOnPress = (choose: () => void) => ({
  onPointerDown(press: PointerEvent) {
    if (isPrimaryPress(press) && press.pointerType !== "touch") choose();
  },
  onClick: choose,
});
