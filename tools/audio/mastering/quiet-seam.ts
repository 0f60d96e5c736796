import { wrap } from "../signal/units";

/** So many samples on each side of the seam matter to a player. */
const REACH = 6;

/**
 * Turns a loop a little, so that it begins and ends where the wave rests. Players that bring a file to another
 * rate take the time before and after it for silence, and would click at every other place.
 */
export function turnToQuietSeam(loop: Float32Array, farthest: number): Float32Array {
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
  for (let start = -farthest; start <= farthest; start++) {
    const power = powerAround(start);
    if (power < least) {
      least = power;
      best = start;
    }
  }
  return loop.map((_, i) => loop[wrap(i + best, length)]!);
}
