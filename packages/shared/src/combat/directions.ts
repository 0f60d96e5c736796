import { directionVector8, type VisualDirection } from "../model/directions";
import type { Point } from "../model/identifiers";
import type { Skill } from "../model/skills";

/** The tangent of 22.5 degrees, the border between a cardinal direction and a diagonal. */
const HALF_SECTOR_TANGENT = Math.SQRT2 - 1;
/** Shorter distances, in pixels, don't count as movement. */
export const NO_MOVEMENT = 0.001;

/** Converts a vector on the screen to one of eight directions. y grows to the south. */
export function directionFromVector8(
  x: number,
  y: number,
  fallback: VisualDirection = "south",
): VisualDirection {
  const across = Math.abs(x);
  const along = Math.abs(y);
  if (across < NO_MOVEMENT && along < NO_MOVEMENT) return fallback;
  const northOrSouth = y > 0 ? "south" : "north";
  const eastOrWest = x > 0 ? "east" : "west";
  if (across >= along) {
    return along > across * HALF_SECTOR_TANGENT ? `${northOrSouth}${eastOrWest}` : eastOrWest;
  }
  return across >= along * HALF_SECTOR_TANGENT ? `${northOrSouth}${eastOrWest}` : northOrSouth;
}

/** Splits a vector into a part along a direction and a part perpendicular to it. */
export function splitByDirection({ x, y }: Point, facing: VisualDirection): { along: Point; aside: Point } {
  const ahead = directionVector8(facing);
  const distance = x * ahead.x + y * ahead.y;
  const along = { x: distance * ahead.x, y: distance * ahead.y };
  return { along, aside: { x: x - along.x, y: y - along.y } };
}

/**
 * A shooter starts sidestepping at the distance `setsOut` from the firing line and stops at `arrives`. The gap
 * between the two (hysteresis) prevents stop-and-go.
 */
const OFF_LINE_PIXELS = { setsOut: 7, arrives: 1 } as const;

/**
 * Returns the sidestep that puts the target straight ahead, because shots only fly in eight directions. Undefined if
 * no sidestep is needed. (x, y) is the target's position relative to the shooter.
 */
export function stepToFiringLine(
  { x, y }: Point,
  facing: VisualDirection,
  isWalking: boolean,
): Point | undefined {
  const { aside } = splitByDirection({ x, y }, facing);
  const { setsOut, arrives } = OFF_LINE_PIXELS;
  return Math.hypot(aside.x, aside.y) > (isWalking ? arrives : setsOut) ? aside : undefined;
}

/** The knockback direction: away from the center of a circular attack, or else the attacker's direction. */
export function hitPushVector(skill: Skill, attacker: Point, target: Point, facing: Point): Point {
  if (skill.target !== "circle") return facing;
  const x = target.x - attacker.x;
  const y = target.y - attacker.y;
  const distance = Math.hypot(x, y);
  return distance < NO_MOVEMENT ? facing : { x: x / distance, y: y / distance };
}
