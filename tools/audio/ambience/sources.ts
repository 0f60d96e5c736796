import { vocal } from "../effects/air-and-voices";
import { bubble } from "../effects/hits";
import { reverberate } from "../mastering/reverb";
import type { Random } from "../signal/random";
import { FULL_TURN, STUDIO_RATE } from "../signal/units";
import { waves } from "./layers";

/** Renders a loop with this number of samples. Loops with a hum use the track's root note, in Hz. */
export type Bed = (length: number, root: number) => Float32Array;

/** The number of events in a loop, at a given number per second. */
export const eventCount = (length: number, perSecond: number) =>
  Math.round((length / STUDIO_RATE) * perSecond);

export const drops = (from: number, to: number, shortest: number, longest: number) => (random: Random) =>
  bubble(from + (to - from) * random(), shortest + (longest - shortest) * random());

const VOWELS = [
  [700, 1150],
  [450, 1800],
  [350, 900],
  [550, 1500],
] as const;

export function murmur(random: Random, index: number): Float32Array {
  const isDeep = random() < 0.5;
  const pitch = isDeep ? 105 + 40 * random() : 185 + 60 * random();
  const vowel = () => VOWELS[Math.floor(random() * VOWELS.length)]!;
  return vocal(
    0.12 + 0.2 * random(),
    [
      [0, pitch * 1.06],
      [1, pitch * 0.94],
    ],
    [vowel(), vowel()],
    { breath: 0.25, seed: index, loudness: (x) => Math.sin(Math.PI * x) },
  );
}

const HUM = [0.7, 1, 0.35, 0.4, 0, 0.2, 0, 0.1];

/** The hum of a motor. Whole periods fit into the loop, so that it is seamless. */
export function hum(length: number, root: number): Float32Array {
  const seconds = length / STUDIO_RATE;
  const frequency = Math.round(root * seconds) / seconds;
  const turning = waves("turning", [2, 3]);
  return Float32Array.from({ length }, (_, i) => {
    const phase = (FULL_TURN * frequency * i) / STUDIO_RATE;
    const tone = HUM.reduce((sum, level, k) => sum + level * Math.sin(phase * (k + 1) + (k + 1) ** 2), 0);
    return 0.2 * tone * (0.85 + 0.15 * turning(i / length));
  });
}

export const withRoom = (sound: Float32Array, seconds: number, bright: number, size = 1) =>
  reverberate(sound, { seconds, bright, size, loop: true });
