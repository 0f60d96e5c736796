/*
 * Lays out a score as text, in cells of half a beat with a bar line before every eighth one. Each
 * row filters the notes of its part again and picks one by rank, so the top row has the highest
 * pitch.
 */
import type { Note } from "../score/notes";
import type { ReadScore } from "../score/read-score";

const NAMES = ["C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"];
/**
 * Pitch 60 gives NAMES[0] and 5 - 1, so "C4".
 */
const nameOf = (pitch: number) => `${NAMES[pitch % 12]}${Math.floor(pitch / 12) - 1}`;

function row(label: string, beats: number, textAt: (from: number, to: number) => string): string {
  const cells = Array.from({ length: beats * 2 }, (_, i) => {
    const edge = i % 8 === 0 ? "|" : " ";
    return edge + textAt(i / 2, (i + 1) / 2).padEnd(4);
  });
  return label.padEnd(10) + cells.join("");
}

/**
 * The window is shifted back by 0.01, so a note at 0.995 lands in the column from 1 and not in the
 * one before.
 */
const startingIn = (notes: readonly Note[], from: number, to: number) =>
  notes.filter(({ at }) => at > from - 0.01 && at < to - 0.01);

/** Prints a piano roll: a column for each half beat, and a row for each voice of a part. */
export function printScore({ chords, notes, loopBeats }: ReadScore): string {
  const chordRow = row("chord", loopBeats, (from) => chords.find(({ at }) => at === from)?.text ?? "");
  const partRows = [...notes].flatMap(([name, part]) => {
    const voices = Math.max(...part.map(({ at }) => part.filter((note) => note.at === at).length));
    return Array.from({ length: voices }, (_, voice) =>
      row(voice === 0 ? name : "", loopBeats, (from, to) => {
        const pitches = startingIn(part, from, to)
          .map(({ pitch }) => pitch)
          .sort((a, b) => b - a);
        return pitches[voice] === undefined ? "" : nameOf(pitches[voice]);
      }),
    );
  });
  return [chordRow, ...partRows].join("\n");
}
