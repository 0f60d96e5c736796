import type { Score } from "../../score/score";

/** Rises off the beat and ends with a clear cadence. */
export const sorted: Score = {
  hall: 1,
  chords: "1:2 7:.5 4:1.5 | 1",
  lead: { voice: "horn", octave: -1, tune: "(.5 .5 1 .5 1.5) 10 11 12 14 13 | (1.5 .5 2) 15 _ 15" },
  parts: {
    second: {
      voice: "sax",
      octave: -1,
      tune: "(.5 .5 1 .5 1.5) 8 8 10 11 11 | (1.5 .5 2) 12 _ 12",
      level: -5,
    },
    keys: { voice: "keys", inner: 3, range: "e3 a4", play: "x . - x x x . .|x . - - x - - -", level: -6 },
    bass: { voice: "bass", bass: "r . r . r r . .|r . - - r - - -", low: "e2", level: -5 },
    drums: {
      hits: {
        kick: "X..xxX..|X..xX...",
        snare: "..x...x...x.xxxx|X.......X.......",
        crash: "........|X.......",
      },
      level: -7,
    },
  },
};
