import type { Score } from "../../score/score";

/** A slow procession. Every bar ends lower than it starts, and the lowered second leads back to the root. */
export const barrow: Score = {
  hall: 3,
  leadAbove: 2.5,
  chords: "1 4 | 6 2 | 7 6 | 1/3 2",
  rhythm: { a: "2 .5 .5 1", b: "1.5 .5 2" },
  lead: { voice: "choir", tune: "a 12 13 12 11 | b 10 11 9 | a 14 15 14 13 | b 12 10 11", room: 0.45 },
  parts: {
    inner: { voice: "drone", inner: 2, range: "c3 g4", level: -9, passing: false, room: 0.4 },
    feast: {
      voice: "dulcimer",
      octave: 1,
      tune: "(1 .5 .5 2) _ 9 8 5 | _ | (1 .5 .5 2) _ 11 10 8 | _",
      level: -13,
      room: 0.6,
    },
    bass: { voice: "lowstrings", bass: "r . r .", low: "c2", gate: 0.95, level: -6, room: 0.25 },
    drums: { hits: { taiko: "x...o.o.|x......." }, level: -12, room: 0.45 },
  },
};
