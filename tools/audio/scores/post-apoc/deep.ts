import type { Score } from "../../score/score";

/** A melody that goes up and down in steps, with a hammer on the beat. */
export const deep: Score = {
  hall: 3,
  leadAbove: 4,
  chords: "1 | 4 1/5 | 3 | 7 2/3",
  rhythm: { a: "1.5 .5 2", b: "1 1 2" },
  lead: { voice: "humming", octave: 1, tune: "a 8 9 10 | b 11 10 8 | =1+2 | b 11 10 9", room: 0.4 },
  parts: {
    low: { voice: "humming", inner: 2, range: "f2 c3", level: -8, passing: false, room: 0.4 },
    echo: { voice: "pipe", octave: 3, tune: "_ | (3 1) _ 5 | _ | (2.5 1.5) _ 4", level: -15, room: 0.7 },
    bass: { voice: "lowstrings", bass: "r . . - r . - -", low: "c2", gate: 0.8, level: -6 },
    drums: {
      hits: { scrap: "X.......|........|X.......|....x...", barrel: "x...o...", tambourine: "..o...o." },
      level: -14,
      room: 0.5,
    },
  },
};
