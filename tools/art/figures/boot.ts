import { ball, cutWhere, rod, type Solid } from "./solid/solids";

/** Cuts off the bottom of a shoe. Otherwise the round sole would look pointed. */
const FLAT_SOLE = cutWhere((_x, y) => y + 1.9);

/** A shoe with a shaft of the given height. */
export function boot(shaft: number, width = 1): Solid[] {
  return [
    rod([-1, -0.3, 2.3], [1, -0.3, 2.3], 2.1 * width),
    ball(0, -0.2, 1, 2.6 * width, 2.6, 3.4 * width),
    ball(0, -0.4, -0.8, 2.7 * width, 2.6, 2.6 * width),
    rod([0, 0, -0.3], [0, shaft, -0.3], 2.5 * width, 2.9 * width),
    FLAT_SOLE,
  ];
}
