import { add, dot, type Frame, type Vector } from "./vectors";

/** Figures are seen from 25° above. The ground is drawn from a steeper angle, at which hair would hide the faces. */
const PITCH = (25 * Math.PI) / 180;

export const UP: Vector = [0, Math.cos(PITCH), -Math.sin(PITCH)];
export const TOWARD_PLAYER: Vector = [0, Math.sin(PITCH), Math.cos(PITCH)];

/** Projects a point to the screen: right, up and toward the player, in pixels. */
export const project = (place: Vector): Vector => [place[0], dot(place, UP), dot(place, TOWARD_PLAYER)];

/**
 * Shifts a frame by less than a pixel, so that its origin is at a pixel corner. This avoids shimmering between
 * frames.
 */
export function snapToPixels(frame: Frame, pixel = 1): Frame {
  const [right, up] = project(frame.origin);
  const moveRight = Math.round(right / pixel) * pixel - right;
  const moveUp = Math.round(up / pixel) * pixel - up;
  return { ...frame, origin: add(frame.origin, [moveRight, moveUp * UP[1], moveUp * UP[2]]) };
}

/** Tilts a frame back toward the player, so that faces don't look at the floor. */
export function tipBack(frame: Frame, degrees: number): Frame {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  const turn = ([x, y, z]: Vector): Vector => [x, y * cos + z * sin, z * cos - y * sin];
  return { x: turn(frame.x), y: turn(frame.y), z: turn(frame.z), origin: frame.origin };
}

/**
 * Tilts a frame toward the player, so that blades and their arcs match the ground, which is drawn from a steeper
 * angle than the figures.
 */
export const alongGround = (frame: Frame): Frame => tipBack(frame, -20);
