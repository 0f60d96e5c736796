/*
 * Describes the sounds of combat as recipes: weapons, the voices and bodies of fighters, and
 * spells. A recipe's `layers` function creates short sounds and passes them to `put` with a start
 * in seconds and a level, so layers overlap freely and the starts decide what is heard as one
 * blow. Recipes with tuned layers mostly take `root` and give their notes as semitones from it;
 * those of noise and hits ignore it. Random parts are seeded, so a recipe renders the same each
 * time.
 */
import { air, glide, hiss, vocal } from "./air-and-voices";
import { bubble, hit, thud } from "./hits";
import type { Recipe } from "./recipe";
import { phrase, scatter } from "./sequences";

/** Each sound has air first, then the contact, then the body. */
export const WEAPON_SOUNDS: Readonly<Record<string, Recipe>> = {
  attack: {
    trim: -2,
    layers: ({ put }) => {
      // The sweep reaches 2600 Hz after 0.25 * 0.42 = 0.105 seconds and then falls to 380 * (2600
      // / 380) ** 0.3, about 677 Hz.
      put(air(0.25, 380, 2600, { top: 0.42, back: 0.3, sharpness: 2.4, q: 1.5 }));
      // Its own seed gives this lower layer different noise from the first. It peaks at 0.12
      // seconds, just behind the other one, which gives the swing weight.
      put(air(0.2, 200, 700, { top: 0.5, back: 0.4, seed: 2, q: 0.8 }), 0.02, 0.6);
      put(hit("cloth", { hardness: 0.2 }), 0, 0.12);
    },
  },
  miss: {
    trim: -4,
    layers: ({ put }) => {
      put(air(0.13, 1200, 3800, { top: 0.5, back: 0.5, q: 2.2, seed: 8 }));
      // Without `back`, the frequency falls all the way to 900 Hz, so the swing seems to pass by.
      // No contact follows.
      put(air(0.16, 2600, 900, { top: 0.3, q: 1.6, seed: 9 }), 0.09, 0.6);
    },
  },
  damage: {
    layers: ({ put }) => {
      put(thud(230, 78, 0.05), 0, 0.75);
      put(hit("flesh", { hardness: 1, pitch: 1.6 }));
      put(hiss(1400, { ring: 0.022 }), 0, 1.1);
      // The pitch rises briefly to 230 Hz after 0.056 seconds and then drops, while the formants
      // move to a darker vowel.
      const cry = vocal(
        0.28,
        [
          [0, 210],
          [0.2, 230],
          [1, 130],
        ],
        [
          [750, 1250],
          [480, 1000],
        ],
        { breath: 0.25 },
      );
      // Starts 25 milliseconds late, so that the voice answers the blow instead of covering it.
      put(cry, 0.025, 1.1);
    },
  },
  "sword-hit": {
    layers: ({ put }) => {
      // Peaks at 0.045 seconds, so the air is still rising when the blade lands at 0.03.
      put(air(0.05, 1200, 4000, { top: 0.9 }), 0, 0.4);
      put(hit("metal", { pitch: 1.9, hardness: 0.95, ring: 0.3 }), 0.03, 1.1);
      // Only 4 milliseconds after the metal: too short to hear as a second hit, but the bright
      // edge comes first.
      put(hit("flesh", { hardness: 0.8 }), 0.034, 0.8);
      put(hiss(3200, { ring: 0.01 }), 0.03, 0.7);
      put(thud(210, 90, 0.03), 0.03, 0.6);
    },
  },
  "blunt-hit": {
    layers: ({ put }) => {
      put(air(0.06, 300, 900, { top: 0.9 }), 0, 0.4);
      // The thud, wood and hiss share one start so that they fuse into a single blow. Move them
      // together.
      put(thud(190, 68, 0.07), 0.035, 0.7);
      put(hit("wood", { pitch: 0.85, hardness: 0.9, ring: 1.2 }), 0.035, 1.2);
      put(hit("flesh", { hardness: 0.6, pitch: 1.2 }), 0.04, 0.9);
      put(hiss(1100, { ring: 0.03 }), 0.035, 1.1);
    },
  },
  "pierce-hit": {
    layers: ({ put }) => {
      put(air(0.05, 2200, 5200, { top: 0.85, q: 2 }), 0, 0.7);
      put(hiss(4200, { ring: 0.006 }), 0.04, 1);
      put(hit("flesh", { hardness: 0.9, pitch: 2.1, ring: 0.7 }), 0.043, 0.9);
      // Peaks after 9 milliseconds and then falls in pitch, as a short breath after the point has
      // gone in.
      put(air(0.09, 2400, 700, { top: 0.1, q: 1 }), 0.05, 0.6);
    },
  },
  guard: {
    room: 0.15,
    layers: ({ put }) => {
      put(hit("wood", { pitch: 0.8, hardness: 0.9, ring: 1.3 }));
      put(hit("stone", { pitch: 0.7, hardness: 0.5 }), 0, 0.7);
      put(hit("metal", { pitch: 0.62, hardness: 0.55, ring: 0.45 }), 0.004, 0.9);
      put(thud(170, 95, 0.04), 0, 0.5);
    },
  },
  parry: {
    room: 0.15,
    layers: ({ put }) => {
      put(hit("metal", { pitch: 2.1, hardness: 0.95, ring: 0.45 }), 0, 0.8);
      // The pitches 2.1 and 1.37 are in no simple ratio, so the two blades clash instead of
      // forming a chord. The other seed also sets this hit apart from the first.
      put(hit("metal", { pitch: 1.37, hardness: 0.8, ring: 0.55, seed: 5 }), 0.006, 0.7);
      put(hiss(3000, { kind: "high", ring: 0.008 }), 0, 0.4);
      put(air(0.2, 3200, 5200, { top: 0.2, q: 4 }), 0.01, 0.3);
      put(thud(240, 120, 0.02), 0, 0.5);
    },
  },
  critical: {
    room: 0.15,
    layers: ({ put }) => {
      put(air(0.07, 500, 4500, { top: 0.95 }), 0, 0.6);
      put(hit("metal", { pitch: 1.25, hardness: 1, ring: 0.35, seed: 8 }), 0.05, 0.8);
      put(hit("stone", { pitch: 0.6, hardness: 1 }), 0.05, 1);
      put(hiss(1900, { ring: 0.045 }), 0.05, 1.2);
      put(thud(260, 62, 0.09), 0.05, 1.1);
      // Comes 35 milliseconds after the main impact, so it is heard as a second, softer blow.
      put(hit("flesh", { hardness: 1, pitch: 1.4 }), 0.085, 0.8);
    },
  },
  "bow-shot": {
    layers: ({ put }) => {
      // Uses the fixed note 52 instead of `root`, so a bow sounds the same whatever the key.
      put(phrase("pizzicato", 52, [[0, 0, 0.06, 0.9]]), 0, 0.9);
      put(hit("wood", { pitch: 1.4, hardness: 0.4 }), 0.004, 0.4);
      put(air(0.16, 2400, 900, { top: 0.2, q: 2 }), 0.012, 0.7);
    },
  },
};

