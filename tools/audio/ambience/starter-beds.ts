/*
 * Builds the ambience loops of the starter library from moving noise bands, scattered short
 * events, hums and piston strokes. The entries ignore the root note that a `Bed` receives, so they
 * sound the same for any track key. Within a mix, the noise layers have different seeds and
 * movements, so that they don't swell together. Events get their index as seed where the effect
 * takes one, which keeps their noise from repeating.
 */
import { hiss } from "../effects/air-and-voices";
import { hit } from "../effects/hits";
import { addToRing, mix } from "../signal/mixing";
import { sprinkle, stream, waves } from "./layers";
import { type Bed, drops, eventCount, hum, murmur, withRoom } from "./sources";

/** Two piston strokes per second, with steam between them. */
function pistons(length: number): Float32Array {
  const out = new Float32Array(length);
  // Strokes are spaced by dividing the loop evenly, so the gap across the seam equals the others.
  // A loop of 10.3 seconds gets 21 strokes, 0.49 seconds apart. An even number also keeps strong
  // and weak strokes alternating across the seam.
  const strokes = eventCount(length, 2);
  for (let k = 0; k < strokes; k++) {
    // Only two seeds, so the strokes alternate between the same two clanks like a machine with two
    // pistons, instead of varying like the random events elsewhere.
    const stroke = hit("metal", { pitch: 0.3, hardness: 0.25, ring: 0.2, seed: k % 2 });
    const steam = hiss(1500, { attack: 0.06, ring: 0.05, seed: k });
    // Even strokes are the louder ones, which gives the rhythm a beat.
    addToRing(out, stroke, Math.round((k / strokes) * length), k % 2 ? 0.5 : 0.8);
    addToRing(out, steam, Math.round(((k + 0.5) / strokes) * length), 0.3);
  }
  return out;
}

