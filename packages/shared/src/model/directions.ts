import { z } from "zod";

/** The facings that art is drawn for, clockwise from north. */
export const VisualDirectionSchema = z.enum([
  "north",
  "northeast",
  "east",
  "southeast",
  "south",
  "southwest",
  "west",
  "northwest",
]);
export type VisualDirection = z.infer<typeof VisualDirectionSchema>;

export const CARDINAL_DIRECTIONS = ["north", "east", "south", "west"] as const;

/** Row order of eight-row character and creature sheets. */
export const ENGINE_DIRECTIONS_8 = [
  "south",
  "southwest",
  "west",
  "northwest",
  "north",
  "northeast",
  "east",
  "southeast",
] as const satisfies readonly VisualDirection[];

/** The same eight rows in the naming of art packs. */
export const PACK_DIRECTION_ORDER = [
  "down",
  "down_left",
  "left",
  "up_left",
  "up",
  "up_right",
  "right",
  "down_right",
] as const;

export const DIRECTION_ABBREVIATIONS: Readonly<Record<VisualDirection, string>> = {
  south: "s",
  southwest: "sw",
  west: "w",
  northwest: "nw",
  north: "n",
  northeast: "ne",
  east: "e",
  southeast: "se",
};

export const DIAGONAL_COMPONENT = Math.SQRT1_2;

interface DirectionVector {
  readonly x: number;
  readonly y: number;
  /** From east, turning toward south. */
  readonly angleDegrees: number;
}

/** Unit vectors on screen: x grows toward the east, y toward the south. */
export const DIRECTION_VECTORS_8: Readonly<Record<VisualDirection, DirectionVector>> = {
  south: { x: 0, y: 1, angleDegrees: 90 },
  southwest: { x: -DIAGONAL_COMPONENT, y: DIAGONAL_COMPONENT, angleDegrees: 135 },
  west: { x: -1, y: 0, angleDegrees: 180 },
  northwest: { x: -DIAGONAL_COMPONENT, y: -DIAGONAL_COMPONENT, angleDegrees: 225 },
  north: { x: 0, y: -1, angleDegrees: 270 },
  northeast: { x: DIAGONAL_COMPONENT, y: -DIAGONAL_COMPONENT, angleDegrees: 315 },
  east: { x: 1, y: 0, angleDegrees: 0 },
  southeast: { x: DIAGONAL_COMPONENT, y: DIAGONAL_COMPONENT, angleDegrees: 45 },
};

export function directionVector8(direction: VisualDirection): DirectionVector {
  return DIRECTION_VECTORS_8[direction];
}

/**
 * The facing whose art stands in for a diagonal when only four were drawn. Cardinal facings have no entry.
 */
export const diagonalToCardinal: Readonly<Partial<Record<VisualDirection, VisualDirection>>> = {
  northeast: "east",
  southeast: "east",
  southwest: "west",
  northwest: "west",
};
