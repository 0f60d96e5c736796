import type { Score } from "../../score/score";

/** A signal horn in threes against a wall of oil drums. */
export const raid: Score = {
  hall: 1,
  chords: "1 | 1/3 6 | 4 | 5",
  rhythm: { a: "1.5 1.5 1", b: "1.5 .5 2" },
  lead: { voice: "horn", octave: 2, tune: "a 5 8 9 | b 10 9 8 | a 8 11 10 | b 9 8 7", room: 0.25 },
  parts: {
    saw: { voice: "fiddle", inner: 3, range: "f3 b4", play: "3 2 3 1 3 2 3 1", gate: 0.7, level: -6 },
    drive: { voice: "lowstrings", inner: 3, range: "c3 c4", play: "x - - x - - x -", level: -6 },
    bass: { voice: "bass", bass: "r r r r r r r n", low: "c2", level: -4 },
    drums: {
      hits: {
        barrel: "X.ox.oX.|X.ox.oxx",
        taiko: "X.......|X.......",
        scrap: "..x...x...x.x...",
        snare: "........|........|........|....xxXX",
      },
      level: -4,
    },
  },
};
