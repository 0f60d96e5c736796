/*
 * Converts written positions in beats into start times in seconds, and combines several factors
 * into a strength. `performNotes` and `performHits` share the phrase curve, the swing and the
 * clamp to 0.15 to 1, and return copies that keep the written fields. Each call builds its own
 * random source from `seed` and draws twice per item, strength first and time second, so changing
 * that order changes the result.
 */
import { AUDIO_BEATS_PER_BAR } from "@halvane/shared/content/starter/audio/track-plan";
import type { DrumName } from "../instruments/drums";
import { randomOf } from "../signal/random";
import { clamp, wrap } from "../signal/units";
import type { Note } from "./notes";

export interface DrumHit {
  readonly at: number;
  readonly drum: DrumName;
  readonly force: number;
}

/** Start in seconds and strength of a played note. */
export interface Played {
  readonly time: number;
  readonly strength: number;
}

export interface Pulse {
  readonly tempo: number;
  readonly swing: number;
}

function weightOf(at: number): number {
  const beat = wrap(at, AUDIO_BEATS_PER_BAR);
  if (beat === 0) return 1;
  if (beat === 2) return 0.92;
  return Number.isInteger(beat) ? 0.84 : 0.74;
}

/** Phrases of two bars get louder toward their middle. */
const phraseAt = (at: number) => 0.92 + 0.12 * Math.sin((Math.PI * wrap(at, 8)) / 8);

/**
 * Only positions exactly halfway through a beat move. With swing 0.6 at tempo 120, beat 1.5
 * becomes 1.6 and starts at 0.8 seconds instead of 0.75.
 */
function timeOf(at: number, { tempo, swing }: Pulse): number {
  const isOffbeat = wrap(at, 1) === 0.5;
  return ((isOffbeat ? at - 0.5 + swing : at) * 60) / tempo;
}

/** Plays notes like a person: louder on strong beats and high notes, with slightly uneven timing. */
export function performNotes(
  notes: readonly Note[],
  pulse: Pulse,
  force: number,
  seed: string,
): (Note & Played)[] {
  const random = randomOf(seed);
  // The divisor of at least 1 keeps an empty part from dividing by zero.
  const middle = notes.reduce((sum, { pitch }) => sum + pitch, 0) / Math.max(1, notes.length);
  return notes.map((note) => {
    // A note an octave above the average gains 0.144.
    const written = 0.78 * weightOf(note.at) + (note.pitch - middle) * 0.012;
    const life = 0.96 + 0.08 * random();
    const strength = clamp(written * phraseAt(note.at) * (note.force ?? 1) * force * life, 0.15, 1);
    const time = timeOf(note.at, pulse) + (note.late ?? 0) + (random() - 0.5) * 0.008;
    return { ...note, strength, time };
  });
}

export function performHits(
  hits: readonly DrumHit[],
  pulse: Pulse,
  force: number,
  seed: string,
): (DrumHit & Played)[] {
  const random = randomOf(seed);
  // Hits get no beat weight: their accents come from `force`, and their timing strays by at most 2
  // ms.
  return hits.map((hit) => ({
    ...hit,
    strength: clamp(hit.force * phraseAt(hit.at) * force * (0.96 + 0.08 * random()), 0.15, 1),
    time: timeOf(hit.at, pulse) + (random() - 0.5) * 0.004,
  }));
}
