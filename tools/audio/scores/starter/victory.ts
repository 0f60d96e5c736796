import type { Score } from "../../score/score";

/** A fanfare: a triplet, answered by a leap. The second half descends in steps to a half cadence. */
export const victory: Score = {
  hall: 1.5,
  chords: "1 | 4 | 1/3 6 | 2 5",
  rhythm: { a: "1 t t t 1 1", b: "1.5 .5 1 1", c: "1.5 .5 2" },
  lead: { voice: "horn", tune: "a 8 8 9 10 12 10 | a 11 11 12 13 15 13 | b 12 11 10 8 | c 11 10 9" },
  parts: {
    second: { voice: "strings", tune: "(2 2) 5 5 | (2 2) 8 8 | (2 2) 5 6 | (2 2) 6 7", level: -6 },
    inner: { voice: "strings", inner: 2, range: "e3 a4", level: -9 },
    harp: { voice: "harp", inner: 3, range: "a3 a5", play: "1 2 3 2 1 2 3 2", level: -11 },
    bass: {
      voice: "bass",
      bass: "r . r . r . 5 n|r . r . r . 5 n|r . r . r . 5 n|r . r . r . 3 .",
      low: "e2",
      level: -6,
    },
    drums: {
      hits: {
        timpani: "X...x...|X...x...|X...x...|X...x.xx",
        snare: "x..ooox.x.......",
        crash: "x.......|........|........|........",
      },
      level: -10,
    },
  },
};
