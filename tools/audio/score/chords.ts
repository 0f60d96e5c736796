/*
 * Parses chord symbols into tones from 0 to 11, relative to a key, and places them on beats bar by
 * bar. The bar reader works out the share for chords without a length before it reads each symbol,
 * then checks that the bar is full. The last function uses the finished chords to decide which
 * notes may sound over them.
 */
import { AUDIO_BEATS_PER_BAR } from "@halvane/shared/content/starter/audio/track-plan";
import { wrap } from "../signal/units";
import { type Key, toneOf } from "./key";

export interface Chord {
  readonly text: string;
  readonly at: number;
  readonly beats: number;
  /** Root, third, fifth and sometimes the seventh. */
  readonly tones: readonly number[];
  readonly third: number;
  readonly bass: number;
}

const CHORD = /^([b#]?)([1-7])(M|m|sus)?(7)?(?:\/([357]))?(?::([\d.]+))?$/;
const THIRDS: Readonly<Record<string, number>> = { M: 4, m: 3, sus: 5 };
const BASS_TONE: Readonly<Record<string, number>> = { "3": 1, "5": 2, "7": 3 };

function readChord(text: string, key: Key, at: number, share: number): Chord {
  const match = CHORD.exec(text);
  if (!match) throw new Error(`Unreadable chord "${text}".`);
  const [, accidental, degreeText, kind, seventh, bass, beats] = match;
  const degree = Number(degreeText);
  const root = key.noteAt(degree, accidental);
  // Semitones from the plain degree to a note some scale steps higher. An accidental moves the
  // root, but not these distances.
  const above = (steps: number) => key.noteAt(degree + steps) - key.noteAt(degree);
  const third = kind ? THIRDS[kind]! : above(2);
  // A written kind fixes the fifth at 7 semitones. Without one, the scale decides, so it can be
  // diminished.
  const fifth = kind ? 7 : above(4);
  const steps = [0, third, fifth, ...(seventh ? [above(6)] : [])];
  return {
    text,
    at,
    beats: beats ? Number(beats) : share,
    tones: steps.map((step) => toneOf(root + step)),
    third: toneOf(root + third),
    bass: toneOf(root + (bass ? steps[BASS_TONE[bass]!]! : 0)),
  };
}

/** Chords without a length share the rest of their bar. */
export function readChords(text: string, key: Key): Chord[] {
  return text.split("|").flatMap((bar, index) => {
    const words = bar.trim().split(/\s+/);
    const lengths = words.map((word) => Number(word.split(":")[1] ?? 0));
    const given = lengths.reduce((sum, beats) => sum + beats, 0);
    // In a bar of 4 beats, "1:2 4 5" leaves 1 beat each for the last two. If all lengths are
    // written, this divides by 0, but no chord uses the result.
    const share = (AUDIO_BEATS_PER_BAR - given) / lengths.filter((beats) => beats === 0).length;
    const start = index * AUDIO_BEATS_PER_BAR;
    let at = start;
    const chords = words.map((word) => {
      const chord = readChord(word, key, at, share);
      at += chord.beats;
      return chord;
    });
    // The tolerance allows for rounding when a bar is shared by three chords.
    if (Math.abs(at - start - AUDIO_BEATS_PER_BAR) > 1e-6) {
      throw new Error(`The chords "${bar.trim()}" don't fill their bar.`);
    }
    return chords;
  });
}

const isSemitone = (a: number, b: number) => [1, 11].includes(wrap(a - b, 12));

/**
 * Whether a note fits the key during a chord. A chromatically raised chord note replaces its neighbor in the scale.
 */
export function fitsChord(note: number, chord: Chord, key: Key): boolean {
  const tone = toneOf(note);
  // Must come first, because a raised chord tone isn't in the key.
  if (chord.tones.includes(tone)) return true;
  // In C major, the chord "3M" has the tones 4, 8 and 11. The 8 is outside the key, so its
  // neighbors 7 and 9 don't fit, while 2 does.
  return key.includes(tone) && !chord.tones.some((other) => isSemitone(other, tone) && !key.includes(other));
}
