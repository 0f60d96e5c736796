/*
 * Describes one lightly swung, four-bar piece as plain data.
 */
import type { Score } from "../../score/score";

/**
 * A reed tune over a held pad and an upright bass, without drums.
 */
export const inn: Score = {
  swing: 0.56,
  hall: 1.2,
  chords: "1 5/3 | 6 4 | 2 5 | 1/3 5sus:1 5:1",
  rhythm: { a: "1.5 .5 1 1", b: "1.5 .5 2" },
  lead: { voice: "reed", tune: "a 10 9 8 9 | b 8 9 10 | a 11 10 9 7 | b 8 9 9" },
  parts: {
    inner: { voice: "pad", inner: 3, range: "c3 c5", level: -9 },
    bass: { voice: "uprightbass", bass: "r . . . r . . n", low: "c2", level: -6 },
  },
};
