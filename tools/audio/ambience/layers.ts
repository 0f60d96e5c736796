import { createSweepFilter } from "../signal/filters";
import { addToRing } from "../signal/mixing";
import { noise, type Random, randomOf } from "../signal/random";
import { FULL_TURN } from "../signal/units";

/** A slow modulation between 0 and 1 over the length of a loop (an LFO). */
export type Movement = (place: number) => number;

/** Sums sine waves into a seamless loop. Each number is how many cycles of one wave fit into the loop. */
export function waves(seed: string, counts: readonly number[]): Movement {
  const random = randomOf(seed);
  const parts = counts.map((count) => ({ count, start: random(), level: 1 / Math.sqrt(count) }));
  const whole = parts.reduce((sum, { level }) => sum + level, 0);
  return (place) => {
    const height = parts.reduce(
      (sum, { count, start, level }) => sum + level * Math.sin(FULL_TURN * (count * place + start)),
      0,
    );
    return 0.5 + (0.5 * height) / whole;
  };
}

export interface Stream {
  readonly seed: string;
  readonly from: number;
  readonly to: number;
  readonly movement: Movement;
  readonly q?: number;
  /** How much the loudness follows the movement. */
  readonly depth?: number;
}

/**
 * Filtered noise with a continuously moving frequency band. Renders the loop twice and returns the second pass, so
 * that the seam is inaudible.
 */
export function stream(
  length: number,
  { seed, from, to, movement, q = 1, depth = 0.6 }: Stream,
): Float32Array {
  const source = noise(length, randomOf(seed));
  const band = createSweepFilter("band", q);
  const soften = createSweepFilter("low", Math.SQRT1_2);
  const out = new Float32Array(length);
  for (let round = 0; round < 2; round++) {
    for (let i = 0; i < length; i++) {
      const height = movement(i / length);
      const frequency = from * (to / from) ** height;
      out[i] = 2 * soften(band(source[i]!, frequency), frequency * 2) * (1 - depth + depth * height);
    }
  }
  return out;
}

/** Adds many short events at random positions, with random loudness. */
export function sprinkle(
  length: number,
  seed: string,
  count: number,
  make: (random: Random, index: number) => Float32Array,
): Float32Array {
  const out = new Float32Array(length);
  const random = randomOf(seed);
  for (let k = 0; k < count; k++) {
    const event = make(random, k);
    const place = (k + random() * 0.9) / count;
    addToRing(out, event, Math.round(place * length), 0.35 + 0.65 * random() ** 2);
  }
  return out;
}