/** Ambience of the starter library by track id. */
export const STARTER_BEDS: Readonly<Record<string, Bed>> = {
  // The frequency moves in equal ratios, so a movement of 0.5 puts the first band at the geometric
  // mean of 180 and 620, about 334 Hz. The higher, narrower band adds a faint whistle.
  wind: (length) =>
    mix(
      length,
      [stream(length, { seed: "w1", from: 180, to: 620, movement: waves("a", [1, 2, 3, 5]), q: 0.9 }), 1],
      [
        stream(length, {
          seed: "w2",
          from: 500,
          to: 1300,
          movement: waves("b", [1, 3, 4, 7]),
          q: 3,
          depth: 0.8,
        }),
        0.35,
      ],
    ),

  // The high `q` of the second band makes it howl, and its depth lets it sink to 0.15 of its
  // loudness between gusts. The top band has more cycles per loop, so it flutters faster.
  gale: (length) =>
    mix(
      length,
      [stream(length, { seed: "g1", from: 240, to: 900, movement: waves("g", [2, 3, 5]), q: 0.6 }), 1],
      [
        stream(length, {
          seed: "g2",
          from: 620,
          to: 1500,
          movement: waves("h", [1, 3, 5]),
          q: 9,
          depth: 0.85,
        }),
        0.6,
      ],
      [
        stream(length, {
          seed: "g3",
          from: 1800,
          to: 2900,
          movement: waves("i", [4, 7, 9]),
          q: 0.6,
          depth: 0.8,
        }),
        0.25,
      ],
    ),

  // The small depth keeps the main band between 0.88 and 1, because steady rain hardly swells. The
  // 60 ticks per second last 10 to 25 milliseconds, so on average about one sounds at any time.
  rain: (length) =>
    mix(
      length,
      [
        stream(length, {
          seed: "r1",
          from: 2300,
          to: 2900,
          movement: waves("c", [2, 3, 5]),
          q: 0.35,
          depth: 0.12,
        }),
        0.6,
      ],
      [
        stream(length, { seed: "r2", from: 450, to: 600, movement: waves("d", [1, 3]), q: 0.5, depth: 0.25 }),
        0.35,
      ],
      [
        sprinkle(length, "r3", eventCount(length, 60), (random, k) =>
          hiss(1700 + 2300 * random(), { attack: 0.0004, ring: 0.002 + 0.003 * random(), seed: k }),
        ),
        0.7,
      ],
      [sprinkle(length, "r4", eventCount(length, 7), drops(900, 1900, 0.008, 0.016)), 0.3],
    ),

  // The two bands share no cycle count, so the high and the low water rise and fall independently.
  // The drops are dense enough to blur into gurgling.
  river: (length) =>
    mix(
      length,
      [
        stream(length, {
          seed: "v1",
          from: 600,
          to: 1100,
          movement: waves("v", [2, 3, 7]),
          q: 0.5,
          depth: 0.35,
        }),
        0.6,
      ],
      [
        stream(length, {
          seed: "v2",
          from: 220,
          to: 380,
          movement: waves("u", [1, 4, 6]),
          q: 0.8,
          depth: 0.5,
        }),
        0.6,
      ],
      [sprinkle(length, "v3", eventCount(length, 34), drops(320, 1100, 0.012, 0.03)), 0.4],
    ),

  cavern: (length) => {
    // Equal shortest and longest values fix the second argument of `bubble` at 0.03, so only the
    // pitch varies. `sprinkle` gives each drop its own slot: 9 drops in 10 seconds have slots of
    // 1.1 seconds, which keeps them from bunching up.
    const falling = sprinkle(length, "c1", eventCount(length, 0.9), drops(700, 1600, 0.03, 0.03));
    const draught = stream(length, {
      seed: "c2",
      from: 90,
      to: 190,
      movement: waves("k", [1, 2, 3]),
      q: 1.2,
      depth: 0.4,
    });
    return mix(length, [draught, 0.8], [falling, 0.35], [withRoom(falling, 2.6, 3500, 1.5), 0.3]);
  },

  // Three time scales make the fire: slow noise for the flames, about 11 crackles per second, and
  // roughly one knock of wood per second.
  hearth: (length) =>
    mix(
      length,
      [
        stream(length, {
          seed: "f1",
          from: 110,
          to: 300,
          movement: waves("e", [3, 5, 8, 13]),
          q: 0.6,
          depth: 0.5,
        }),
        1,
      ],
      [
        stream(length, {
          seed: "f2",
          from: 500,
          to: 1100,
          movement: waves("f", [4, 7, 11]),
          q: 0.7,
          depth: 0.7,
        }),
        0.3,
      ],
      [
        sprinkle(length, "f3", eventCount(length, 11), (random, k) =>
          hiss(1200 + 2400 * random(), { attack: 0.0005, ring: 0.002 + 0.006 * random(), seed: k }),
        ),
        0.7,
      ],
      [
        sprinkle(length, "f4", eventCount(length, 0.9), (random, k) =>
          hit("wood", { pitch: 1 + random(), hardness: 0.5, ring: 0.4, seed: k }),
        ),
        0.45,
      ],
    ),

  market: (length) => {
    // At 16 per second, three or four murmurs overlap on average. The same voices are used dry and
    // with reverb, with the dry ones slightly louder, so the crowd seems near.
    const voices = sprinkle(length, "crowd", eventCount(length, 16), murmur);
    const air = stream(length, {
      seed: "k1",
      from: 350,
      to: 450,
      movement: waves("l", [2, 3]),
      q: 0.5,
      depth: 0.2,
    });
    return mix(length, [voices, 0.35], [withRoom(voices, 1, 2500), 0.3], [air, 0.2]);
  },

  // `hum` rounds 55 Hz so that whole periods fit: in a loop of 10.5 seconds, 577.5 periods become
  // 578, or about 55.05 Hz.
  machinery: (length) =>
    mix(
      length,
      [hum(length, 55), 1],
      [pistons(length), 0.5],
      [
        stream(length, { seed: "m1", from: 500, to: 700, movement: waves("m", [3, 5]), q: 0.5, depth: 0.2 }),
        0.25,
      ],
    ),
};
