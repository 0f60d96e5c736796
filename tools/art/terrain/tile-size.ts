/** Width and height of a map cell in pixels. */
export const TILE = 32;
