import type { Score } from "../../score/score";

/** A rising fanfare that steps back down to the root. */
export const victory: Score = {
  hall: 1.6,
  chords: "1 6:1 2:1 | 5:1 1:3",
  rhythm: { a: "t t t 1 1 .5 .5", b: "1 3" },
  lead: { voice: "horn", tune: "a 5 6 7 8 10 9 8 | b 9 8" },
  parts: {
    second: { voice: "shawm", tune: "(1 1 1 1) _ 5 8 6 | (1 3) 7 5", level: -7 },
    inner: { voice: "strings", inner: 3, range: "e3 a4", level: -8, passing: false },
    harp: {
      voice: "dulcimer",
      inner: 3,
      range: "g3 e5",
      play: "1 2 3 2 1 2 3 2|1 2 1 2 3 - - -",
      level: -11,
    },
    bass: { voice: "bass", bass: "r . r . r . r .|r . r . . . . .", low: "e2", level: -6 },
    drums: {
      hits: {
        timpani: "X...x.xx|x.X.....",
        snare: "x.....x...x.xxxx|xxxxX...........",
        crash: "x.......|..x.....",
      },
      level: -9,
    },
  },
};
