import type { Score } from "../../score/score";

/**
 * The melody leaps up a sixth and steps back down, then repeats this a step higher. The bass descends until the last
 * chord.
 */
export const sad: Score = {
  hall: 2.4,
  chords: "1 5/3 | 6 1/5 | 4 1/3 | 2 5M",
  rhythm: { a: "1.5 .5 1 1", b: "1.5 .5 2" },
  lead: { voice: "strings", tune: "a 12 17 16 15 | b 13 14 15 | =1+1 | b 16 15 14#", room: 0.35 },
  parts: {
    answer: {
      voice: "reed",
      tune: "_ | (2 .5 .5 1) _ 8 9 10 | _ | (2 .5 .5 1) _ 9 8 7#",
      level: -6,
      room: 0.4,
    },
    inner: { voice: "pad", inner: 3, range: "d3 a4", level: -9 },
    harp: { voice: "harp", inner: 3, range: "a3 f5", play: "- 1 2 3 - 1 2 3", level: -11, room: 0.4 },
    bass: { voice: "lowstrings", bass: "r . r .", low: "f2", gate: 1, level: -7, room: 0.25 },
  },
};
