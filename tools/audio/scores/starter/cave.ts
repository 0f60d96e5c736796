import type { Score } from "../../score/score";

/** Bells that descend in steps, with long pauses for drops and echoes. */
export const cave: Score = {
  hall: 3,
  leadAbove: 2.5,
  chords: "1 | 6 | 47 | 5/3",
  rhythm: { a: "1.5 .5 2" },
  lead: { voice: "bell", octave: 2, tune: "a 10 9 8 | =1-2 | a 11 10 8 | a 9 8 7", room: 0.45 },
  parts: {
    echo: {
      voice: "chime",
      octave: 3,
      tune: "(3 1) _ 5 | (2.5 1.5) _ 6 | (3 .5 .5) _ 4 6 | (2.5 1.5) _ 5",
      level: -12,
      room: 0.7,
    },
    drops: {
      voice: "marimba",
      inner: 3,
      range: "f4 f5",
      play: "- - - 3 - - 1 -|- 2 - - - 3 - -",
      level: -14,
      room: 0.6,
    },
    depth: { voice: "choir", inner: 2, range: "d3 e4", level: -9, passing: false, room: 0.5 },
    bass: { voice: "pad", bass: "r . . .", low: "c2", level: -6 },
    drums: { hits: { taiko: "o.......|........|o.....o.|........" }, level: -15, room: 0.5 },
  },
};
