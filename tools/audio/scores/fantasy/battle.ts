import type { Score } from "../../score/score";

/** Dotted accents that step up through the chords, with rattling bones between them. */
export const battle: Score = {
  hall: 0.9,
  chords: "1 | 4 | 6 | 5",
  rhythm: { a: ".75 .25 1 .75 .25 1" },
  lead: {
    voice: "shawm",
    tune: "a 12 11 12 10 9 8 | a 13 12 13 11 10 11 | =2+2 | a 14 15 14 12 10 9",
    room: 0.2,
  },
  parts: {
    brass: { voice: "horn", tune: "(2 2) 3 5 | (2 2) 4 6 | (2 2) 6 8 | (2 2) 5 7", level: -6 },
    bones: { voice: "marimba", inner: 3, range: "c4 c5", play: "- 3 2 3 - 3 1 2", level: -8 },
    drive: { voice: "lowstrings", inner: 3, range: "c3 c4", play: "x - 1 2 x - 1 2", level: -8 },
    bass: {
      voice: "bass",
      bass: "r - r r 8 - r n|r - r r 8 - r n|r - r r 8 - r n|r - r r 8 - 3 n",
      low: "d2",
      level: -4,
    },
    drums: {
      hits: {
        taiko: "X..xX.x.|X..xX.xx",
        snare: "....x..o....x.oo",
        scrap: "..o...x.",
        crash: "x.......|........|........|........",
      },
      level: -6,
    },
  },
};
