import type { Score } from "../../score/score";

/** A relaxed walk that starts on the offbeat and pauses often. `undercroft` uses the same melody. */
export const highStreet: Score = {
  swing: 0.6,
  hall: 0.8,
  chords: "17 | 47 | 37 27 | 57",
  rhythm: { a: ".5 .5 .5 .5 1.5 .5", b: ".5 .5 .5 .5 2" },
  lead: {
    voice: "electric",
    tune: "a _ 8 10 11 12 11 | b 10 11 10 9 8 | a _ 10 11 12 13 12 | b 11 12 11 10 9",
    room: 0.2,
  },
  parts: {
    keys: {
      voice: "keys",
      inner: 3,
      range: "e3 e4",
      play: "x . - x . - - -|- x . - - x - -",
      level: -6,
      gate: 0.9,
    },
    answer: { voice: "vibes", tune: "_ | (2.5 .5 1) _ 12 13 | _ | (2.5 .5 1) _ 9 12", level: -9, room: 0.35 },
    air: { voice: "pad", inner: 2, range: "e3 e4", level: -12, passing: false },
    bass: {
      voice: "bass",
      bass: "r . - r 5 - r n|r . - r 5 - 8 n|r . - r r - r n|r . - r 5 - 8 n",
      low: "e2",
      level: -6,
    },
    drums: {
      hits: { kick: "X..o..x.|X..o..x.", brush: "o.x.o.x.", rimshot: "......x.|......xo", hat: "x.o.x.oo" },
      level: -10,
    },
  },
};
