/*
 * Turns a voicing, one list of pitches per chord, into timed notes in one of two ways.
 * `holdVoices` follows each voice across the chords and writes long notes, with `passingNote`
 * proposing links between them. `playFigure` instead reads a text pattern and picks pitches from
 * the chord that sounds at each slot. Both need `voicing` and `chords` to have matching indexes.
 */
import { byWords, readSlots } from "./bars";
import { type Chord, fitsChord } from "./chords";
import type { Key } from "./key";
import { chordIndexAt, isDissonant, type Note, overlaps } from "./notes";

const PASSING_BEATS = 1;
const STRUM_DELAY = 0.014;

/** Returns a passing note between two notes a third apart, if one fits the key without clashing. */
function passingNote(
  from: number,
  to: number,
  chord: Chord,
  key: Key,
  others: readonly Note[],
): Note | undefined {
  const gap = to - from;
  // A chord under two beats is refused because the passing note takes its last beat and the held
  // note must keep at least one.
  if (Math.abs(gap) < 3 || Math.abs(gap) > 4 || chord.beats < 2) return undefined;
  const side = Math.sign(gap);
  const pitch = [from + 2 * side, from + side].find((note) => fitsChord(note, chord, key));
  if (pitch === undefined) return undefined;
  const note = { at: chord.at + chord.beats - PASSING_BEATS, beats: PASSING_BEATS, pitch };
  return others.some((other) => overlaps(other, note) && isDissonant(other.pitch, pitch)) ? undefined : note;
}

/**
 * Writes the sustained voices: notes shared with the next chord stay, and thirds are connected with passing notes.
 */
export function holdVoices(
  voicing: readonly (readonly number[])[],
  chords: readonly Chord[],
  key: Key,
  tunes: readonly Note[],
  withPassing: boolean,
): Note[] {
  const notes: Note[] = [];
  for (let voice = 0; voice < voicing[0]!.length; voice++) {
    const line: Note[] = [];
    chords.forEach((chord, k) => {
      const pitch = voicing[k]![voice]!;
      // The last chord looks ahead to the first, so the line also leads over the seam of the loop.
      const next = voicing[(k + 1) % voicing.length]![voice]!;
      const last = line.at(-1);
      // A note of 4 beats followed by the same pitch for 2 becomes one note of 6. After a passing
      // note the pitches differ, so a new note starts.
      const held =
        last?.pitch === pitch && last.at + last.beats === chord.at
          ? { ...line.pop()!, beats: last.beats + chord.beats }
          : { at: chord.at, beats: chord.beats, pitch };
      const chordNotes = voicing[k]!.map((other) => ({ at: chord.at, beats: chord.beats, pitch: other }));
      // `notes` holds only the finished voices, hence `chordNotes` stands in for those still to
      // come.
      const passing = withPassing
        ? passingNote(pitch, next, chord, key, [...chordNotes, ...notes, ...tunes])
        : undefined;
      if (passing) line.push({ ...held, beats: held.beats - PASSING_BEATS }, passing);
      else line.push(held);
    });
    notes.push(...line);
  }
  return notes;
}

/** The notes for one sign of a figure, in playing order. */
function notesOfSign(sign: string, notes: readonly number[]): number[] {
  if (sign === "u") return [...notes].reverse();
  if (sign === "x" || sign === "d") return [...notes];
  const voice = Number(sign) - 1;
  // With three notes, sign 4 gives the lowest one an octave up; sign 7 finds nothing, becomes NaN
  // and throws.
  const note = notes[voice] ?? notes[voice - notes.length]! + 12;
  if (Number.isNaN(note)) throw new Error(`Unreadable figure sign "${sign}".`);
  return [note];
}

/** Writes voices that play a pattern: arpeggios, strums and beats. */
export function playFigure(
  figure: string,
  voicing: readonly (readonly number[])[],
  chords: readonly Chord[],
  bars: number,
): Note[] {
  return readSlots(figure, bars, byWords).flatMap(({ sign, at, beats, rest }) => {
    if (sign === "." || sign === "-") return [];
    const index = chordIndexAt(chords, at);
    const chord = chords[index]!;
    // Each dot directly after a sign adds a slot, so `x . -` sounds for two slots, cut short where
    // the chord ends.
    const next = rest.findIndex((later) => later !== ".");
    const slots = 1 + (next === -1 ? rest.length : next);
    const length = Math.min(slots * beats, chord.at + chord.beats - at);
    return notesOfSign(sign, voicing[index]!).map((pitch, i) => ({
      at,
      beats: length,
      pitch,
      late: sign === "x" ? 0 : i * STRUM_DELAY,
      force: sign === "u" ? 0.75 : 1,
    }));
  });
}
