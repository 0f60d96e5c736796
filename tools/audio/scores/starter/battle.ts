import type { Score } from "../../score/score";

/**
 * A figure over a driving bass, played three times, each time a step higher. It is mostly a tenth above the bass,
 * which sounds open.
 */
export const battle: Score = {
  hall: 0.9,
  chords: "1 | 2 | 1 3 | 7 2",
  rhythm: { a: "1.5 .5 .5 .5 1", b: ".5 .5 1 .5 .5 1" },
  lead: { voice: "pulse", octave: 1, tune: "a 10 9 8 9 10 | =1+1 | =1+2 | b 14 13 14 13 12 11", room: 0.2 },
  parts: {
    brass: { voice: "horn", octave: 1, tune: "(2 2) 5 1 | (2 2) 6 4 | (2 2) 3 5 | (2 2) 4 2", level: -6 },
    drive: { voice: "lowstrings", inner: 3, range: "e3 e4", play: "x 3 2 3 x 3 2 3", level: -6 },
    bass: { voice: "bass", bass: "r r 8 r r 8 r n", low: "d2", level: -4 },
    drums: {
      hits: {
        taiko: "X..x..x.|X..x..xx",
        snare: "....x.......x..o",
        hat: "xoxoxoxo",
        crash: "x.......|........|........|........",
      },
      level: -5,
    },
  },
};
