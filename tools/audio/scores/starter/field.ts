import type { Score } from "../../score/score";

/** A walking tune. Bar 3 repeats bar 1 two steps higher, and the raised sixth makes it bright. */
export const field: Score = {
  hall: 1.6,
  chords: "1 | 4 7 | 3 7 | 4 5",
  rhythm: { a: "1 .5 .5 1.5 .5", b: "1 .5 .5 2" },
  lead: { voice: "flute", tune: "a 8 9 10 12 11 | a 13 14 13 11 9 | =1+2 | b 13 12 11 9" },
  parts: {
    answer: { voice: "horn", tune: "(2 2) 5 3 | (2 2) 4 2 | (2 2) 5 4 | (2 .5 .5 1) 4 2 3 5", level: -7 },
    strings: { voice: "strings", inner: 3, range: "e3 a4", level: -9 },
    strum: { voice: "guitar", inner: 3, range: "a3 e5", play: "d - d u - u d u", level: -8, gate: 0.8 },
    bass: {
      voice: "uprightbass",
      bass: "r . . r 5 . r n|r . . r r . 3 .|r . . r r . 3 .|r . . r r . 3 .",
      low: "d2",
      level: -6,
    },
    drums: { hits: { frame: "X..xo.x.", shaker: "xoxoxoxo" }, level: -12 },
  },
};
