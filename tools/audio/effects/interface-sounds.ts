/*
 * Builds the recipes for menu and shop actions from instrument phrases, struck materials and
 * noise. `playSound` calls a recipe's `layers` with the sound's `root` and a `put` function, and
 * `put` adds a finished buffer to a shared mix at a start time in seconds and a level. Timing
 * therefore comes from the numbers and not from the order of the calls. Times inside a `phrase`
 * count from the start of that phrase, and the time given to `put` is added to them.
 */
import { air, hiss } from "./air-and-voices";
import { hit, thud } from "./hits";
import type { Recipe } from "./recipe";
import { phrase, scatter } from "./sequences";

/**
 * The pitch is also the seed, so two coins of equal pitch are identical, while another pitch also
 * gets its own detuning and noise. At 3.05 the lowest tone is near 2745 Hz, and `hit` drops the
 * two highest of metal's six partials because they would be above 9000 Hz.
 */
const coin = (pitch: number) =>
  hit("metal", { pitch, hardness: 0.45, ring: 0.5, roughness: 0.5, seed: pitch });

/** Short, soft sounds with notes that match the music, which is mostly in A. */
export const INTERFACE_SOUNDS: Readonly<Record<string, Recipe>> = {
  confirm: {
    layers: ({ root, put }) => {
      put(
        phrase("keys", root, [
          [0, 0, 0.05, 0.5],
          [0.045, 7, 0.08, 0.7],
        ]),
      );
      put(phrase("marimba", root + 12, [[0.045, 7, 0.05, 0.6]]), 0, 0.4);
    },
  },
  cancel: {
    layers: ({ root, put }) => {
      put(
        phrase("keys", root + 12, [
          [0, 0, 0.05, 0.6],
          [0.055, -5, 0.08, 0.5],
        ]),
      );
      put(
        phrase("reed", root, [
          [0, 0, 0.04, 0.4],
          [0.055, -5, 0.05, 0.4],
        ]),
        0,
        0.35,
      );
    },
  },
  cursor: {
    trim: -5,
    layers: ({ root, put }) => {
      put(phrase("marimba", root, [[0, 0, 0.04, 0.5]]));
      put(hit("wood", { hardness: 0.3, pitch: 2 }), 0, 0.12);
    },
  },
  select: {
    trim: -3,
    layers: ({ root, put }) => {
      put(phrase("chime", root + 12, [[0, 0, 0.06, 0.5]]));
      put(phrase("pizzicato", root, [[0, 0, 0.05, 0.6]]), 0, 0.6);
    },
  },
  error: {
    trim: -2,
    layers: ({ root, put }) => {
      // Two notes a half tone apart clash, and the whole pair sounds twice, 75 ms apart.
      for (const at of [0, 0.075]) {
        put(
          phrase("reed", root - 5, [
            [0, 0, 0.05, 0.8],
            [0, 1, 0.05, 0.8],
          ]),
          at,
        );
        put(hit("metal", { pitch: 0.35, hardness: 0.2, ring: 0.1 }), at, 0.3);
      }
    },
  },
  page: {
    trim: -4,
    layers: ({ put }) => {
      put(air(0.2, 1400, 4200, { top: 0.55, q: 0.8, sharpness: 1.3 }));
      // Each grain has its index as seed, so its noise differs from its neighbours'. The 14 grains
      // start within 0.16 * 0.92 s, about one every 10 ms, and merge into a rustle.
      put(
        scatter(0.16, 14, (k, random) => hiss(2500 + 3000 * random(), { ring: 0.004, seed: k }), {
          fade: 0.2,
        }),
        0.01,
        0.7,
      );
      put(hit("paper", { hardness: 0.4 }), 0.15, 0.6);
    },
  },
  "menu-open": {
    trim: -4,
    layers: ({ root, put }) => {
      put(air(0.17, 700, 3200, { top: 0.6, q: 0.9 }), 0, 0.5);
      put(
        phrase("harp", root + 12, [
          [0, 0, 0.1, 0.5],
          [0.05, 7, 0.1, 0.6],
        ]),
      );
    },
  },
  "menu-close": {
    trim: -4,
    layers: ({ root, put }) => {
      put(air(0.15, 2600, 600, { top: 0.25, q: 0.9, seed: 2 }), 0, 0.5);
      put(
        phrase("harp", root + 12, [
          [0, 7, 0.1, 0.5],
          [0.05, 0, 0.1, 0.5],
        ]),
      );
      put(hit("paper", { hardness: 0.2, pitch: 0.6 }), 0.1, 0.3);
    },
  },
  pause: {
    trim: -2,
    room: 0.2,
    layers: ({ root, put }) => {
      put(
        phrase("chime", root + 12, [
          [0, 12, 0.1, 0.5],
          [0.09, 5, 0.2, 0.5],
        ]),
      );
      // Doubles the second chime note one octave lower: 5 half tones above `root` against 12 + 5.
      put(phrase("keys", root, [[0.09, 5, 0.2, 0.5]]), 0, 0.7);
    },
  },
  equip: {
    trim: -1,
    layers: ({ put }) => {
      put(hit("cloth", { hardness: 0.4 }), 0, 0.5);
      put(hit("metal", { pitch: 1.5, hardness: 0.6, ring: 0.16, seed: 4 }), 0.03, 0.8);
      put(hit("metal", { pitch: 1.1, hardness: 0.4, ring: 0.12, seed: 5 }), 0.075, 0.6);
      put(thud(200, 120, 0.02), 0.075, 0.4);
    },
  },
  unequip: {
    trim: -3,
    layers: ({ put }) => {
      put(hit("metal", { pitch: 0.95, hardness: 0.35, ring: 0.1, seed: 6 }), 0, 0.5);
      put(air(0.15, 1700, 700, { top: 0.35, q: 0.7, sharpness: 1.4, seed: 3 }), 0.02, 1);
      put(hit("cloth", { hardness: 0.2 }), 0.09, 0.5);
    },
  },
  buy: {
    layers: ({ root, put }) => {
      put(coin(2.3), 0, 0.6);
      put(coin(3.05), 0.06, 0.8);
      put(
        phrase("chime", root, [
          [0.02, 5, 0.05, 0.4],
          [0.09, 9, 0.2, 0.6],
        ]),
        0,
        0.6,
      );
    },
  },
  sell: {
    layers: ({ put }) => {
      put(hit("wood", { pitch: 0.8, hardness: 0.4 }), 0, 0.7);
      // A `skew` of 0.8 raises positions to the power 1.25, which crowds the coins towards the
      // start. The last one begins at most 0.18 s into the scatter, so about 0.21 s into the
      // sound.
      put(
        scatter(0.2, 6, (k, random) => coin(1.9 + 1.3 * random() + k * 0.01), {
          skew: 0.8,
          fade: 0.5,
          seed: 7,
        }),
        0.03,
        0.7,
      );
      put(thud(170, 110, 0.02), 0, 0.4);
    },
  },
  save: {
    room: 0.3,
    layers: ({ root, put }) => {
      put(
        phrase("chime", root, [
          [0, 0, 0.2, 0.5],
          [0.08, 7, 0.2, 0.5],
          [0.16, 14, 0.25, 0.6],
        ]),
      );
      put(
        phrase("pad", root - 12, [
          [0, 0, 0.2, 0.5],
          [0, 7, 0.2, 0.5],
        ]),
        0,
        0.6,
      );
    },
  },
};
