import { applyFilters, createFilter } from "../signal/filters";
import { samplesOf } from "../signal/mixing";
import { noise, type Random } from "../signal/random";
import { frequencyOf, STUDIO_RATE } from "../signal/units";

interface PluckedVoice {
  /** Seconds until the A below middle C has faded out. */
  readonly ring: number;
  /** How quickly high frequencies fade. */
  readonly softness: number;
  /** Where the string is plucked, as a share of its length. */
  readonly pick: number;
  /** The highest frequency of the pluck, in Hz. */
  readonly tone: number;
  /** Resonances of the body: frequency and decibels. */
  readonly body: readonly (readonly [frequency: number, gain: number])[];
  /** Seconds until a stopped string is silent. */
  readonly damping: number;
}

const PLUCKED_VOICES = {
  lute: {
    ring: 1.6,
    softness: 0.36,
    pick: 0.17,
    tone: 3400,
    damping: 0.09,
    body: [
      [210, 5],
      [480, 4],
      [1300, 3],
    ],
  },
  guitar: {
    ring: 2.4,
    softness: 0.42,
    pick: 0.24,
    tone: 2600,
    damping: 0.12,
    body: [
      [110, 4],
      [220, 4],
      [700, 2],
    ],
  },
  harp: {
    ring: 3,
    softness: 0.47,
    pick: 0.4,
    tone: 2400,
    damping: 0.7,
    body: [
      [260, 3],
      [600, 2],
    ],
  },
  pizzicato: {
    ring: 0.7,
    softness: 0.5,
    pick: 0.3,
    tone: 1500,
    damping: 0.2,
    body: [
      [120, 4],
      [300, 4],
    ],
  },
  uprightbass: {
    ring: 1.8,
    softness: 0.45,
    pick: 0.3,
    tone: 900,
    damping: 0.1,
    body: [
      [95, 3],
      [220, 3],
    ],
  },
  dulcimer: {
    ring: 1.9,
    softness: 0.33,
    pick: 0.11,
    tone: 3800,
    damping: 0.5,
    body: [
      [320, 4],
      [900, 3],
    ],
  },
  electric: {
    ring: 3.4,
    softness: 0.4,
    pick: 0.21,
    tone: 3000,
    damping: 0.08,
    body: [
      [500, 2],
      [1900, 3],
    ],
  },
  /** Old strings on a repaired body. */
  worn: {
    ring: 1.3,
    softness: 0.44,
    pick: 0.14,
    tone: 3600,
    damping: 0.14,
    body: [
      [170, 5],
      [420, 5],
      [1100, 4],
    ],
  },
} satisfies Record<string, PluckedVoice>;

export type PluckedVoiceName = keyof typeof PLUCKED_VOICES;

/**
 * The first period of the string: its shape when plucked, plus some noise. Equal notes use the same noise, so that
 * they sound alike.
 */
function pluck({ pick, tone }: PluckedVoice, length: number, force: number, random: Random): Float32Array {
  const soften = createFilter("low", tone * (0.55 + 0.75 * force));
  const shift = Math.max(1, Math.round(length * pick));
  const bend = noise(length, random).map((sample, i) => {
    const x = i / length;
    return sample * 0.55 + 1.1 * ((x < pick ? x / pick : (1 - x) / (1 - pick)) - 0.5);
  });
  const combed = bend.map((sample, i) => sample - 0.8 * bend[(i - shift + length) % length]!);
  const string = applyFilters(combed, [soften], true);
  const mean = string.reduce((sum, sample) => sum + sample, 0) / length;
  return string.map((sample) => sample - mean);
}

/**
 * A plucked string (Karplus-Strong): a short burst circulates in a delay line as long as the period, and loses high
 * frequencies each time.
 */
export function playPlucked(
  name: PluckedVoiceName,
  note: number,
  seconds: number,
  force: number,
  random: Random,
): Float32Array {
  const voice: PluckedVoice = PLUCKED_VOICES[name];
  const { softness, damping } = voice;
  const frequency = frequencyOf(note);
  const ring = voice.ring * 2 ** ((57 - note) / 30);
  const period = STUDIO_RATE / frequency - softness;
  const length = Math.floor(period - 0.1);
  // The delay line has whole samples, so an all-pass filter adds the remaining fraction.
  const remainder = period - length;
  const delay = (1 - remainder) / (1 + remainder);
  const string = pluck(voice, length, force, random);
  const power = string.reduce((sum, sample) => sum + sample * sample, 0) / length;
  const level = (0.3 / Math.sqrt(power + 1e-9)) * (0.3 + 0.7 * force);
  const keptWhileRinging = 10 ** (-3 / (frequency * ring));
  const keptWhenStopped = keptWhileRinging * Math.exp(-1 / (frequency * damping * 0.6));

  const out = new Float32Array(samplesOf(Math.min(ring * 1.1, seconds + damping * 3)));
  let place = 0;
  let last = 0;
  let lastIn = 0;
  let lastOut = 0;
  for (let i = 0; i < out.length; i++) {
    const sample = string[place]!;
    const kept = i / STUDIO_RATE > seconds ? keptWhenStopped : keptWhileRinging;
    const softened = ((1 - softness) * sample + softness * last) * kept;
    last = sample;
    lastOut = delay * softened + lastIn - delay * lastOut;
    lastIn = softened;
    string[place] = lastOut;
    place = place + 1 === length ? 0 : place + 1;
    out[i] = sample * level;
  }
  const body = voice.body.map(([at, gain]) => createFilter("peak", at, 1.6, gain));
  return applyFilters(out, body).map(
    (sample, i) => sample * Math.min(1, i / 30) * Math.min(1, (out.length - i) / 1500),
  );
}
