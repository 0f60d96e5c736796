import { directionVector8, type VisualDirection } from "../model/directions";
import type { Point } from "../model/identifiers";
import type { Skill } from "../model/skills";

/** The tangent of half of an eighth turn: where a cardinal direction ends and a diagonal begins. */
const HALF_SECTOR_TANGENT = Math.SQRT2 - 1;
/** Shorter ways, in pixels, are no movement. */
export const NO_MOVEMENT = 0.001;

/** The compass direction that a vector on screen points to, y growing toward the south. */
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

/** The parts of a way that lead along a direction and across it. */
export function alongAndAside({ x, y }: Point, facing: VisualDirection): { along: Point; aside: Point } {
  const ahead = directionVector8(facing);
  const distance = x * ahead.x + y * ahead.y;
  const along = { x: distance * ahead.x, y: distance * ahead.y };
  return { along, aside: { x: x - along.x, y: y - along.y } };
}

/** How far off the line a shooter sets out for it, and how near to it he stops: he must not falter at every step. */
const OFF_LINE_PIXELS = { setsOut: 7, arrives: 1 } as const;

/**
 * Shots fly along the compass directions alone. How a shooter has to step aside so that the target, at (x, y) from
 * him, comes to lie on the line that he faces along; nothing when it does.
 */
export function stepToFiringLine(
  { x, y }: Point,
  facing: VisualDirection,
  isWalking: boolean,
): Point | undefined {
  const { aside } = alongAndAside({ x, y }, facing);
  const { setsOut, arrives } = OFF_LINE_PIXELS;
  return Math.hypot(aside.x, aside.y) > (isWalking ? arrives : setsOut) ? aside : undefined;
}

/** Where a hit throws its target: away from the centre of a round blow, else the way the attacker faces. */
export function hitPushVector(skill: Skill, attacker: Point, target: Point, facing: Point): Point {
  if (skill.target !== "circle") return facing;
  const x = target.x - attacker.x;
  const y = target.y - attacker.y;
  const distance = Math.hypot(x, y);
  return distance < NO_MOVEMENT ? facing : { x: x / distance, y: y / distance };
}
