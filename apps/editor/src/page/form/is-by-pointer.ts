import type { MouseEvent } from "react";

/** Whether a button was clicked, and not pressed with Enter or Space. */
export const isByPointer = ({ detail }: MouseEvent) => detail > 0;
