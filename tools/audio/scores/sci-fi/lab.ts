import type { Score } from "../../score/score";

/** A very regular piece, except for the raised fourth. */
export const lab: Score = {
  hall: 2,
  chords: "1 | 2 | 3/3 67 | 2 5",
  rhythm: { a: "1 1 1 1", b: "1 1 2" },
  lead: { voice: "glass", tune: "a 10 12 11 10 | b 9 11 13 | a 14 13 12 11 | b 10 11 9", room: 0.3 },
  parts: {
    inner: { voice: "rim", inner: 3, range: "e3 b4", level: -8, room: 0.35 },
    clockwork: {
      voice: "marimba",
      inner: 3,
      range: "e4 e5",
      play: "1 2 3 1 2 3 1 2|3 1 2 3 1 2 3 -",
      level: -10,
      room: 0.3,
    },
    bass: { voice: "bass", bass: "r . . . r . . .", low: "e2", level: -8 },
    drums: { hits: { tick: "x..x..x...x..x..", kick: "o......." }, level: -16 },
  },
};
