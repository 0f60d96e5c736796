/** Model space: x is toward the figure's left hand, y is up, z is forward. One unit is one pixel at zoom 1. */
export type Vector = readonly [x: number, y: number, z: number];

export const add = (a: Vector, b: Vector): Vector => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
export const subtract = (a: Vector, b: Vector): Vector => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
export const scale = (a: Vector, factor: number): Vector => [a[0] * factor, a[1] * factor, a[2] * factor];
export const dot = (a: Vector, b: Vector): number => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const lengthOf = (a: Vector): number => Math.hypot(a[0], a[1], a[2]);
export const normalize = (a: Vector): Vector => scale(a, 1 / (lengthOf(a) || 1));
export const cross = (a: Vector, b: Vector): Vector => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];
export const mix = (a: Vector, b: Vector, share: number): Vector => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
  a[2] + (b[2] - a[2]) * share,
];

/** Position and rotation of a part in world space: an origin and three axes. */
export interface Frame {
  readonly x: Vector;
  readonly y: Vector;
  readonly z: Vector;
  readonly origin: Vector;
}

export const WORLD: Frame = { x: [1, 0, 0], y: [0, 1, 0], z: [0, 0, 1], origin: [0, 0, 0] };

/** Converts a direction of the frame to world space. */
export const directionIn = (frame: Frame, vector: Vector): Vector =>
  add(add(scale(frame.x, vector[0]), scale(frame.y, vector[1])), scale(frame.z, vector[2]));

/** Converts a point of the frame to world space. */
export const placeIn = (frame: Frame, vector: Vector): Vector =>
  add(frame.origin, directionIn(frame, vector));

export interface Turn {
  readonly x?: number;
  readonly y?: number;
  readonly z?: number;
}

type Axis = keyof Turn;

function turnedAxes(axis: Axis, degrees: number): readonly [Vector, Vector, Vector] {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  if (axis === "x")
    return [
      [1, 0, 0],
      [0, cos, sin],
      [0, -sin, cos],
    ];
  if (axis === "y")
    return [
      [cos, 0, -sin],
      [0, 1, 0],
      [sin, 0, cos],
    ];
  return [
    [cos, sin, 0],
    [-sin, cos, 0],
    [0, 0, 1],
  ];
}

/** A frame inside another one: moved to `place`, then rotated about y, x and z, in degrees. */
export function childFrame(parent: Frame, place: Vector, turn: Turn = {}): Frame {
  let frame: Frame = { ...parent, origin: placeIn(parent, place) };
  for (const axis of ["y", "x", "z"] as const) {
    const degrees = turn[axis];
    if (!degrees) continue;
    const [x, y, z] = turnedAxes(axis, degrees);
    frame = {
      x: directionIn(frame, x),
      y: directionIn(frame, y),
      z: directionIn(frame, z),
      origin: frame.origin,
    };
  }
  return frame;
}
