import type { Score } from "../../score/score";

/** Cheerful runs up to the lowered seventh, with plucked offbeats and a reed. */
export const shop: Score = {
  swing: 0.6,
  hall: 0.8,
  chords: "17 | 7 4 | 6 2 | 4 7",
  rhythm: { a: ".5 .5 .5 .5 1 1", b: ".5 .5 1 2" },
  lead: { voice: "lute", tune: "a 3 4 5 8 7 5 | b 9 8 7 6 | a 6 7 8 10 11 9 | b 8 7 6 4", room: 0.15 },
  parts: {
    answer: {
      voice: "reed",
      tune: "_ | (2 .5 .5 1) _ 1 3 4 | _ | (2 .5 .5 1) _ 7 6 4",
      level: -6,
    },
    offbeats: { voice: "pizzicato", inner: 3, range: "e3 e4", play: "- x - x - x - x", level: -7 },
    bars: { voice: "marimba", inner: 3, range: "c4 c5", play: "1 - - 2 3 - - -", level: -11 },
    bass: {
      voice: "uprightbass",
      bass: "r - 5 - r - 5 n|r - 5 - r - 5 -|r - 5 - r - 5 -|r - 5 - r - 5 n",
      low: "e2",
      level: -5,
    },
    drums: { hits: { tap: "x..ox..o|x..ox.oo", shaker: "o.o.o.o.", tambourine: "......x." }, level: -13 },
  },
};
