const SEMITONES: Readonly<Record<string, number>> = { c: 0, d: 2, e: 4, f: 5, g: 7, a: 9, b: 11 };
const ACCIDENTALS: Readonly<Record<string, number>> = { "#": 1, b: -1 };
const NOTE = /^([a-g])([#b]?)(-?\d)$/i;

/** Returns the MIDI number of a note such as "a3" or "Bb2"; c4 is 60. */
export function noteToMidi(text: string): number {
  const [, letter, accidental = "", octave] = NOTE.exec(text.trim()) ?? [];
  if (letter === undefined) throw new Error(`Unreadable note "${text}".`);
  const semitone = SEMITONES[letter.toLowerCase()]!;
  return (Number(octave) + 1) * 12 + semitone + (ACCIDENTALS[accidental.toLowerCase()] ?? 0);
}
