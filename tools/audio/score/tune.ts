/*
 * Parses a melody written as text, with bars separated by `|`, into notes with positions in beats.
 * `readTune` first builds a list of bars, since a bar may refer back to one before it, and then
 * walks through lengths and signs in step. Rests and ties stay signs until that second pass, where
 * only degrees create notes.
 */
import { AUDIO_BEATS_PER_BAR } from "@halvane/shared/content/starter/audio/track-plan";
import type { Key } from "./key";
import type { Note } from "./notes";

type Sign = { degree: number; accidental: string } | "rest" | "tie";

interface Bar {
  readonly lengths: readonly number[];
  readonly signs: readonly Sign[];
}

const REPEAT = /^=(\d+)([+-]\d+)?$/;
const BAR = /^(\([^)]*\)|[a-z])\s+(.*)$/;
const SIGN = /^(-?\d+)([#b]?)$/;
const EMPTY_BAR: Bar = { lengths: [AUDIO_BEATS_PER_BAR], signs: ["rest"] };

function readSign(text: string): Sign {
  if (text === "_") return "rest";
  if (text === "~") return "tie";
  const match = SIGN.exec(text);
  if (!match) throw new Error(`Unreadable note "${text}".`);
  return { degree: Number(match[1]), accidental: match[2]! };
}

const moved = ({ lengths, signs }: Bar, steps: number): Bar => ({
  lengths,
  signs: signs.map((sign) => (typeof sign === "string" ? sign : { ...sign, degree: sign.degree + steps })),
});

function readBar(text: string, rhythms: Readonly<Record<string, string>>, earlier: readonly Bar[]): Bar {
  if (text === "_") return EMPTY_BAR;
  const repeat = REPEAT.exec(text);
  // Bars count from 1 and must come earlier in the text. `=2+2` turns `13 12 13` in bar 2 into `15
  // 14 15`: scale steps, not semitones, with rhythm and accidentals kept.
  if (repeat) return moved(earlier[Number(repeat[1]) - 1]!, Number(repeat[2] ?? 0));
  const match = BAR.exec(text);
  if (!match) throw new Error(`Unreadable bar "${text}".`);
  const rhythm = match[1]!.startsWith("(") ? match[1]!.slice(1, -1) : rhythms[match[1]!];
  if (rhythm === undefined) throw new Error(`Unknown rhythm in bar "${text}".`);
  const lengths = rhythm
    .trim()
    .split(/\s+/)
    .map((length) => (length === "t" ? 1 / 3 : Number(length)));
  const signs = match[2]!.trim().split(/\s+/).map(readSign);
  const beats = lengths.reduce((sum, length) => sum + length, 0);
  // The tolerance is needed because thirds from `t` may not add up exactly.
  if (lengths.length !== signs.length || Math.abs(beats - AUDIO_BEATS_PER_BAR) > 1e-3) {
    throw new Error(`Bar "${text}" has ${signs.length} notes, ${lengths.length} lengths and ${beats} beats.`);
  }
  return { lengths, signs };
}

export function readTune(
  text: string,
  key: Key,
  rhythms: Readonly<Record<string, string>>,
  octave: number,
): Note[] {
  const bars: Bar[] = [];
  for (const bar of text.split("|")) bars.push(readBar(bar.trim(), rhythms, bars));
  const notes: Note[] = [];
  bars.forEach(({ lengths, signs }, index) => {
    // Each bar starts from its index, so rounding in thirds cannot build up over the tune.
    let at = index * AUDIO_BEATS_PER_BAR;
    signs.forEach((sign, i) => {
      const beats = lengths[i]!;
      const last = notes.at(-1);
      // A tie may cross the bar line: `(4) 5 | (4) ~` becomes one note of 8 beats. Before the
      // first note it only takes up time.
      if (sign === "tie" && last) notes[notes.length - 1] = { ...last, beats: last.beats + beats };
      if (typeof sign !== "string") {
        notes.push({ at, beats, pitch: key.noteAt(sign.degree, sign.accidental) + 12 * octave });
      }
      at += beats;
    });
  });
  return notes;
}
