/*
 * Synthesizes drum hits from a table of recipes. `playDrum` looks up a recipe, makes a buffer long
 * enough for its slowest part, and lets `addSkin` and `addRattle` put falling sine tones and
 * filtered noise into it. Both add to what is already there, so the parts overlap. The noise is
 * drawn sample by sample from the caller's `random`, so the order of the rattles affects the
 * result.
 */
import { createFilter, type FilterKind } from "../signal/filters";
import { samplesOf } from "../signal/mixing";
import type { Random } from "../signal/random";
import { FULL_TURN, STUDIO_RATE } from "../signal/units";

/** A drumhead: its pitch, how much higher it starts (`fall`), and how many seconds it rings. */
type Skin = readonly [frequency: number, fall: number, ring: number, level: number];
/** The noise of stick, wires or shell. */
type Rattle = readonly [
  kind: FilterKind,
  frequency: number,
  q: number,
  ring: number,
  level: number,
  attack?: number,
];

interface Drum {
  readonly skins?: readonly Skin[];
  readonly rattles: readonly Rattle[];
}

/**
 * `satisfies` checks the recipes but keeps their literal keys, from which `DrumName` is made.
 */
const DRUMS = {
  kick: { skins: [[52, 1.6, 0.16, 1]], rattles: [["low", 1800, 0.7, 0.012, 0.35]] },
  taiko: {
    skins: [
      [74, 0.55, 0.34, 1],
      [121, 0.3, 0.16, 0.45],
    ],
    rattles: [
      ["band", 420, 0.8, 0.05, 0.6],
      ["band", 1700, 0.8, 0.012, 0.25],
    ],
  },
  frame: {
    skins: [
      [112, 0.35, 0.17, 0.9],
      [183, 0.2, 0.1, 0.4],
    ],
    rattles: [["band", 900, 0.8, 0.025, 0.5]],
  },
  timpani: {
    skins: [
      [110, 0.06, 0.6, 1],
      [165, 0.04, 0.4, 0.5],
    ],
    rattles: [["low", 700, 0.7, 0.03, 0.4]],
  },
  snare: {
    skins: [[185, 0.25, 0.07, 0.6]],
    rattles: [
      ["band", 2300, 0.5, 0.09, 0.9],
      ["band", 1000, 0.8, 0.04, 0.6],
    ],
  },
  tap: { skins: [[310, 0.15, 0.035, 0.6]], rattles: [["band", 1500, 1.2, 0.015, 0.5]] },
  hat: {
    rattles: [
      ["band", 6200, 0.9, 0.028, 0.8],
      ["band", 4200, 2, 0.02, 0.3],
    ],
  },
  shaker: { rattles: [["band", 5000, 1, 0.035, 0.8, 0.018]] },
  tambourine: {
    rattles: [
      ["band", 5600, 2.5, 0.09, 0.6],
      ["band", 3900, 4, 0.06, 0.5],
    ],
  },
  crash: {
    rattles: [
      ["band", 4300, 0.5, 0.55, 0.7, 0.003],
      ["band", 2400, 1.5, 0.3, 0.35],
    ],
  },
  brush: { rattles: [["band", 2600, 0.4, 0.07, 0.55, 0.02]] },
  rimshot: {
    skins: [[430, 0.1, 0.02, 0.5]],
    rattles: [["band", 1900, 2.5, 0.018, 0.9]],
  },
  clap: {
    rattles: [
      ["band", 1300, 1.2, 0.05, 0.9, 0.006],
      ["band", 2300, 0.8, 0.02, 0.4],
    ],
  },
  /** A hand on an empty oil drum. */
  barrel: {
    skins: [
      [98, 0.3, 0.22, 0.8],
      [263, 0.05, 0.2, 0.35],
      [417, 0.03, 0.12, 0.2],
    ],
    rattles: [["band", 700, 1, 0.03, 0.5]],
  },
  /** A hammer on scrap metal. */
  scrap: {
    skins: [
      [587, 0.01, 0.16, 0.35],
      [1373, 0.01, 0.1, 0.25],
      [2210, 0.01, 0.06, 0.15],
    ],
    rattles: [["band", 3100, 1, 0.02, 0.5]],
  },
  /** An electric relay. */
  tick: { skins: [[1900, 0.4, 0.006, 0.4]], rattles: [["band", 5200, 2, 0.008, 0.5]] },
} satisfies Record<string, Drum>;

export type DrumName = keyof typeof DRUMS;

function addSkin(out: Float32Array, [frequency, fall, ring, level]: Skin, force: number): void {
  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const time = i / STUDIO_RATE;
    // The pitch drops with a time constant of 30 ms, from further up for harder hits. A kick at
    // force 1 starts at 52 * (1 + 1.6 * 1.2), about 152 Hz, and settles at 52 Hz.
    const higher = fall * (0.5 + force * 0.7) * Math.exp(-time / 0.03);
    // The phase is summed step by step because the frequency changes. Multiplying the current
    // frequency by the time would give a wrong pitch during the fall.
    phase += (frequency * (1 + higher)) / STUDIO_RATE;
    // `ring` is a time constant: after that many seconds about 37% of the level remains.
    out[i]! += level * Math.sin(FULL_TURN * phase) * Math.exp(-time / ring) * Math.min(1, time / 0.001);
  }
}

function addRattle(out: Float32Array, rattle: Rattle, force: number, random: Random): void {
  const [kind, frequency, q, ring, level, attack = 0.0008] = rattle;
  const color = createFilter(kind, frequency * (0.8 + 0.25 * force), q);
  for (let i = 0; i < out.length; i++) {
    const time = i / STUDIO_RATE;
    // Rises in a straight line, then decays. The shaker peaks after 18 ms and is down to 37%
    // another 35 ms later.
    const loudness = time < attack ? time / attack : Math.exp(-(time - attack) / ring);
    out[i]! += 1.6 * level * (0.4 + 0.6 * force) * color(random() * 2 - 1) * loudness;
  }
}

export function playDrum(name: DrumName, force: number, random: Random): Float32Array {
  // The wider type `Drum` makes `skins` optional again, since drums such as the hat have none.
  const { skins = [], rattles }: Drum = DRUMS[name];
  const longest = Math.max(
    ...skins.map(([, , ring]) => ring),
    ...rattles.map(([, , , ring, , attack = 0]) => ring + attack),
  );
  // Five time constants leave less than 1% of the loudness. For a kick that is 5 * 0.16 = 0.8
  // seconds.
  const out = new Float32Array(samplesOf(longest * 5));
  for (const skin of skins) addSkin(out, skin, force);
  for (const rattle of rattles) addRattle(out, rattle, force, random);
  // The last 400 samples fade out, so that the end of the buffer doesn't click.
  return out.map((sample, i) => sample * 0.6 * force * Math.min(1, (out.length - i) / 400));
}
