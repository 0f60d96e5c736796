/** The pixels of a map cell, in width and height. */
export const TILE = 32;
