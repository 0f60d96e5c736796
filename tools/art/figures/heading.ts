import type { Frame, Vector } from "./solid/vectors";

/** Rows of a sheet: 0 south, then clockwise by 45° over west (2), north (4) and east (6). */
export type Heading = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7;
export const HEADINGS: readonly Heading[] = [0, 1, 2, 3, 4, 5, 6, 7];
export const CARDINAL_HEADINGS: readonly Heading[] = [0, 2, 6, 4];

export function headingFrame(heading: Heading, origin: Vector = [0, 0, 0]): Frame {
  const angle = (heading * Math.PI) / 4;
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return { x: [cos, 0, sin], y: [0, 1, 0], z: [-sin, 0, cos], origin };
}

/**
 * A body always falls ACROSS the screen; along the line of sight it would be an unreadable heap.
 * Diagonal headings therefore fall like the side that they lean to.
 */
export const fallenHeading = (heading: Heading): Heading => ([0, 2, 2, 2, 4, 6, 6, 6] as const)[heading];

/** Seen from straight ahead or behind, a roll is only a head that goes up and down: it is drawn from an angle. */
export const rollingHeading = (heading: Heading): Heading => ([1, 1, 2, 3, 3, 5, 6, 7] as const)[heading];
