/*
 * Builds the recipes for footsteps, objects and larger events by layering struck materials, low
 * thuds, bubbles and noise. A typical recipe puts a contact at 0, then adds a `scatter` of small
 * random hits for debris or grains, and may close with a heavier hit at a fixed time. Random
 * values come from seeded generators, so `hit` and `scatter` give the same result on each render.
 * The times are seconds from the start of the sound and are not checked here against the planned
 * length, so a late layer needs a plan that is long enough.
 */
import { air, glide, hiss } from "./air-and-voices";
import { bubble, hit, thud } from "./hits";
import type { MaterialName } from "./materials";
import type { Recipe } from "./recipe";
import { creak, phrase, scatter } from "./sequences";

/** Footsteps play hundreds of times per hour, so they are quiet and soft. */
function footstep(ground: MaterialName, grit: () => Float32Array, level: number): Recipe {
  // The trim lowers the loudness target from -17 to -24. It applies to the finished mix, so the
  // levels below only set the balance between the layers.
  return {
    trim: -7,
    layers: ({ put }) => {
      put(hit(ground, { hardness: 0.25, ring: 0.6, seed: 2 }), 0.002, 0.9);
      put(thud(130, 75, 0.022), 0, 0.8);
      // `grit` is a function, so its sound is made when the recipe is rendered and not when this
      // module loads.
      put(grit(), 0.012, level);
    },
  };
}

/**
 * The outer call fixes the range and the inner one renders it: `grains(7, 900, 2500)` gives seven
 * short noises with values from 900 up to 2500. The index as seed keeps them from being copies of
 * each other.
 */
const grains = (count: number, from: number, to: number) => () =>
  scatter(0.09, count, (k, random) => hiss(from + (to - from) * random(), { ring: 0.006, seed: k }));

export const FOOTSTEPS: Readonly<Record<string, Recipe>> = {
  footstep: footstep("earth", grains(7, 900, 2500), 0.35),
  "footstep-stone": footstep("stone", () => hit("stone", { pitch: 1.5, hardness: 0.4, seed: 4 }), 0.5),
  "footstep-wood": footstep("wood", () => hit("wood", { pitch: 0.95, hardness: 0.55, ring: 1.1 }), 1.5),
  "footstep-water": footstep(
    "water",
    () => scatter(0.11, 6, (_, random) => bubble(600 + 900 * random(), 0.012), { fade: 0.4 }),
    0.7,
  ),
};

