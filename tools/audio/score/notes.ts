import { wrap } from "../signal/units";
import type { Chord } from "./chords";

/** A written note. Positions and lengths are in beats. */
export interface Note {
  readonly at: number;
  readonly beats: number;
  readonly pitch: number;
  /** Delay in seconds after the first string of a strum. */
  readonly late?: number;
  readonly force?: number;
}

const JUST_AFTER = 1e-6;

/** Returns the note that sounds at a position in the loop. */
export function soundingAt<T extends { at: number; beats: number }>(
  notes: readonly T[],
  beat: number,
  loopBeats: number,
): T | undefined {
  return notes.find(({ at, beats }) => wrap(beat + JUST_AFTER - at, loopBeats) < beats);
}

export const overlaps = (a: Pick<Note, "at" | "beats">, b: Pick<Note, "at" | "beats">): boolean =>
  a.at < b.at + b.beats && a.at + a.beats > b.at;

/** Whether two notes clash: a semitone, major seventh or minor ninth apart. */
export const isDissonant = (a: number, b: number): boolean => [1, 11, 13].includes(Math.abs(a - b));

export const chordIndexAt = (chords: readonly Chord[], beat: number): number =>
  chords.findLastIndex(({ at }) => at <= beat + JUST_AFTER);
