/*
 * Runs the sound one sample at a time through four short diffusers in series, then through eight
 * echoes that feed one another and decay. Every delay is a ring buffer whose place marks the
 * oldest sample, so it must be read before store overwrites it. The buffers keep their content
 * between rounds.
 */
import { createFilter } from "../signal/filters";
import { STUDIO_RATE } from "../signal/units";

export interface Room {
  /** How long the reverb lasts. */
  readonly seconds: number;
  /** Frequencies above this fade sooner. */
  readonly bright?: number;
  readonly size?: number;
  readonly loop?: boolean;
}

const DIFFUSERS = [
  [4.7, 0.7],
  [3.6, 0.7],
  [12.7, 0.6],
  [9.3, 0.6],
] as const;
const ECHOES = [29.7, 33.1, 37.3, 41.9, 45.7, 51.1, 55.3, 61.7];

interface DelayLine {
  readonly samples: Float32Array;
  readonly gain: number;
  place: number;
  dull: number;
}

const createLine = (samples: number, gain: number): DelayLine => ({
  samples: new Float32Array(samples),
  gain,
  place: 0,
  dull: 0,
});

function store(line: DelayLine, sample: number): void {
  line.samples[line.place] = sample;
  line.place = line.place + 1 === line.samples.length ? 0 : line.place + 1;
}

/** Returns only the reverb, about as loud as the sound. In a loop it is already audible at the first sample. */
export function reverberate(
  sound: Float32Array,
  { seconds, bright = 4200, size = 1, loop = false }: Room,
): Float32Array {
  const samplesOf = (milliseconds: number) => Math.round((milliseconds * size * STUDIO_RATE) / 1000);
  const diffusers = DIFFUSERS.map(([delay, gain]) => createLine(samplesOf(delay), gain));
  const echoes = ECHOES.map((delay) => {
    const samples = samplesOf(delay);
    // Each pass takes its share of a 60 dB loss, so echoes of different lengths fade at the same
    // pace. With seconds = 2, a 50 ms echo gets 10 ** -0.075, about 0.84.
    return createLine(samples, 10 ** ((-3 * samples) / STUDIO_RATE / seconds));
  });
  const damping = Math.exp((-2 * Math.PI * bright) / STUDIO_RATE);
  const withoutLows = createFilter("high", 180);
  const returned = new Float32Array(echoes.length);
  const out = new Float32Array(sound.length);
  // Every round overwrites the output, so a loop keeps the last one, which starts with the earlier
  // tail still in the lines. A 2 s reverb on a 10 s loop takes 1 + ceil(0.32) = 2 rounds.
  const rounds = loop ? 1 + Math.ceil((seconds * 1.6 * STUDIO_RATE) / sound.length) : 1;

  for (let round = 0; round < rounds; round++) {
    for (let i = 0; i < sound.length; i++) {
      let sample = withoutLows(sound[i]!);
      for (const diffuser of diffusers) {
        const delayed = diffuser.samples[diffuser.place]!;
        const fed = sample + diffuser.gain * delayed;
        store(diffuser, fed);
        sample = delayed - diffuser.gain * fed;
      }
      let sum = 0;
      let heard = 0;
      echoes.forEach((echo, k) => {
        const delayed = echo.samples[echo.place]!;
        echo.dull = delayed + damping * (echo.dull - delayed);
        returned[k] = echo.dull * echo.gain;
        sum += returned[k]!;
        heard += k % 2 ? -echo.dull : echo.dull;
      });
      // Feeds each echo into all others. The total energy stays the same.
      echoes.forEach((echo, k) => {
        // The divisor 4 is half the number of echoes and must change with it. Eight returns of 1
        // become eight of -1.
        store(echo, sample * (k & 2 ? -0.35 : 0.35) + returned[k]! - sum / 4);
      });
      out[i] = heard * 1.4;
    }
  }
  return out;
}
