import { z } from "zod";

/** The directions that characters can face, clockwise from north. */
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

/** The order of the rows in character and creature sheets with eight rows. */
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

/** The order of the rows in sheets with eight rows, with the direction names that art packs use. */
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
  /** The angle, clockwise from east. */
  readonly angleDegrees: number;
}

/** Unit vectors on the screen: x grows to the east, y to the south. */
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

/** The direction whose art is used for a diagonal if a sheet has only four directions. */
export const diagonalToCardinal: Readonly<Partial<Record<VisualDirection, VisualDirection>>> = {
  northeast: "east",
  southeast: "east",
  southwest: "west",
  northwest: "west",
};
