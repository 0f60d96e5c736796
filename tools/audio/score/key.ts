import { wrap } from "../signal/units";

const MODES: Readonly<Record<string, readonly number[]>> = {
  ionian: [0, 2, 4, 5, 7, 9, 11],
  dorian: [0, 2, 3, 5, 7, 9, 10],
  phrygian: [0, 1, 3, 5, 7, 8, 10],
  lydian: [0, 2, 4, 6, 7, 9, 11],
  mixolydian: [0, 2, 4, 5, 7, 9, 10],
  aeolian: [0, 2, 3, 5, 7, 8, 10],
  "harmonic-minor": [0, 2, 3, 5, 7, 8, 11],
  pentatonic: [0, 2, 4, 5, 7, 9, 11],
};

/** Scale degrees that a mode leaves out. The numbering stays, so that chords are still built in thirds. */
const SILENT_DEGREES: Readonly<Record<string, readonly number[]>> = { pentatonic: [4, 7] };

const ACCIDENTALS: Readonly<Record<string, number>> = { "#": 1, b: -1 };

/** Returns the pitch class: c is 0, b is 11. */
export const toneOf = (note: number): number => wrap(note, 12);

export interface Key {
  /** Returns the note of a scale degree; 1 is the root, 8 the octave. */
  noteAt(degree: number, accidental?: string): number;
  includes(tone: number): boolean;
}

export function createKey(root: number, mode: string): Key {
  const scale = MODES[mode];
  if (!scale) throw new Error(`Unknown mode "${mode}".`);
  const sung = scale.filter((_, index) => !SILENT_DEGREES[mode]?.includes(index + 1));
  const tones = new Set(sung.map((step) => toneOf(root + step)));
  return {
    noteAt: (degree, accidental = "") =>
      root + scale[wrap(degree - 1, 7)]! + 12 * Math.floor((degree - 1) / 7) + (ACCIDENTALS[accidental] ?? 0),
    includes: (tone) => tones.has(tone),
  };
}
