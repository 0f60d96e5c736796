import { wrap } from "../signal/units";

/** So many samples on each side of the seam matter to a player. */
const REACH = 6;

/** The power around a seam that nobody hears. */
const QUIET = 1.9e-3;

/**
 * Turns a loop a little, so that it begins and ends where the wave rests. Players that bring a file to another
 * rate take the time before and after it for silence, and would click at every other place. The quietest place within
 * `near` samples is taken; if it is not quiet, the search goes on, up to `farthest`.
 */
export function turnToQuietSeam(loop: Float32Array, near: number, farthest = near): Float32Array {
  const { length } = loop;
  const powerAround = (start: number) => {
    let power = 0;
    for (let i = -REACH; i < REACH; i++) {
      const weight = i < 0 ? -i : i + 1;
      power += loop[wrap(start + i, length)]! ** 2 / weight;
    }
    return power;
  };
  let best = 0;
  let least = powerAround(0);
  for (let distance = 1; distance <= farthest && (distance <= near || least > QUIET); distance++) {
    for (const start of [-distance, distance]) {
      const power = powerAround(start);
      if (power >= least) continue;
      least = power;
      best = start;
    }
  }
  return loop.map((_, i) => loop[wrap(i + best, length)]!);
}
