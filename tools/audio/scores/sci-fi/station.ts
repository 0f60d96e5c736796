import type { Score } from "../../score/score";

/** A rising fifth, followed by steps back down. The second time, the melody is higher. */
export const station: Score = {
  hall: 3,
  leadAbove: 3,
  chords: "1 5/3 | 4 | 3 | 7 5/3",
  rhythm: { a: "2 2", b: "1.5 .5 2" },
  lead: { voice: "choir", tune: "a 12 16 | b 15 14 13 | a 14 17 | b 16 15 16", room: 0.4 },
  parts: {
    inner: { voice: "rim", inner: 3, range: "d3 a4", level: -8, room: 0.4 },
    lights: { voice: "glass", inner: 3, range: "e5 f6", play: "1 - 2 - 3 - 2 -", level: -14, room: 0.45 },
    beacon: { voice: "glass", octave: 2, tune: "_ | (3 1) _ 5 | _ | (3 1) _ 5", level: -16, room: 0.7 },
    bass: { voice: "pad", bass: "r . . .", low: "d2", level: -6 },
    drums: { hits: { kick: "o..o....|o..o....", tick: "....o..." }, level: -14, room: 0.3 },
  },
};
