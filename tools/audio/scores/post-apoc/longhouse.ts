import type { Score } from "../../score/score";

/** A lullaby on an old guitar, with the beat tapped on a tin. */
export const longhouse: Score = {
  swing: 0.6,
  hall: 1.2,
  chords: "1 67 | 2 6 | 4 1/3 | 1/5 5sus",
  rhythm: { a: "1 .5 .5 2", b: "1.5 .5 2" },
  lead: { voice: "worn", octave: 1, tune: "a 3 5 6 5 | a 2 3 5 3 | a 6 8 9 8 | b 5 3 2", room: 0.2 },
  parts: {
    tongues: {
      voice: "kalimba",
      octave: 1,
      tune: "(2 .5 .5 1) _ 8 9 10 | (2.5 .5 1) _ 6 8 | (2 .5 .5 1) _ 10 9 6 | (2.5 .5 1) _ 5 6",
      level: -8,
      room: 0.35,
    },
    inner: { voice: "bellows", inner: 2, range: "d3 e4", level: -9 },
    bass: { voice: "uprightbass", bass: "r . . . r . . 5", low: "d2", level: -7 },
    drums: { hits: { tap: "o...o..." }, level: -19 },
  },
};
