import type { Score } from "../../score/score";

/** The melody of `high-street` at half speed, with the buzz of a broken strip light. */
export const undercroft: Score = {
  hall: 3,
  leadAbove: 2,
  chords: "1 | 3:3 7/3:1 | 6 47 | 6 5sus",
  lead: {
    voice: "pulse",
    tune: "(1 1 1 1) _ 8 10 11 | (3 1) 12 11 | (1 1 1 1) 10 11 10 9 | (4) 8",
    room: 0.45,
  },
  parts: {
    low: { voice: "pad", inner: 2, range: "g2 g3", level: -6, passing: false, room: 0.3 },
    drips: {
      voice: "keys",
      octave: 2,
      tune: "_ | (2.5 1.5) _ 5 | _ | (1.5 .5 2) _ 5 3",
      level: -11,
      room: 0.7,
    },
    bass: { voice: "bass", bass: "r . . . . . r .", low: "c2", level: -5 },
    drums: {
      hits: {
        tick: "x.oo............|................|.......x.o......|..............oo",
        barrel: "o.......|........|o.......|.....o..",
      },
      level: -14,
      room: 0.5,
    },
  },
};
