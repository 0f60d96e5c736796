import type { Score } from "../../score/score";

/** The lullaby of `longhouse`, played fast on pieces of pipe. */
export const held: Score = {
  hall: 1.6,
  chords: "1:1 4:1 1/3:1 2:1 | 5:1 1:3",
  lead: { voice: "pipe", tune: "(.5 .5 1 1 1) 3 5 6 5 6 | (1 3) 7 8" },
  parts: {
    second: { voice: "fiddle", tune: "(1 1 1 1) 1 1 3 4 | (1 3) 2 3", level: -5 },
    inner: { voice: "bellows", inner: 3, range: "d3 g4", level: -7, passing: false },
    picking: { voice: "worn", inner: 3, range: "g3 d5", play: "d - d u d - d u|d - d . . . . .", level: -7 },
    bass: { voice: "uprightbass", bass: "r . r . r . r .|r . r . . . . .", low: "d2", level: -6 },
    drums: { hits: { barrel: "x..ox..o|x.X.....", shaker: "xoxoxoxo|xox....." }, level: -11 },
  },
};
