/*
 * Converts between movement vectors, eight-way directions, the four cardinal ones and an event's
 * facing. Vectors too short to count as movement keep the caller's fallback, which is first
 * reduced to a cardinal direction when eight ways aren't allowed.
 */
import { directionFromVector8, NO_MOVEMENT } from "@halvane/shared/combat/directions";
import { directionVector8, type VisualDirection } from "@halvane/shared/model/directions";
import { FACING_DIRECTIONS, type MapEvent } from "@halvane/shared/model/map-events";

export type CardinalDirection = "north" | "east" | "south" | "west";

export function cardinalFromVector(
  x: number,
  y: number,
  fallback: CardinalDirection = "south",
): CardinalDirection {
  const across = Math.abs(x);
  const along = Math.abs(y);
  // Both axes must be tiny. Otherwise the remains of a movement would turn a character who has
  // stopped.
  if (across < NO_MOVEMENT && along < NO_MOVEMENT) return fallback;
  // A tie goes sideways: (1, 1) is east, while (1, -2) is north.
  if (across >= along) return x >= 0 ? "east" : "west";
  return y >= 0 ? "south" : "north";
}

export function cardinalFallback(direction: VisualDirection): CardinalDirection {
  switch (direction) {
    case "north":
    case "northeast":
    case "northwest":
      return "north";
    case "east":
    case "west":
      return direction;
    // South and both of its diagonals.
    default:
      return "south";
  }
}

export function directionFromVector(
  x: number,
  y: number,
  fallback: VisualDirection = "south",
  eightWay = true,
): VisualDirection {
  return eightWay
    ? directionFromVector8(x, y, fallback)
    : cardinalFromVector(x, y, cardinalFallback(fallback));
}

/** The unit vector, and its angle in radians from east toward south. */
export function directionVector(direction: VisualDirection): { x: number; y: number; angle: number } {
  const { x, y, angleDegrees } = directionVector8(direction);
  // South's 90 degrees become π / 2.
  return { x, y, angle: (angleDegrees * Math.PI) / 180 };
}

export function facingToDirection(facing: MapEvent["facing"]): CardinalDirection {
  return FACING_DIRECTIONS[facing];
}
