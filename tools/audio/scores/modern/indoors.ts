import type { Score } from "../../score/score";

/** One phrase, repeated a step lower, over a guitar slightly off the beat. */
export const indoors: Score = {
  hall: 1,
  chords: "17 | 67 | 27 | 57",
  rhythm: { a: "1.5 1.5 1", b: "1.5 2.5" },
  lead: { voice: "vibes", tune: "a 12 14 13 | b 12 10 | =1-1 | =2-1", room: 0.25 },
  parts: {
    guitar: {
      voice: "guitar",
      inner: 3,
      range: "e3 f#4",
      play: "x . - x - - x .|- x . - x . - -",
      level: -5,
      gate: 0.9,
    },
    answer: {
      voice: "flute",
      tune: "_ | (2 .5 .5 1) _ 8 9 10 | _ | (2 .5 .5 1) _ 9 10 11",
      level: -9,
      room: 0.35,
    },
    air: { voice: "strings", inner: 2, range: "g#3 a4", level: -12 },
    bass: { voice: "uprightbass", bass: "r . . 5 5 . . r", low: "e2", level: -6 },
    drums: { hits: { shaker: "xoooxooo", rimshot: "x..x..x...x..x..", kick: "o...o..." }, level: -14 },
  },
};
