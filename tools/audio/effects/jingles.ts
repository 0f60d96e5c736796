/*
 * Composes short tunes from note lists and renders them as recipes. Each `layers` function builds
 * one phrase per instrument voice, and `put` mixes them. The voices stay together only because
 * their note times count from the same zero, so a note moved in one voice may need its partners
 * moved too. Drum strokes are no phrases and get their times from `put`.
 */
import { playDrum } from "../instruments/drums";
import { randomOf } from "../signal/random";
import type { Recipe } from "./recipe";
import { type PhraseNote, phrase } from "./sequences";

/**
 * The shared start time makes the notes sound together. The result is a plain note list, so it can
 * be a whole phrase or be spread between single notes.
 */
const chord = (at: number, halfTones: readonly number[], seconds: number, force: number): PhraseNote[] =>
  halfTones.map((steps) => [at, steps, seconds, force]);

/** Short pieces for the music's instruments, all in A like the town theme and the fanfare. */
export const JINGLES: Readonly<Record<string, Recipe>> = {
  "level-up": {
    room: 0.3,
    layers: ({ root, put }) => {
      put(
        phrase("chime", root, [
          [0, 0, 0.12, 0.65],
          [0.08, 4, 0.12, 0.65],
          [0.16, 7, 0.12, 0.65],
          [0.24, 12, 0.6, 0.85],
        ]),
      );
      put(phrase("horn", root - 12, [[0, 0, 0.2, 0.6], ...chord(0.24, [4, 7, 12], 0.4, 0.7)]), 0, 0.5);
      put(phrase("choir", root, chord(0.22, [0, 7], 0.42, 0.5)), 0, 0.5);
    },
  },
  victory: {
    room: 0.3,
    layers: ({ root, put }) => {
      put(
        phrase("horn", root, [
          [0, -5, 0.08, 0.75],
          [0.11, -5, 0.08, 0.75],
          [0.22, -5, 0.08, 0.8],
          [0.33, 0, 0.2, 0.9],
          [0.55, -1, 0.08, 0.8],
          [0.66, 4, 0.3, 1],
        ]),
      );
      put(
        phrase("strings", root - 12, [
          ...chord(0.3, [0, 4, 7], 0.2, 0.7),
          ...chord(0.64, [4, 7, 12], 0.32, 0.8),
        ]),
        0,
        0.6,
      );
      // A new generator with the same seed for each stroke makes all three start from the same
      // random state. The strokes at 0.33 and 0.66 fall on the horn's longer notes.
      for (const at of [0, 0.33, 0.66]) put(playDrum("timpani", 0.8, randomOf("victory")), at, 0.35);
      put(playDrum("crash", 0.7, randomOf("victory")), 0.66, 0.2);
    },
  },
  "item-get": {
    room: 0.25,
    layers: ({ root, put }) => {
      put(
        phrase("marimba", root, [
          [0, 0, 0.1, 0.7],
          [0.09, 5, 0.1, 0.7],
          [0.18, 9, 0.1, 0.75],
          [0.27, 12, 0.3, 0.9],
        ]),
      );
      // The last three notes start 10 ms apart, which rolls the chord as the marimba reaches its
      // top note at 0.27. They give no force, so `phrase` uses 0.7.
      put(
        phrase("harp", root - 12, [
          [0, 5, 0.3],
          [0.27, 0, 0.4],
          [0.28, 7, 0.4],
          [0.29, 16, 0.4],
        ]),
        0,
        0.7,
      );
    },
  },
  "quest-complete": {
    room: 0.3,
    layers: ({ root, put }) => {
      put(
        phrase("keys", root, [
          [0, 7, 0.14, 0.6],
          [0.13, 5, 0.14, 0.6],
          [0.26, 9, 0.14, 0.7],
          [0.42, 7, 0.5, 0.85],
        ]),
      );
      put(
        phrase("strings", root - 12, [
          ...chord(0, [5, 9, 12], 0.36, 0.6),
          ...chord(0.4, [0, 7, 16], 0.4, 0.7),
        ]),
        0,
        0.7,
      );
      put(phrase("bell", root, [[0.42, 12, 0.5, 0.6]]), 0, 0.45);
    },
  },
  "game-over": {
    room: 0.3,
    layers: ({ root, put }) => {
      put(
        phrase("strings", root, [
          [0, 7, 0.3, 0.6],
          [0.3, 5, 0.3, 0.55],
          [0.6, 3, 0.3, 0.5],
          [0.9, 0, 0.4, 0.5],
        ]),
      );
      put(
        phrase("lowstrings", root - 12, [
          [0, 0, 0.55, 0.5],
          [0.6, -4, 0.28, 0.5],
          [0.9, 0, 0.4, 0.5],
        ]),
        0,
        0.7,
      );
      put(phrase("bell", root - 12, [[0.9, 0, 0.6, 0.5]]), 0, 0.5);
    },
  },
  secret: {
    room: 0.35,
    layers: ({ root, put }) => {
      put(
        phrase("harp", root - 12, [
          [0, 0, 0.3, 0.6],
          [0.08, 4, 0.3, 0.6],
          [0.16, 8, 0.3, 0.65],
          [0.24, 12, 0.3, 0.65],
          [0.32, 16, 0.3, 0.7],
        ]),
      );
      // Continues the harp's climb in steps of 4 every 80 ms: the harp ends 16 - 12 = 4 above
      // `root`, and 8 is the next step. The final 9 forms a major chord with the choir's -7 and 0.
      put(
        phrase("chime", root, [
          [0.4, 8, 0.1, 0.6],
          [0.48, 9, 0.3, 0.75],
        ]),
      );
      put(phrase("choir", root, chord(0.42, [-7, 0], 0.2, 0.5)), 0, 0.4);
    },
  },
};
