import type { Score } from "../../score/score";

/** A figure of one bar, repeated a third lower and then a step higher. A half cadence leads back to the start. */
export const town: Score = {
  swing: 0.56,
  hall: 1.1,
  chords: "1 5/3 | 6 3/3 | 4 1/3 | 27 5",
  rhythm: { a: ".5 .5 1 .5 .5 1", b: ".5 .5 .5 .5 2" },
  lead: { voice: "lute", tune: "a 10 11 12 11 10 9 | =1-2 | =1+1 | b 11 10 9 8 9", room: 0.2 },
  parts: {
    answer: { voice: "flute", tune: "(2 2) 8 7 | (2 2) 8 5 | (2 2) 6 8 | (2 .5 .5 1) 6 12 13 14", level: -6 },
    strum: { voice: "guitar", inner: 3, range: "e3 e4", play: "- - d . - - d u", level: -8, gate: 0.7 },
    bass: { voice: "uprightbass", bass: "r . - r r . - n", low: "e2", level: -6 },
    drums: { hits: { frame: "x...o.x.", tambourine: "..o...o.", shaker: "o.ooo.ooo.ooo.oo" }, level: -13 },
  },
};