export const THING_SOUNDS: Readonly<Record<string, Recipe>> = {
  pickup: {
    layers: ({ root, put }) => {
      put(hit("cloth", { hardness: 0.3 }), 0, 0.25);
      put(
        phrase("marimba", root, [
          [0, 3, 0.04, 0.6],
          [0.045, 12, 0.08, 0.8],
        ]),
      );
      put(phrase("harp", root, [[0.045, 12, 0.1, 0.5]]), 0, 0.5);
    },
  },
  coin: {
    layers: ({ root, put }) => {
      // Start, relative pitch and level. The ratio 1.335 is five half tones (2 ** (5 / 12)), the
      // same step that the chime makes at 0.07. The last two are quiet bounces.
      const coins = [
        [0, 1, 0.8],
        [0.07, 1.335, 1],
        [0.19, 1.12, 0.3],
        [0.27, 1.4, 0.2],
      ] as const;
      for (const [at, pitch, level] of coins) {
        put(
          hit("metal", { pitch: 2.5 * pitch, hardness: 0.45, ring: 0.6, roughness: 0.5, seed: pitch }),
          at,
          level,
        );
      }
      put(
        phrase("chime", root + 7, [
          [0, 0, 0.06, 0.5],
          [0.07, 5, 0.4, 0.6],
        ]),
        0,
        0.55,
      );
    },
  },
  drink: {
    layers: ({ put }) => {
      // Three swallows, each higher than the one before: the main bubble starts from 210, 245 and
      // 280 Hz. A smaller bubble follows each after 20 ms.
      for (const [i, at] of [0, 0.11, 0.21].entries()) {
        put(bubble(210 + 35 * i, 0.022), at, 1);
        put(bubble(430 + 60 * i, 0.012), at + 0.02, 0.5);
        put(hiss(900, { ring: 0.012, seed: i }), at, 0.35);
      }
    },
  },
  eat: {
    layers: ({ put }) => {
      for (const [at, count] of [
        [0, 11],
        [0.15, 8],
      ] as const) {
        // `count` is also the seed, so the second bite differs in its timing as well as having
        // fewer grains, 8 instead of 11.
        const crunch = scatter(
          0.07,
          count,
          (k, random) => hiss(900 + 2600 * random(), { ring: 0.005, attack: 0.0005, seed: count + k }),
          { skew: 0.7, seed: count },
        );
        put(crunch, at, 1);
        put(hit("flesh", { hardness: 0.4, pitch: 1.7, ring: 0.5 }), at, 0.4);
      }
    },
  },
  switch: {
    layers: ({ put }) => {
      put(hit("metal", { pitch: 2.2, hardness: 0.7, ring: 0.05, seed: 11 }), 0, 0.7);
      put(hit("wood", { pitch: 1.9, hardness: 0.6, ring: 0.5 }), 0.045, 1);
      put(hit("metal", { pitch: 1.6, hardness: 0.5, ring: 0.06, seed: 12 }), 0.045, 0.6);
    },
  },
  lever: {
    layers: ({ put }) => {
      // Five ratchet clicks, 42 ms apart, rise in pitch from 0.9 to 1.14. The last is at 0.168,
      // and the stop at 0.215 comes about one step later, so the rhythm runs on into it.
      for (let click = 0; click < 5; click++) {
        put(
          hit("metal", { pitch: 0.9 + 0.06 * click, hardness: 0.5, ring: 0.05, seed: click }),
          click * 0.042,
          0.5,
        );
      }
      put(hit("metal", { pitch: 0.45, hardness: 0.7, ring: 0.15 }), 0.215, 0.8);
      put(hit("wood", { pitch: 0.6, hardness: 0.5 }), 0.215, 0.9);
      put(thud(160, 90, 0.03), 0.215, 0.7);
    },
  },
  unlock: {
    layers: ({ put }) => {
      // The sixth click starts at most 0.13 * 0.92 * 5.8 / 6 = 0.116 s in, so the key has stopped
      // rattling before the lock turns at 0.17.
      const key = scatter(
        0.13,
        6,
        (k, random) => hit("metal", { pitch: 2 + 0.9 * random(), hardness: 0.4, ring: 0.07, seed: 40 + k }),
        { fade: 0.3, seed: 8 },
      );
      put(key, 0, 0.5);
      put(hit("metal", { pitch: 1.15, hardness: 0.6, ring: 0.09, seed: 13 }), 0.17, 1);
      put(hit("wood", { pitch: 0.75, hardness: 0.5 }), 0.175, 0.6);
    },
  },
  door: {
    room: 0.15,
    layers: ({ put }) => {
      put(hit("metal", { pitch: 1.1, hardness: 0.3, ring: 0.12 }), 0, 0.35);
      // The click rate starts at 28 per second, peaks at 62 after about 60% of the time and then
      // slows. The creak ends at 0.04 + 0.27 = 0.31, just after the door lands at 0.3, so a change
      // of either time can open a gap.
      put(creak(0.27, 28, 62), 0.04, 1.5);
      put(hit("wood", { pitch: 0.6, hardness: 0.6, ring: 1.1 }), 0.3, 0.6);
      put(thud(150, 85, 0.03), 0.3, 0.4);
    },
  },
  chest: {
    room: 0.2,
    layers: ({ root, put }) => {
      put(hit("metal", { pitch: 0.9, hardness: 0.4, ring: 0.12 }), 0, 0.6);
      put(hit("wood", { pitch: 0.7, hardness: 0.4 }), 0.05, 0.8);
      put(creak(0.14, 80, 150), 0.06, 0.35);
      put(
        phrase("bell", root, [
          [0.15, 0, 0.3, 0.5],
          [0.22, 7, 0.3, 0.6],
        ]),
        0,
        0.6,
      );
    },
  },
  gate: {
    room: 0.2,
    trim: -2,
    layers: ({ put }) => {
      put(hit("metal", { pitch: 0.5, hardness: 0.5 }), 0, 0.6);
      // The links start no later than about 0.55 s into the sound, which leaves a short pause
      // before the heavy stop at 0.62.
      const chain = scatter(0.55, 20, (k, random) =>
        hit("metal", { pitch: 0.5 + 0.2 * random(), hardness: 0.3, ring: 0.3, seed: k }),
      );
      put(chain, 0.05, 0.6);
      put(hit("metal", { pitch: 0.35, hardness: 0.6, ring: 0.4 }), 0.62, 0.9);
      put(thud(140, 80, 0.05), 0.62, 0.5);
    },
  },
  craft: {
    room: 0.12,
    layers: ({ put }) => {
      // The metal keeps seed 21, so the same object seems to be struck three times and only the
      // level grows. The stone uses the start time as seed and varies.
      for (const [at, level] of [
        [0, 0.7],
        [0.12, 0.8],
        [0.25, 1],
      ] as const) {
        put(hit("metal", { pitch: 1.25, hardness: 0.8, ring: 0.3, seed: 21 }), at, level);
        put(hit("stone", { pitch: 0.8, hardness: 0.6, seed: at }), at, 0.5 * level);
      }
    },
  },
  dig: {
    layers: ({ put }) => {
      put(hit("metal", { pitch: 1.4, hardness: 0.3, ring: 0.08 }), 0, 0.25);
      put(hit("earth", { hardness: 0.8, pitch: 1.5 }), 0, 0.9);
      put(air(0.16, 700, 1500, { top: 0.4, q: 0.6, sharpness: 1.2 }), 0, 1);
      const clods = scatter(
        0.2,
        12,
        (k, random) => hit("earth", { pitch: 1.5 + 3 * random(), hardness: 0.4, ring: 0.5, seed: k }),
        { skew: 0.7, fade: 0.8 },
      );
      put(clods, 0.19, 0.7);
    },
  },
};

