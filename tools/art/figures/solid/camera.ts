import { add, dot, type Frame, type Vector } from "./vectors";

/** Figures are seen from 25° above. The ground is drawn steeper, but that angle would show hair and no faces. */
const PITCH = (25 * Math.PI) / 180;

export const UP: Vector = [0, Math.cos(PITCH), -Math.sin(PITCH)];
export const TOWARD_PLAYER: Vector = [0, Math.sin(PITCH), Math.cos(PITCH)];

/** Right, up and toward the player, in pixels. */
export const project = (place: Vector): Vector => [place[0], dot(place, UP), dot(place, TOWARD_PLAYER)];

/** Moves a frame by less than a pixel so that its origin falls on a pixel corner: no shimmer between frames. */
export function snapToPixels(frame: Frame, pixel = 1): Frame {
  const [right, up] = project(frame.origin);
  const moveRight = Math.round(right / pixel) * pixel - right;
  const moveUp = Math.round(up / pixel) * pixel - up;
  return { ...frame, origin: add(frame.origin, [moveRight, moveUp * UP[1], moveUp * UP[2]]) };
}

/** Tips a frame back toward the player, so that faces don't look at the floor. */
export function tipBack(frame: Frame, degrees: number): Frame {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  const turn = ([x, y, z]: Vector): Vector => [x, y * cos + z * sin, z * cos - y * sin];
  return { x: turn(frame.x), y: turn(frame.y), z: turn(frame.z), origin: frame.origin };
}

/**
 * Tips a frame toward the player, so that blades and their arcs lie over the ground as it is drawn: it is seen from
 * higher up than the figures.
 */
export const alongGround = (frame: Frame): Frame => tipBack(frame, -20);
