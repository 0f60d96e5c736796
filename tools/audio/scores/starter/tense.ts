import type { Score } from "../../score/score";

/** A ticking clock under plucked strings, and a melody that creeps up one step at a time. */
export const tense: Score = {
  hall: 1.6,
  chords: "1 | 2 | 1/3 4 | 2 7",
  rhythm: { a: "2 1.5 .5", b: "1.5 .5 2" },
  lead: { voice: "strings", octave: 1, tune: "a 10 12 11 | =1+1 | a 12 13 12 | b 11 10 9", room: 0.3 },
  parts: {
    ticking: { voice: "pizzicato", inner: 3, range: "b3 b4", play: "1 3 2 3 1 3 2 3", level: -6, room: 0.25 },
    low: { voice: "lowstrings", inner: 2, range: "b2 b3", play: "x - - x - - x -", level: -7 },
    bass: { voice: "bass", bass: "r . . r . . r n", low: "d2", level: -6 },
    drums: {
      hits: { tap: "x.o.x.o.", taiko: "X..o....|X..o....", shaker: "..o...oo" },
      level: -11,
      room: 0.3,
    },
  },
};
