import type { Score } from "../../score/score";

/** A jig: three quick steps and a stamp. The lowered seventh leads into the next round. */
export const greenMan: Score = {
  swing: 0.667,
  hall: 0.8,
  chords: "1:3 4:1 | 7 1/5 | 4:3 6:1 | 5 7",
  rhythm: { a: "t t t 1 t t t 1", b: "1 t t t 2" },
  lead: {
    voice: "lute",
    tune: "a 12 14 15 17 17 16 15 13 | b 14 13 12 11 12 | a 13 14 15 18 18 17 16 15 | b 16 17 16 15 14",
    room: 0.15,
  },
  parts: {
    answer: { voice: "reed", tune: "_ | (2 1 1) _ 8 10 | _ | (2 1 1) _ 9 7", level: -8, room: 0.25 },
    strum: { voice: "guitar", inner: 3, range: "d3 f#4", play: "- d - u - d - u", level: -8, gate: 0.6 },
    bass: { voice: "uprightbass", bass: "r 5 r r|r - r 5", low: "d2", level: -6 },
    drums: { hits: { frame: "x..o.ox..o.o", tap: "...x.....x..", tambourine: "...o..|...o.o" }, level: -13 },
  },
};
