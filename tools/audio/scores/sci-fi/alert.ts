import type { Score } from "../../score/score";

/** Two alarm tones over a figure that climbs. */
export const alert: Score = {
  hall: 0.8,
  chords: "1 | 2 | 3 | 6 2/3",
  rhythm: { a: "1 .5 1 .5 1", b: "1 .5 .5 2" },
  lead: { voice: "pulse", octave: 1, tune: "a 12 10 11 12 13 | =1+1 | =1+2 | b 15 16 15 13", room: 0.2 },
  parts: {
    alarm: {
      voice: "rim",
      octave: 2,
      tune: "(1 1 1 1) 5 8 5 8 | (1 1 1 1) 6 9 6 9 | (1 1 1 1) 5 7 5 7 | (1 1 1 1) 6 8 6 9",
      level: -10,
      gate: 0.9,
      room: 0.3,
    },
    pulse: { voice: "lowstrings", inner: 3, range: "d3 d4", play: "1 2 3 2 1 2 3 2", gate: 0.6, level: -6 },
    bass: { voice: "bass", bass: "r r 8 r r 8 r r", low: "d2", level: -4 },
    drums: {
      hits: {
        kick: "X...X...|X...X.x.",
        snare: "....X.......X...",
        tick: "xoxoxoxo",
        hat: "..x...x.",
        crash: "x.......|........|........|........",
      },
      level: -5,
    },
  },
};
