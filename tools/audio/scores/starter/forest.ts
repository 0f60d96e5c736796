import type { Score } from "../../score/score";

/** The raised fourth stands out where the flute pauses, and a distant reed answers. */
export const forest: Score = {
  hall: 2,
  chords: "1 | 2 | 6 3 | 2 5",
  rhythm: { a: "1.5 .5 .5 .5 1", b: "1.5 .5 2" },
  lead: { voice: "flute", tune: "a 12 13 14 13 12 | b 11 12 13 | a 15 16 17 15 14 | b 11 12 14", room: 0.35 },
  parts: {
    answer: {
      voice: "reed",
      tune: "_ | (2 .5 .5 1) _ 4 5 6 | (2 2) 6 5 | (2 .5 .5 1) _ 5 6 7",
      level: -8,
      room: 0.4,
    },
    inner: { voice: "strings", inner: 3, range: "e3 b4", level: -11 },
    harp: { voice: "harp", inner: 3, range: "g#3 e5", play: "1 2 3 4 3 2 3 2", level: -8, room: 0.35 },
    bass: { voice: "uprightbass", bass: "r . . . r . . n", low: "d2", level: -8 },
    drums: { hits: { shaker: "o.oo..o.", frame: "o.......|....o..." }, level: -17, room: 0.3 },
  },
};
