import type { Score } from "../../score/score";

/** A pushing semitone that gets higher each time. The last bar leads back to the start. */
export const trouble: Score = {
  hall: 0.7,
  chords: "1 | 2 | 6 | 77 2",
  rhythm: { a: ".5 1 .5 1 .5 .5", b: ".5 1 .5 2" },
  lead: { voice: "sax", octave: 1, tune: "a 12 13 12 10 9 10 | =1+1 | =1+3 | b 14 13 12 11", room: 0.15 },
  parts: {
    stabs: {
      voice: "keys",
      inner: 3,
      range: "f3 f4",
      play: "- x - - - x - -|- x - x - - x -",
      level: -6,
      gate: 0.5,
    },
    chop: { voice: "electric", inner: 3, range: "c4 c5", play: "- - x - - - x u", level: -9, gate: 0.25 },
    bass: { voice: "bass", bass: "r r - r 8 - r n", low: "e2", level: -3 },
    drums: {
      hits: {
        kick: "X..x.X..|X..x.Xx.",
        snare: "..X...X.",
        hat: "xoxoxoxo",
        clap: "......x.",
        crash: "x.......|........|........|........",
      },
      level: -5,
    },
  },
};
