import type { Frame, Vector } from "./solid/vectors";

/** Row of a sheet: 0 is south, then clockwise in steps of 45°: 2 west, 4 north, 6 east. */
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
 * Bodies always fall across the screen, because a body that points toward or away from the player would be
 * unreadable. For diagonal headings, the body falls to the nearest side.
 */
export const fallenHeading = (heading: Heading): Heading => ([0, 2, 2, 2, 4, 6, 6, 6] as const)[heading];

/** A roll seen from the front or from behind would only be a head moving up and down, so it is drawn diagonally. */
export const rollingHeading = (heading: Heading): Heading => ([1, 1, 2, 3, 3, 5, 6, 7] as const)[heading];
