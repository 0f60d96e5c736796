import { wrap } from "../signal/units";

/** The samples on each side of the seam that affect resampling. */
const REACH = 6;

/** The power below which the seam is inaudible. */
const QUIET = 1.9e-3;

/**
 * Rotates a loop so that it starts and ends where the wave is near zero. Players that resample a file treat the time
 * outside it as silence, so any other position would click. Uses the quietest position within `near` samples, and
 * searches up to `farthest` if that isn't quiet enough.
 */
export function rotateToQuietSeam(loop: Float32Array, near: number, farthest = near): Float32Array {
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
