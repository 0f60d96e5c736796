import type { Score } from "../../score/score";

/** A pipe over a drone: an upward leap, then steps back down. Bar 3 repeats bar 1 a step lower. */
export const greenhollow: Score = {
  hall: 1.4,
  chords: "1 | 4 1 | 2 | 1/5 5",
  rhythm: { a: "1 .5 .5 1 1", b: "1.5 .5 2", c: "1 .5 .5 2" },
  lead: { voice: "flute", tune: "a 12 10 11 12 15 | b 13 12 10 | a 11 9 10 11 13 | c 12 11 10 9" },
  parts: {
    answer: {
      voice: "shawm",
      tune: "_ | (2 .5 .5 1) _ 8 9 10 | _ | (2 .5 .5 1) _ 4 6 7",
      level: -9,
      room: 0.4,
    },
    wheel: { voice: "drone", tune: "(4) 5 | (4) ~ | (4) ~ | (4) ~", level: -13 },
    strings: { voice: "dulcimer", inner: 3, range: "g3 d5", play: "1 - 3 2 - 3 2 3", level: -8 },
    bass: { voice: "uprightbass", bass: "r . . r 5 . r n|r . . r r . r n", low: "e2", level: -8 },
    drums: { hits: { frame: "X..ox.o.", tambourine: "......x." }, level: -13 },
  },
};
