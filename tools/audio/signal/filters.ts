import { clamp, FULL_TURN, STUDIO_RATE } from "./units";

/** Filters a sound sample by sample. Keeps its own state. */
export type Filter = (sample: number) => number;
export type FilterKind = "low" | "high" | "band" | "peak" | "shelf";

type Coefficients = [b0: number, b1: number, b2: number, a0: number, a1: number, a2: number];

function coefficients(kind: FilterKind, frequency: number, q: number, gain: number): Coefficients {
  const angle = (FULL_TURN * clamp(frequency, 10, STUDIO_RATE * 0.49)) / STUDIO_RATE;
  const cos = Math.cos(angle);
  const width = Math.sin(angle) / (2 * q);
  const lift = 10 ** (gain / 40);
  switch (kind) {
    case "low":
      return [(1 - cos) / 2, 1 - cos, (1 - cos) / 2, 1 + width, -2 * cos, 1 - width];
    case "high":
      return [(1 + cos) / 2, -(1 + cos), (1 + cos) / 2, 1 + width, -2 * cos, 1 - width];
    case "band":
      return [width, 0, -width, 1 + width, -2 * cos, 1 - width];
    case "peak":
      return [1 + width * lift, -2 * cos, 1 - width * lift, 1 + width / lift, -2 * cos, 1 - width / lift];
    case "shelf": {
      const slope = 2 * Math.sqrt(lift) * width;
      const up = lift + 1;
      const down = lift - 1;
      return [
        lift * (up + down * cos + slope),
        -2 * lift * (down + up * cos),
        lift * (up + down * cos - slope),
        up - down * cos + slope,
        2 * (down - up * cos),
        up - down * cos - slope,
      ];
    }
  }
}

/**
 * A second-order filter (biquad). `gain` in decibels is for "peak" and "shelf", which changes all higher frequencies.
 */
export function createFilter(kind: FilterKind, frequency: number, q = Math.SQRT1_2, gain = 0): Filter {
  const [p0, p1, p2, q0, q1, q2] = coefficients(kind, frequency, q, gain);
  const [b0, b1, b2, a1, a2] = [p0 / q0, p1 / q0, p2 / q0, q1 / q0, q2 / q0];
  let first = 0;
  let second = 0;
  return (sample) => {
    const out = b0 * sample + first;
    first = b1 * sample - a1 * out + second;
    second = b2 * sample - a2 * out;
    return out;
  };
}

/** A filter whose frequency can change with every sample, for sweeps. */
export function createSweepFilter(
  kind: "low" | "band",
  q = 1,
): (sample: number, frequency: number) => number {
  const damping = 1 / q;
  let first = 0;
  let second = 0;
  return (sample, frequency) => {
    const step = Math.tan((Math.PI * clamp(frequency, 15, STUDIO_RATE * 0.45)) / STUDIO_RATE);
    const band = (first + step * (sample - second)) / (1 + step * (step + damping));
    const low = second + step * band;
    first = 2 * band - first;
    second = 2 * low - second;
    return kind === "low" ? low : damping * band;
  };
}

/**
 * Applies filters to a sound. A loop runs through them twice, and only the second pass is returned, so that the seam
 * is inaudible.
 */
export function applyFilters(sound: Float32Array, filters: readonly Filter[], loop = false): Float32Array {
  const out = new Float32Array(sound.length);
  for (let round = loop ? 0 : 1; round < 2; round++) {
    for (let i = 0; i < sound.length; i++) {
      let sample = sound[i]!;
      for (const filter of filters) sample = filter(sample);
      out[i] = sample;
    }
  }
  return out;
}
