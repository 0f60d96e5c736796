import type { Score } from "../../score/score";

/** A dance tune that keeps repeating. Its beginning stays the same while the bass below changes. */
export const derelict: Score = {
  swing: 0.62,
  hall: 2.4,
  leadAbove: 3,
  chords: "1 | 47 7 | 67 | 4 5",
  rhythm: { a: "1.5 .5 1 1", b: "1 .5 .5 2" },
  lead: { voice: "reed", tune: "a 15 14 15 12 | b 10 9 10 11 | =1 | b 11 12 13 12", room: 0.4 },
  parts: {
    inner: { voice: "rim", inner: 2, range: "e3 g4", level: -9, passing: false, room: 0.4 },
    band: {
      voice: "keys",
      inner: 3,
      range: "e3 e4",
      play: "- - x - - - x -",
      level: -11,
      gate: 0.6,
      room: 0.5,
    },
    hull: { voice: "pad", tune: "(4) -6 | (4) ~ | (4) ~ | (4) ~", level: -10 },
    bass: { voice: "uprightbass", bass: "r . - - r . - -", low: "d2", level: -8, room: 0.3 },
    drums: {
      hits: {
        brush: "..x...x.",
        tick: "................|................|................|.........x.xx....",
      },
      level: -17,
      room: 0.4,
    },
  },
};
