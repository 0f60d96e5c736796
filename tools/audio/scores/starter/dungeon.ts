import type { Score } from "../../score/score";

/** A piece with a few long notes. The lowered second leads to the root, with high bells above. */
export const dungeon: Score = {
  hall: 2.6,
  leadAbove: 2,
  chords: "1 | 2/3 | 1 7/3 | 6 5",
  rhythm: { a: "2 1 1", b: "3 1" },
  lead: { voice: "choir", octave: 1, tune: "a 5 4 3 | b 4 2 | a 3 4 2 | b 3 2", room: 0.45 },
  parts: {
    low: { voice: "lowstrings", inner: 2, range: "a2 a3", gate: 1, level: -8, passing: false },
    drips: {
      voice: "bell",
      octave: 3,
      tune: "(1.5 .5 2) _ 5 3 | (2.5 1.5) _ 4 | (1.5 .5 2) _ 5 1 | (3 1) _ 3",
      level: -11,
      room: 0.6,
    },
    bass: { voice: "pad", bass: "r . . .", low: "e2", level: -5 },
    drums: { hits: { taiko: "x......o|........|x......o|.....o.." }, level: -11, room: 0.4 },
  },
};
