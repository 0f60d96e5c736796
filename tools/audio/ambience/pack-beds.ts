/*
 * Builds seamless ambience loops from layers of noise, notes and short events, looked up by track
 * id. Importing it renders nothing: an entry is a function that gets the loop length in studio
 * samples and the root in Hz, renders its layers over the full length and hands them to `mix` with
 * a level for each. The seed strings decide the noise, the wave starts and the event positions, so
 * changing one changes the sound. Cycle counts must be whole numbers, or the movement jumps at the
 * seam.
 */
import { air, hiss } from "../effects/air-and-voices";
import { hit } from "../effects/hits";
import { mix } from "../signal/mixing";
import type { Random } from "../signal/random";
import { type Stream, sprinkle, stream, waves } from "./layers";
import { type Bed, drops, eventCount, hum, murmur, withRoom } from "./sources";

/** Wind that gets louder and softer in slow waves. `counts` has the number of cycles of each wave per loop. */
const breeze = (
  length: number,
  seed: string,
  [from, to]: readonly [number, number],
  counts: readonly number[],
  more: Pick<Stream, "q" | "depth"> = {},
) => stream(length, { seed, from, to, movement: waves(seed, counts), ...more });

/** Noise with such a narrow band that it sounds like a note, with the loudness of wind. */
function singing(length: number, seed: string, frequency: number, counts: readonly number[]): Float32Array {
  // The band moves by only 0.2 percent, for example from 440 to 440.88 Hz, so the pitch seems to
  // stand still and the movement is heard as loudness, between 0.4 and 1 at this depth.
  const note = breeze(length, seed, [frequency, frequency * 1.002], counts, { q: 40, depth: 0.6 });
  // This is the root mean square of the samples. Dividing by it brings every note to a level of
  // 0.2, whatever its frequency and however little noise the narrow band lets through, so the
  // levels in the mixes stay comparable.
  const strength = Math.sqrt(note.reduce((sum, sample) => sum + sample * sample, 0) / length);
  return note.map((sample) => (0.2 * sample) / strength);
}

/**
 * `hiss` lasts for its attack plus five times `ring`, so `longest` = 0.02 gives sparks of about
 * 0.01 to 0.11 seconds. The index as seed gives each spark its own noise. `sprinkle` draws
 * positions from the same `random`, so one more draw here would also move the events.
 */
const sparks = (from: number, to: number, longest: number) => (random: Random, index: number) =>
  hiss(from + (to - from) * random(), { attack: 0.0005, ring: 0.002 + longest * random(), seed: index });

/**
 * The pitch varies between 0.6 and 1.1, so that repeated steps don't sound like copies.
 */
const steps = (random: Random, index: number) =>
  hit("stone", { pitch: 0.6 + 0.5 * random(), hardness: 0.3, seed: index });

/**
 * A pass lasts 1.8 to 2.8 seconds and is loudest halfway. `back` stops the falling frequency at
 * 320 * (700 / 320) ** 0.7, about 554 Hz. At 1.2 passes per second, two or three overlap on
 * average.
 */
const tyres = (random: Random, index: number) =>
  air(1.8 + random(), 320, 700, { top: 0.5, q: 0.7, back: 0.7, seed: index });