/**
 * `STARTER_RECIPES` spreads this table after the footsteps and things, so an id that is repeated
 * here would silently replace theirs.
 */
export const EVENT_SOUNDS: Readonly<Record<string, Recipe>> = {
  "break-wood": {
    layers: ({ put }) => {
      put(hiss(1800, { attack: 0.0005, ring: 0.014 }), 0, 1.1);
      put(hit("wood", { pitch: 0.7, hardness: 1, ring: 1.2 }), 0, 1);
      put(thud(200, 90, 0.04), 0, 0.6);
      // A `skew` of 0.6 raises positions to the power 1.67. The seventh of the 12 splinters would
      // start halfway without it, but now starts from about 0.5 ** 1.67 = 0.31 of the way.
      const splinters = scatter(
        0.33,
        12,
        (k, random) => hit("wood", { pitch: 0.8 + 1.6 * random(), hardness: 0.6, ring: 0.7, seed: k }),
        { skew: 0.6, fade: 0.85, seed: 6 },
      );
      put(splinters, 0.03, 0.8);
    },
  },
  "break-glass": {
    layers: ({ put }) => {
      put(hiss(2600, { kind: "high", ring: 0.02 }), 0, 0.7);
      put(thud(300, 140, 0.02), 0, 0.5);
      const pane = scatter(0.07, 9, (k, random) =>
        hit("glass", { pitch: 0.7 + 1.3 * random(), hardness: 0.9, ring: 0.3, seed: k }),
      );
      put(pane, 0, 0.7);
      // Seeds from 40 on keep the shards' detuning apart from the pane's, which uses 0 to 8. At
      // the highest pitch, near 2.8, glass's second partial would be about 11 kHz, so `hit` keeps
      // only the first.
      const shards = scatter(
        0.36,
        16,
        (k, random) => hit("glass", { pitch: 1 + 1.8 * random(), hardness: 0.3, ring: 0.16, seed: 40 + k }),
        { skew: 0.7, fade: 0.9 },
      );
      put(shards, 0.05, 0.45);
    },
  },
  rubble: {
    layers: ({ put }) => {
      put(thud(120, 60, 0.09), 0, 0.9);
      put(air(0.55, 300, 130, { top: 0.1, q: 0.6 }), 0, 0.9);
      // Squaring the random value favours large, low stones: 0.5 gives a pitch of 0.4 + 1.3 * 0.25
      // = 0.725, where the plain value would give 1.05.
      const stones = scatter(
        0.5,
        15,
        (k, random) =>
          hit("stone", { pitch: 0.4 + 1.3 * random() ** 2, hardness: 0.3 + 0.5 * random(), seed: k }),
        { skew: 0.55, fade: 0.9 },
      );
      put(stones, 0, 0.9);
    },
  },
  splash: {
    layers: ({ put }) => {
      put(thud(190, 90, 0.04), 0, 0.6);
      put(hiss(1100, { q: 0.4, ring: 0.07 }), 0, 1.1);
      put(air(0.5, 2600, 900, { top: 0.12, q: 0.5, sharpness: 1.8 }), 0.03, 0.6);
      // `bubble` takes no seed, so the drops differ only through the random frequency and ring. A
      // drop lasts five times its ring, from 50 to 125 ms.
      const drops = scatter(0.7, 26, (_, random) => bubble(450 + 1300 * random(), 0.01 + 0.015 * random()), {
        skew: 0.6,
        fade: 0.85,
        seed: 9,
      });
      put(drops, 0.05, 1.2);
    },
  },
  "flame-up": {
    layers: ({ put }) => {
      put(hiss(2600, { attack: 0.001, ring: 0.008 }), 0, 0.5);
      put(air(0.38, 180, 1300, { top: 0.3, q: 0.5, sharpness: 1.5, back: 0.4, seed: 6 }), 0.01, 1.3);
      put(thud(95, 60, 0.07), 0.05, 0.7);
      const sparks = scatter(
        0.25,
        7,
        (k, random) => hiss(2000 + 2500 * random(), { ring: 0.003, attack: 0.0005, seed: 60 + k }),
        { seed: 10 },
      );
      put(sparks, 0.1, 0.7);
    },
  },
  "machine-start": {
    layers: ({ put }) => {
      put(hit("metal", { pitch: 0.5, hardness: 0.5, ring: 0.15 }), 0, 0.8);
      const motor = glide(
        0.68,
        [
          [0, 45],
          [0.7, 130],
          [1, 125],
        ],
        {
          harmonics: [0.6, 1, 0.5, 0.5, 0.25, 0.3, 0.1, 0.15],
          // Rises to full over the first fifth, while the second factor falls to 0 at the end. `x`
          // must not exceed 1, because a negative number to the power 0.7 is NaN.
          loudness: (x) => Math.min(1, x * 5) * (1 - x) ** 0.7,
        },
      );
      put(motor, 0.02, 1);
      put(air(0.66, 900, 2600, { top: 0.6, q: 0.8, sharpness: 1.2 }), 0.02, 0.5);
      // The gaps shrink from 0.11 to 0.06 s, so the knocks speed up with the motor.
      for (const at of [0.14, 0.25, 0.34, 0.41, 0.47]) {
        put(hit("metal", { pitch: 0.7, hardness: 0.3, ring: 0.06 }), at, 0.35);
      }
    },
  },
  alarm: {
    trim: -2,
    room: 0.15,
    layers: ({ root, put }) => {
      // Even strokes play 12 and odd ones 17, a fourth higher. The start time is inside the
      // phrase, which begins with silence, so both voices are put at 0.
      for (let stroke = 0; stroke < 6; stroke++) {
        const at = stroke * 0.14;
        const halfTones = stroke % 2 ? 17 : 12;
        put(phrase("bell", root, [[at, halfTones, 0.06, 0.8]]), 0, 0.7);
        put(phrase("pulse", root, [[at, halfTones, 0.08, 0.7]]), 0, 0.6);
      }
    },
  },
  thunder: {
    room: 0.2,
    layers: ({ put }) => {
      put(hiss(1400, { q: 0.4, ring: 0.05 }));
      const claps = scatter(
        0.4,
        9,
        (k, random) => hiss(300 + 900 * random(), { q: 0.5, ring: 0.05, seed: k }),
        {
          fade: 0.7,
        },
      );
      put(claps, 0.02, 0.9);
      put(air(1.35, 220, 75, { top: 0.12, q: 0.5, sharpness: 1.3 }), 0.03, 2.2);
      put(air(0.8, 130, 90, { top: 0.4, q: 0.7, seed: 4 }), 0.45, 1.5);
    },
  },
  teleport: {
    room: 0.3,
    layers: ({ root, put }) => {
      // The loudness is 0 at both ends and full in the middle, so the tone enters and leaves
      // without a click. The chime notes at 0.36 and 0.4 start as it fades and carry the sound on.
      const flight = glide(
        0.42,
        [
          [0, 180],
          [0.6, 720],
          [1, 2200],
        ],
        { harmonics: [1, 0.35, 0.2], loudness: (x) => Math.sin(Math.PI * x) ** 0.8, vibrato: 1.2, rate: 24 },
      );
      put(flight, 0, 0.6);
      put(air(0.42, 400, 5000, { top: 0.9, q: 1.8, sharpness: 1.6 }), 0, 0.8);
      put(
        phrase("chime", root + 12, [
          [0.36, 7, 0.1, 0.5],
          [0.4, 12, 0.1, 0.5],
        ]),
        0,
        0.6,
      );
    },
  },
};