/** Voices and bodies of fighters. */
export const FIGHTER_SOUNDS: Readonly<Record<string, Recipe>> = {
  "enemy-hurt": {
    layers: ({ put }) => {
      put(hit("flesh", { hardness: 0.8, pitch: 1.3, seed: 3 }), 0, 0.7);
      // The pitch jumps from 320 to 430 Hz in the first quarter, which makes a yelp, higher than
      // the cry in `damage`.
      const yelp = vocal(
        0.26,
        [
          [0, 320],
          [0.25, 430],
          [1, 240],
        ],
        [
          [620, 1700],
          [380, 1300],
        ],
        { breath: 0.35, seed: 3 },
      );
      put(yelp, 0.015, 1.2);
    },
  },
  "enemy-die": {
    room: 0.15,
    layers: ({ put }) => {
      const groan = vocal(
        0.36,
        [
          [0, 260],
          [0.15, 280],
          [1, 85],
        ],
        [
          [700, 1500],
          [300, 800],
        ],
        { breath: 0.4, seed: 4 },
      );
      put(groan, 0, 1.1);
      // The body lands at three quarters of the groan, when `shout` has faded to 0.25 ** 1.3,
      // about 0.165.
      put(thud(150, 60, 0.06), 0.27, 0.9);
      put(air(0.24, 1500, 350, { top: 0.15, q: 0.6 }), 0.26, 1);
    },
  },
  "player-die": {
    room: 0.3,
    layers: ({ root, put }) => {
      put(thud(160, 62, 0.09), 0, 0.6);
      // The notes fall from 7 to 3 to -1 semitones and end just below the root, so the tune
      // doesn't come to rest. Bell and low strings enter with the last note at 0.4 seconds.
      put(
        phrase("choir", root, [
          [0, 7, 0.2, 0.6],
          [0.2, 3, 0.2, 0.6],
          [0.4, -1, 0.3, 0.5],
        ]),
      );
      put(phrase("bell", root - 12, [[0.4, -1, 0.4, 0.6]]), 0, 0.6);
      put(phrase("lowstrings", root - 12, [[0.4, -5, 0.3, 0.6]]), 0, 0.5);
    },
  },
  "enemy-notice": {
    layers: ({ root, put }) => {
      // The jump of 6 semitones, a tritone, sounds alarming. Horn and metal start with the second
      // note at 0.07 seconds, so shift all three together.
      put(
        phrase("pulse", root, [
          [0, 0, 0.05, 0.8],
          [0.07, 6, 0.16, 1],
        ]),
      );
      put(phrase("horn", root, [[0.07, 11, 0.16, 0.9]]), 0, 0.7);
      put(hit("metal", { pitch: 1.7, hardness: 0.5, ring: 0.3 }), 0.07, 0.25);
    },
  },
};

