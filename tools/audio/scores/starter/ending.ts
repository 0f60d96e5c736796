import type { Score } from "../../score/score";

/** The title's melody in major. */
export const ending: Score = {
  hall: 2.4,
  chords: "1 | 6 1/5 | 4 2 | 1/5 5",
  rhythm: { a: "1.5 .5 1 1", b: "1.5 .5 2" },
  lead: { voice: "choir", tune: "a 5 8 9 10 | b 10 11 12 | a 13 12 11 9 | b 10 8 9", room: 0.35 },
  parts: {
    answer: {
      voice: "horn",
      tune: "_ | (2 .5 .5 1) _ 5 4 3 | _ | (2 .5 .5 1) _ 2 3 4",
      level: -5,
      room: 0.35,
    },
    inner: { voice: "strings", inner: 3, range: "e3 a4", level: -8 },
    harp: { voice: "harp", inner: 3, range: "a3 e5", play: "1 2 3 4 3 2 3 2", level: -8, room: 0.35 },
    bells: {
      voice: "chime",
      octave: 1,
      tune: "(2 2) _ 12 | (3 1) _ 12 | (2 2) _ 11 | (3 1) _ 9",
      level: -13,
      room: 0.5,
    },
    bass: { voice: "bass", bass: "r . . . r . . n", low: "d2", level: -7 },
    drums: {
      hits: {
        timpani: "X.......|........|x.......|....o.xx",
        crash: "o...............|................|................|................",
      },
      level: -13,
      room: 0.4,
    },
  },
};
