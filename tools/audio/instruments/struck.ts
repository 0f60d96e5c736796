/*
 * Renders struck notes by frequency modulation. `playStruck` picks a voice, stretches its ring by
 * pitch, and has `addLayer` add each layer to one shared buffer. Afterwards it applies what
 * concerns the whole note: force, tremolo, damping after the note's end and a final fade. Nothing
 * here is random, so equal arguments give equal samples.
 */
import { samplesOf } from "../signal/mixing";
import { FULL_TURN, frequencyOf, STUDIO_RATE } from "../signal/units";

/** One tone of an FM voice. A second wave, `ratio` times as high, modulates its phase and creates overtones. */
interface Layer {
  readonly level: number;
  readonly ratio: number;
  /** Strength of the modulation, and the seconds in which it fades. */
  readonly depth: number;
  readonly fade: number;
  /** Seconds until the A above middle C has faded out. */
  readonly ring: number;
}

interface StruckVoice {
  readonly layers: readonly Layer[];
  /**
   * Time constant, in seconds, of the extra decay once the note has ended. Larger values let it
   * ring on.
   */
  readonly damping: number;
  /** Tremolo: cycles per second and depth. */
  readonly tremolo?: readonly [rate: number, depth: number];
}

export const STRUCK_VOICES = {
  bell: {
    damping: 1,
    layers: [
      { level: 1, ratio: 3.5, depth: 1.6, fade: 0.9, ring: 2.4 },
      { level: 0.5, ratio: 2, depth: 0.2, fade: 0.5, ring: 1.6 },
    ],
  },
  chime: {
    damping: 0.8,
    layers: [
      { level: 1, ratio: 2.76, depth: 1.1, fade: 0.35, ring: 1.3 },
      { level: 0.35, ratio: 5.4, depth: 0.4, fade: 0.08, ring: 0.35 },
    ],
  },
  keys: {
    damping: 0.12,
    layers: [
      { level: 1, ratio: 1, depth: 1.9, fade: 0.6, ring: 2.2 },
      { level: 0.22, ratio: 7, depth: 0.6, fade: 0.07, ring: 0.35 },
    ],
  },
  marimba: {
    damping: 0.3,
    layers: [
      { level: 1, ratio: 4, depth: 0.6, fade: 0.05, ring: 0.5 },
      { level: 0.12, ratio: 9.2, depth: 0.2, fade: 0.03, ring: 0.08 },
    ],
  },
  vibes: {
    damping: 0.5,
    tremolo: [4.6, 0.3],
    layers: [
      { level: 1, ratio: 4, depth: 0.35, fade: 0.12, ring: 2.6 },
      { level: 0.08, ratio: 10, depth: 0.3, fade: 0.04, ring: 0.12 },
    ],
  },
  kalimba: {
    damping: 0.4,
    layers: [
      { level: 1, ratio: 2, depth: 0.3, fade: 0.2, ring: 1.1 },
      { level: 0.3, ratio: 5.4, depth: 0.5, fade: 0.04, ring: 0.16 },
    ],
  },
  pipe: {
    damping: 0.7,
    layers: [
      { level: 1, ratio: 2.76, depth: 0.7, fade: 0.5, ring: 1.9 },
      { level: 0.4, ratio: 5.4, depth: 0.6, fade: 0.1, ring: 0.5 },
    ],
  },
  glass: {
    damping: 1.2,
    layers: [
      { level: 1, ratio: 2, depth: 0.25, fade: 1.2, ring: 3 },
      { level: 0.18, ratio: 4.2, depth: 0.4, fade: 0.3, ring: 0.9 },
    ],
  },
} satisfies Record<string, StruckVoice>;

export type StruckVoiceName = keyof typeof STRUCK_VOICES;

function addLayer(out: Float32Array, layer: Layer, frequency: number, longer: number, force: number): void {
  const overtone = frequency * layer.ratio;
  // With a modulator this high, the whole layer is left out, including its base tone. The
  // marimba's second layer, at ratio 9.2, is gone above about 1033 Hz.
  if (overtone > 9500) return;
  // Strong overtones reach roughly `depth + 1` modulator steps above the base tone. For the bell's
  // first layer at 1000 Hz that is 2.6 * 3500 = 9100, so its depth drops from 1.6 to 0.64 before
  // force is counted.
  const isHigh = (layer.depth + 1) * overtone > 9000;
  const depth = layer.depth * (isHigh ? 0.4 : 1) * (0.35 + 0.65 * force);
  for (let i = 0; i < out.length; i++) {
    const time = i / STUDIO_RATE;
    const shake = depth * Math.exp(-time / layer.fade) * Math.sin(FULL_TURN * overtone * time);
    // exp(-4.6) is about 0.01, so 1% of the level is left after `ring * longer` seconds. The 2 ms
    // rise softens the onset.
    const loudness = Math.exp((-4.6 * time) / (layer.ring * longer)) * Math.min(1, time / 0.002);
    out[i]! += 0.4 * layer.level * Math.sin(FULL_TURN * frequency * time + shake) * loudness;
  }
}

/** Renders a struck note: bells, chimes, bars, pipes, glasses, steel tongues and electric piano. */
export function playStruck(
  name: StruckVoiceName,
  note: number,
  seconds: number,
  force: number,
): Float32Array {
  const { layers, damping, tremolo: [rate, depth] = [0, 0] }: StruckVoice = STRUCK_VOICES[name];
  // Low notes ring longer: the factor is 1 at note 69 and doubles every 36 semitones down, so note
  // 33 rings twice as long.
  const longer = 2 ** ((69 - note) / 36);
  const longest = Math.max(...layers.map(({ ring }) => ring)) * longer;
  // Ends when the tone has faded or the damping has done its work, whichever comes first. `keys`
  // at note 69, held for 0.5 seconds, gives min(2.64, 0.86) = 0.86 seconds.
  const out = new Float32Array(samplesOf(Math.min(longest * 1.2, seconds + damping * 3)));
  for (const layer of layers) addLayer(out, layer, frequencyOf(note), longer, force);
  return out.map((sample, i) => {
    const time = i / STUDIO_RATE;
    const late = Math.max(0, time - seconds);
    // The squared sine repeats `rate` times per second and can only lower the level, for `vibes`
    // between 1 and 0.7. Without tremolo the factor stays 1.
    const turning = 1 - depth * Math.sin(Math.PI * rate * time) ** 2;
    return (
      sample *
      (0.3 + 0.7 * force) *
      turning *
      Math.exp(-late / damping) *
      Math.min(1, (out.length - i) / 1500)
    );
  });
}
