import type { Score } from "../../score/score";

/** Bar 3 repeats bar 1 two steps higher. The last bar ends like a question, which the first bar answers. */
export const commons: Score = {
  hall: 1.3,
  chords: "1 3 | 6 7 | 3 7 | 4 5/3",
  rhythm: { a: "1.5 .5 1.5 .5", b: "1 .5 .5 2" },
  lead: { voice: "fiddle", tune: "a 8 10 12 11 | b 10 11 10 9 | a 10 12 14 13 | b 11 10 11 12", room: 0.25 },
  parts: {
    answer: {
      voice: "bellows",
      tune: "_ | (2 .5 .5 1) _ 4 5 7 | _ | (2 .5 .5 1) _ 9 8 7",
      level: -8,
      room: 0.3,
    },
    inner: { voice: "bellows", inner: 2, range: "d3 g4", level: -11 },
    picking: { voice: "worn", inner: 3, range: "g3 d5", play: "1 3 2 3 1 3 2 3", level: -6 },
    bass: { voice: "uprightbass", bass: "r . . r r . . n", low: "d2", level: -7 },
    drums: { hits: { barrel: "o.......|o.....o.", shaker: "..o...o." }, level: -16 },
  },
};
