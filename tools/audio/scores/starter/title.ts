import type { Score } from "../../score/score";

/** A rising fourth, then steps up to the peak in bar 3. The horn answers while the strings hold their notes. */
export const title: Score = {
  hall: 2.2,
  chords: "1 | 6 1/5 | 4 7 | 3:2 5sus:1 5M:1",
  rhythm: { a: "1.5 .5 1 1", b: "1.5 .5 2" },
  lead: { voice: "strings", tune: "a 5 8 9 10 | b 10 11 12 | a 13 12 11 9 | a 10 8 9 7#", room: 0.35 },
  parts: {
    answer: {
      voice: "horn",
      tune: "_ | (2 .5 .5 1) _ 5 4 3 | _ | (2 .5 .5 1) _ 2 3 4",
      level: -6,
      room: 0.4,
    },
    inner: { voice: "pad", inner: 3, range: "e3 c5", level: -9 },
    harp: { voice: "harp", inner: 3, range: "a3 e5", play: "1 2 3 4 3 2 3 2", level: -8, room: 0.35 },
    bass: { voice: "bass", bass: "r . . . r . . n", low: "d2", level: -7 },
    drums: {
      hits: {
        timpani: "X.......|........|x.......|......ox",
        crash: "o...............|................|................|................",
      },
      level: -13,
      room: 0.4,
    },
  },
};
