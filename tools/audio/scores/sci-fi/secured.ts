import type { Score } from "../../score/score";

/** Rising notes, like lights that turn on one after the other. */
export const secured: Score = {
  hall: 2.2,
  chords: "1:3 7:1 | 1",
  lead: { voice: "horn", tune: "(1.5 .5 1 1) 5 7 8 9 | (4) 10" },
  parts: {
    lights: {
      voice: "glass",
      octave: 1,
      tune: "(.5 .5 .5 .5 .5 .5 .5 .5) 1 3 5 8 10 8 7 9 | (4) 12",
      level: -7,
      room: 0.4,
    },
    inner: { voice: "rim", inner: 3, range: "d3 a4", level: -6, passing: false },
    choir: { voice: "choir", inner: 2, range: "a3 d5", level: -9, passing: false },
    bass: { voice: "bass", bass: "r . r . r . r .|r . . . . . . .", low: "d2", level: -6 },
    drums: {
      hits: { kick: "X...x.x.|X.......", tick: "x.x.x.x.|........", crash: "........|x......." },
      level: -10,
    },
  },
};
