import type { VisualDirection } from "../../../model/directions";

export const STARTER_TILE_SIZE = 32;
export const STARTER_ICON_SIZE = 32;
export const STARTER_PORTRAIT_SIZE = 128;

export const HUMANOID_FRAME_WIDTH = 48;
export const HUMANOID_FRAME_HEIGHT = 48;
/** Position of the feet in a humanoid frame. */
export const HUMANOID_ORIGIN_X = 24;
export const HUMANOID_ORIGIN_Y = 44;

export const SPRITE_SHEET_COLUMNS = 8;

/** Row order of four-direction sheets. */
export const CARDINAL_DIRECTIONS = [
  "south",
  "west",
  "east",
  "north",
] as const satisfies readonly VisualDirection[];
export type CardinalDirection = (typeof CARDINAL_DIRECTIONS)[number];