export const SPELL_SOUNDS: Readonly<Record<string, Recipe>> = {
  heal: {
    room: 0.3,
    layers: ({ root, put }) => {
      // A major chord, 0, 4, 7 and 12, spread upward in steps of 0.07 seconds. Each note is
      // slightly louder than the one before, so the figure opens up.
      put(
        phrase("chime", root, [
          [0, 0, 0.3, 0.45],
          [0.07, 4, 0.3, 0.5],
          [0.14, 7, 0.3, 0.55],
          [0.21, 12, 0.3, 0.6],
        ]),
      );
      put(
        phrase("choir", root, [
          [0, 0, 0.3, 0.4],
          [0.02, 7, 0.28, 0.4],
        ]),
        0,
        0.45,
      );
      put(air(0.45, 1500, 4500, { top: 0.5, q: 2 }), 0, 0.1);
    },
  },
  cast: {
    room: 0.25,
    layers: ({ root, put }) => {
      const call = glide(
        0.32,
        [
          [0, 220],
          [1, 660],
        ],
        {
          harmonics: [1, 0.5, 0.3, 0.1],
          // Replaces the default fade. The exponent moves the peak from the middle to about 61
          // percent, or 0.195 seconds, so the call swells while its pitch rises.
          loudness: (x) => Math.sin(Math.PI * x ** 1.4),
          vibrato: 0.5,
          rate: 22,
        },
      );
      put(call, 0, 0.6);
      put(air(0.32, 500, 4200, { top: 0.75, q: 1.6 }), 0, 0.8);
      put(phrase("choir", root, [[0, 12, 0.2, 0.6]]), 0, 0.5);
    },
  },
  "fire-spell": {
    layers: ({ put }) => {
      put(air(0.58, 260, 900, { top: 0.28, q: 0.6, sharpness: 1.4, back: 0.2 }), 0, 1.2);
      put(thud(120, 55, 0.12), 0.09, 0.7);
      // `scatter` passes the index first and `random` second, the reverse of `sprinkle` in the
      // ambience layers.
      const crackle = scatter(
        0.5,
        18,
        (k, random) => hiss(1500 + 2500 * random(), { ring: 0.004, attack: 0.0005, seed: k }),
        { fade: 0.7 },
      );
      put(crackle, 0.08, 0.8);
    },
  },
  "ice-spell": {
    room: 0.25,
    layers: ({ root, put }) => {
      const frost = scatter(
        0.22,
        15,
        (k, random) => hit("glass", { pitch: 0.9 + 1.2 * random(), hardness: 0.7, ring: 0.15, seed: k }),
        { skew: 1.6, fade: 0, seed: 2 },
      );
      put(frost, 0, 0.5);
      put(air(0.3, 2500, 5500, { top: 0.7, q: 3 }), 0, 0.4);
      // Strikes right after the 0.22 seconds of frost, together with the first chime, so the
      // crackling ends in one clear crack.
      put(hit("glass", { pitch: 0.6, hardness: 0.9, ring: 1.4, seed: 9 }), 0.23, 0.8);
      put(
        phrase("chime", root, [
          [0.23, 7, 0.3, 0.6],
          [0.25, 1, 0.3, 0.5],
        ]),
        0,
        0.5,
      );
    },
  },
  "lightning-spell": {
    layers: ({ root, put }) => {
      put(hiss(3200, { q: 0.4, attack: 0.0005, ring: 0.018 }), 0, 1.2);
      // Squaring the random number favors low frequencies: a draw of 0.5 gives 2625 Hz instead of
      // 3750. Seeds from 20 upward keep the arcs apart from the default seed of the first hiss.
      const arcs = scatter(
        0.16,
        13,
        (k, random) =>
          hiss(1500 + 4500 * random() ** 2, { attack: 0.0003, ring: 0.003 + 0.006 * random(), seed: 20 + k }),
        { fade: 0.5, seed: 3 },
      );
      put(arcs, 0.01, 1.2);
      // `glide` leaves out harmonics from 9000 Hz up, so only three of the six sound at 2600 Hz.
      // The others join as the pitch falls, which makes the tone rougher toward the end.
      const fall = glide(
        0.17,
        [
          [0, 2600],
          [0.25, 700],
          [1, 110],
        ],
        { harmonics: [1, 0.8, 0.7, 0.5, 0.4, 0.3], vibrato: 2, rate: 75 },
      );
      put(fall, 0, 0.5);
      put(phrase("pulse", root, [[0, -12, 0.08, 1]]), 0, 0.25);
    },
  },
  "earth-spell": {
    layers: ({ put }) => {
      // The rumble peaks at 0.38 seconds, just before the impact at 0.4, and the stones of the
      // tremor fill the same 0.4 seconds.
      put(air(0.45, 70, 260, { top: 0.85, q: 0.6, sharpness: 1.2 }), 0, 1.4);
      const tremor = scatter(
        0.4,
        12,
        (k, random) => hit("stone", { pitch: 0.45 + 0.4 * random(), hardness: 0.3, seed: k }),
        { skew: 1.5, fade: 0, seed: 4 },
      );
      put(tremor, 0, 0.5);
      put(thud(170, 52, 0.14), 0.4, 1.3);
      put(hit("stone", { pitch: 0.45, hardness: 0.9, ring: 1.6 }), 0.4, 1.1);
      // Seeds start at 30 because the tremor uses 0 to 11. Sharing them would repeat the same
      // stones.
      const fragments = scatter(
        0.4,
        9,
        (k, random) => hit("stone", { pitch: 0.7 + random(), hardness: 0.4, seed: 30 + k }),
        { skew: 0.6, fade: 0.9, seed: 5 },
      );
      put(fragments, 0.45, 0.6);
    },
  },
  "wind-spell": {
    layers: ({ put }) => {
      // The three bright gusts peak at about 0.16, 0.25 and 0.35 seconds, so they follow one
      // another evenly. The low fourth layer lies under all of them and joins them into one wind.
      put(air(0.26, 500, 2600, { top: 0.6, back: 0.4, q: 2.6, seed: 11 }), 0, 0.9);
      put(air(0.26, 700, 3400, { top: 0.55, back: 0.4, q: 2.6, seed: 12 }), 0.11, 1);
      put(air(0.28, 600, 2900, { top: 0.5, back: 0.2, q: 2.6, seed: 13 }), 0.21, 0.8);
      put(air(0.48, 250, 600, { top: 0.5, back: 0.3, q: 0.7, seed: 14 }), 0, 0.7);
    },
  },
  buff: {
    room: 0.2,
    layers: ({ root, put }) => {
      put(
        phrase("keys", root + 12, [
          [0, 0],
          [0.06, 7],
          [0.12, 12, 0.18, 0.8],
        ]),
      );
      // Enters 10 milliseconds before the top key note and an octave below it, because the keys
      // play from `root + 12`.
      put(phrase("horn", root, [[0.11, 12, 0.14, 0.7]]), 0, 0.5);
      put(air(0.3, 600, 3500, { top: 0.7 }), 0, 0.3);
    },
  },
  debuff: {
    room: 0.2,
    layers: ({ root, put }) => {
      // The mirror image of `buff`: the notes fall and end a semitone below the keys' root, while
      // the glide sinks with them.
      put(
        phrase("keys", root + 12, [
          [0, 6],
          [0.07, 3],
          [0.14, -1, 0.15, 0.7],
        ]),
      );
      const sink = glide(
        0.32,
        [
          [0, 330],
          [1, 98],
        ],
        { harmonics: [1, 0.6, 0.4, 0.2], vibrato: 0.7, rate: 14 },
      );
      put(sink, 0, 0.6);
      put(air(0.3, 2600, 400, { top: 0.2 }), 0, 0.3);
    },
  },
  "poison-tick": {
    trim: -3,
    layers: ({ put }) => {
      put(bubble(330, 0.014));
      // Higher, quieter and 35 milliseconds later, so that two separate bubbles are heard.
      put(bubble(520, 0.01), 0.035, 0.8);
      put(hiss(2600, { ring: 0.012, seed: 5 }), 0.01, 0.25);
    },
  },
};