/** Ambience of the genre packs by track id. The loops are short, so no single event in them may stand out. */
export const PACK_BEDS: Readonly<Record<string, Bed>> = {
  "fantasy-woodland": (length) =>
    mix(
      length,
      [breeze(length, "crowns", [260, 700], [1, 2, 3, 5], { q: 0.7 }), 0.8],
      [breeze(length, "leaves", [1100, 2000], [2, 3, 5, 7], { q: 0.5, depth: 0.75 }), 0.45],
      [sprinkle(length, "rustling", eventCount(length, 26), sparks(1600, 3200, 0.02)), 0.3],
    ),

  "fantasy-hearth": (length) => {
    // Rendered once and used both dry and with reverb, so that the echoes belong to the sparks
    // that are heard.
    const crackle = sprinkle(length, "oak", eventCount(length, 7), sparks(800, 2600, 0.01));
    return mix(
      length,
      [breeze(length, "flames", [130, 360], [3, 5, 8, 11], { q: 0.5, depth: 0.45 }), 1],
      [breeze(length, "draught", [380, 800], [2, 7, 9], { q: 0.7, depth: 0.7 }), 0.35],
      [crackle, 0.55],
      [withRoom(crackle, 0.7, 2600), 0.3],
    );
  },

  "fantasy-deeps": (length, root) => {
    // At 0.7 per second, a loop of 20 seconds gets 14 drops. They are only mixed in with reverb,
    // which makes them seem far away.
    const falling = sprinkle(length, "barrow", eventCount(length, 0.7), drops(500, 1100, 0.03, 0.05));
    return mix(
      length,
      [breeze(length, "passage", [90, 170], [1, 2, 3], { depth: 0.4 }), 0.7],
      [singing(length, "stone", root, [1, 2]), 0.2],
      [singing(length, "lintel", root * 1.5, [2, 3]), 0.12],
      [withRoom(falling, 3, 2800, 1.6), 0.45],
    );
  },

  "modern-traffic": (length, root) =>
    mix(
      length,
      [breeze(length, "road", [160, 330], [1, 2, 5], { q: 0.5, depth: 0.35 }), 1],
      [sprinkle(length, "tyres", eventCount(length, 1.2), tyres), 0.55],
      [hum(length, root / 2), 0.25],
      [hum(length, root * 0.67), 0.12],
    ),

  "modern-shoppers": (length) => {
    // A murmur lasts 0.12 to 0.32 seconds, so at 20 per second four or five overlap on average and
    // no single voice stands out. The reverberated copy is louder than the dry one, which moves
    // the crowd into the distance.
    const voices = sprinkle(length, "precinct", eventCount(length, 20), murmur);
    // Kept apart from the voices because the steps get a shorter room and have no dry layer.
    const walking = sprinkle(length, "tiles", eventCount(length, 6), steps);
    return mix(
      length,
      [voices, 0.15],
      [withRoom(voices, 1.8, 2200, 1.4), 0.35],
      [withRoom(walking, 1.4, 3200, 1.4), 0.2],
      [breeze(length, "air conditioning", [280, 320], [2, 3], { q: 0.4, depth: 0.1 }), 0.3],
    );
  },

  "modern-dripping": (length) => {
    // Shared by the dry and the reverberated layer. The much denser "pipe" drops stay dry, so they
    // seem closer and blur into a trickle.
    const falling = sprinkle(length, "ceiling", eventCount(length, 2.6), drops(600, 1500, 0.015, 0.03));
    return mix(
      length,
      [breeze(length, "levels", [110, 160], [1, 2, 3], { q: 0.8, depth: 0.3 }), 0.5],
      [sprinkle(length, "pipe", eventCount(length, 30), drops(380, 900, 0.006, 0.016)), 0.14],
      [falling, 0.4],
      [withRoom(falling, 2.2, 3800, 1.5), 0.4],
      [hum(length, 98), 0.06],
    );
  },

  "post-apoc-ashwind": (length) =>
    mix(
      length,
      [breeze(length, "plain", [200, 560], [1, 2, 3, 5], { q: 0.6, depth: 0.55 }), 1],
      [breeze(length, "fence wire", [640, 940], [1, 3, 4], { q: 14, depth: 0.9 }), 0.45],
      [breeze(length, "ash", [2200, 3400], [2, 5, 7], { q: 0.5, depth: 0.85 }), 0.35],
    ),

  "post-apoc-cookfire": (length) =>
    mix(
      length,
      [breeze(length, "embers", [150, 420], [4, 7, 9, 13], { q: 0.6, depth: 0.6 }), 0.7],
      [sprinkle(length, "fence posts", eventCount(length, 18), sparks(1500, 4000, 0.005)), 0.65],
      [sprinkle(length, "one pot", eventCount(length, 9), drops(170, 330, 0.02, 0.04)), 0.45],
      [breeze(length, "open sky", [500, 900], [1, 2], { q: 0.5, depth: 0.4 }), 0.15],
    ),

  "post-apoc-seepage": (length, root) => {
    // Mixed mostly through the reverb, 0.5 against 0.2 dry, so the drops are heard more as echo
    // than as contact.
    const seeping = sprinkle(length, "silt", eventCount(length, 4), drops(260, 620, 0.015, 0.04));
    return mix(
      length,
      [breeze(length, "shaft", [80, 140], [1, 2, 5], { q: 1, depth: 0.5 }), 0.7],
      [singing(length, "tunnel", root * 2, [1, 3]), 0.25],
      [seeping, 0.2],
      [withRoom(seeping, 2.6, 2400, 1.7), 0.5],
    );
  },

  "sci-fi-hum": (length, root) =>
    mix(
      length,
      [hum(length, root), 0.7],
      [hum(length, root * 1.5), 0.18],
      [breeze(length, "ducts", [380, 460], [1, 2], { q: 0.4, depth: 0.12 }), 0.5],
      [singing(length, "lamps", root * 12, [2, 3]), 0.08],
    ),

  "sci-fi-concourse": (length, root) => {
    // These voices have no dry layer at all. The three notes below sound at 0.5, 0.75 and 1.5
    // times the root, which is a fifth and then an octave above it.
    const voices = sprinkle(length, "shift", eventCount(length, 11), murmur);
    return mix(
      length,
      [withRoom(voices, 2.4, 1900, 1.6), 0.45],
      [singing(length, "deck", root / 2, [1, 2]), 0.5],
      [singing(length, "ring", root * 0.75, [1, 3]), 0.4],
      [singing(length, "glass", root * 1.5, [2, 3]), 0.3],
      [breeze(length, "vents", [420, 520], [1, 3], { q: 0.4, depth: 0.15 }), 0.25],
    );
  },

  "sci-fi-decompression": (length) =>
    mix(
      length,
      [breeze(length, "seal", [1300, 1900], [1, 3, 4], { q: 2, depth: 0.5 }), 0.3],
      [breeze(length, "crack", [760, 900], [1, 2, 5], { q: 16, depth: 0.85 }), 0.4],
      [breeze(length, "hull", [70, 130], [1, 2, 3], { q: 2, depth: 0.7 }), 0.9],
    ),
};
