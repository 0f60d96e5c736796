import type { Score } from "../../score/score";

/** A turning figure that gets higher each time over a galloping bass. The last repetition leads back to the first. */
export const boss: Score = {
  hall: 1.1,
  chords: "1 | 6 | 4 | 5",
  rhythm: { a: "1 .5 .5 1.5 .5" },
  lead: { voice: "horn", octave: 1, tune: "a 12 13 12 10 12 | a 13 12 13 15 14 | =1+3 | =1+2", room: 0.25 },
  parts: {
    choir: { voice: "choir", inner: 3, range: "d3 d5", level: -7, passing: false, room: 0.35 },
    drive: { voice: "lowstrings", inner: 3, range: "d3 d4", play: "x 1 1 x 1 1 x 1", level: -6 },
    stabs: {
      voice: "pulse",
      inner: 3,
      range: "a3 f5",
      play: "- - x - - - x -|- - x - - x - x",
      gate: 0.4,
      level: -10,
    },
    bass: { voice: "bass", bass: "r r r 8 r r 8 n", low: "d2", level: -4 },
    drums: {
      hits: {
        taiko: "X.xxX.x.|X.xxX.xx",
        snare: "..x...x.|..x...x.|..x...x.|..x.xxXX",
        crash: "X.......|........|x.......|........",
      },
      level: -5,
    },
  },
};
