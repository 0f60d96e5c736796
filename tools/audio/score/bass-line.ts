/*
 * Turns the signs of a bass part into notes in two stages. First, one root is placed for each
 * chord, and then the line is written around these roots. Both stages must get the same chords,
 * since a chord and its root share an index.
 */
import { noteToMidi } from "@halvane/shared/content/starter/audio/note-text";
import { byWords, readSlots } from "./bars";
import { type Chord, fitsChord } from "./chords";
import { type Key, toneOf } from "./key";
import { chordIndexAt, type Note } from "./notes";
import type { BassPart } from "./score";

/** Chooses the bass note of each chord, close to the previous note and at most a ninth above the lowest note. */
export function placeBassNotes(chords: readonly Chord[], low: string): number[] {
  const lowest = noteToMidi(low);
  const middle = lowest + 6;
  let near = middle;
  return chords.map(({ bass }) => {
    // Pulls each note partly back to the middle so that the line doesn't drift. With lowest = 28
    // and a previous note of 29, the target is 17.4 + 13.6 = 31.
    const wanted = near * 0.6 + middle * 0.4;
    // 15 semitones contain every tone at least once, so reduce never gets an empty list.
    const choices = Array.from({ length: 15 }, (_, i) => lowest + i).filter((note) => toneOf(note) === bass);
    near = choices.reduce((best, note) => (Math.abs(note - wanted) < Math.abs(best - wanted) ? note : best));
    return near;
  });
}

/** Returns a note that leads into the next bass note, one step away from it. */
function leadInto(next: number, from: number, chord: Chord, key: Key): number {
  // Approaches from the side of the current root, or from below if the root stays the same.
  const side = next === from ? -1 : Math.sign(from - next);
  return fitsChord(next + side, chord, key) ? next + side : next + 2 * side;
}

export function writeBassLine(
  part: BassPart,
  chords: readonly Chord[],
  bassNotes: readonly number[],
  bars: number,
  key: Key,
): Note[] {
  const notes: Note[] = [];
  for (const { sign, at, beats } of readSlots(part.bass, bars, byWords)) {
    if (sign === "-") continue;
    const index = chordIndexAt(chords, at);
    const chord = chords[index]!;
    const root = bassNotes[index]!;
    const last = notes.at(-1);
    // A dot prolongs the last note only within the same chord. After a chord change it plays the
    // new root.
    if (sign === "." && last && chordIndexAt(chords, last.at) === index) {
      notes[notes.length - 1] = { ...last, beats: last.beats + beats };
      continue;
    }
    // Stays above the root: a distance of 0 becomes a full octave.
    const above = (tone: number) => root + (toneOf(tone - root) || 12);
    const pitches: Readonly<Record<string, () => number>> = {
      ".": () => root,
      r: () => root,
      "8": () => root + 12,
      "5": () => above(chord.tones[2]!),
      "3": () => above(chord.third),
      // The last chord leads back to the first, as in a loop.
      n: () => leadInto(bassNotes[(index + 1) % bassNotes.length]!, root, chord, key),
    };
    const pitchOf = pitches[sign];
    if (!pitchOf) throw new Error(`Unreadable bass sign "${sign}".`);
    notes.push({ at, beats, pitch: pitchOf() });
  }
  return notes;
}
