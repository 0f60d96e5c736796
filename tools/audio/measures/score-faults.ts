/*
 * Checks a score that has already been read into notes and chords, and returns a sentence for each
 * problem. The checks are generators that yield messages independently of each other, and the last
 * function spreads them into one list. The melody is judged alone, parallels only between parts
 * written as a tune or bass, and clashes between the notes of all parts. Pitches are reduced with
 * toneOf wherever the octave doesn't matter.
 */
import { toneOf } from "../score/key";
import { chordIndexAt, isDissonant, type Note, overlaps, soundingAt } from "../score/notes";
import { LEAD, type ReadScore } from "../score/read-score";
import type { Score } from "../score/score";
import { wrap } from "../signal/units";

type Line = readonly [name: string, notes: readonly Note[]];

const QUARTER_BEAT = 0.25;

/** Whether two notes are adjacent in the mode. Pentatonic modes have wider steps. */
function isStep({ key }: ReadScore, from: number, to: number): boolean {
  const [low, high] = [Math.min(from, to), Math.max(from, to)];
  // Lists only the notes strictly between the two. From 64 to 67 these are 65 and 66, so the move
  // is a step if the key has neither. A repeated note gives an empty list.
  const between = Array.from({ length: Math.max(0, high - low - 1) }, (_, i) => toneOf(low + 1 + i));
  return high - low <= 2 || !between.some(key.includes);
}

/**
 * A note before a leap must belong to the chord at its own beat or to the one at the next note.
 * The last note has nothing to leap to and is skipped.
 */
function* looseLeadNotes(music: ReadScore, lead: readonly Note[]): Generator<string> {
  const { chords, loopBeats } = music;
  for (const [i, note] of lead.entries()) {
    const next = lead[i + 1];
    if (!next || isStep(music, note.pitch, next.pitch)) continue;
    const fits = [note.at, next.at].some((at) =>
      chords[chordIndexAt(chords, wrap(at, loopBeats))]!.tones.includes(toneOf(note.pitch)),
    );
    if (!fits) yield `The melody leaps from a note outside the chord at beat ${note.at}.`;
  }
}

/** Checks that a melody can be sung: mostly steps, leaps that turn back, and chord tones on most beats. */
function* unsingableTune(music: ReadScore, lead: readonly Note[]): Generator<string> {
  // ways[i] is the move from lead[i] to lead[i + 1], in semitones and negative when falling. The
  // index in the callbacks below relies on this offset.
  const ways = lead.slice(1).map((note, i) => note.pitch - lead[i]!.pitch);
  const steps = lead.slice(1).filter((note, i) => isStep(music, lead[i]!.pitch, note.pitch)).length;
  // Out of ten moves, at least six must be steps. A melody of one note gives 0 / 0, which is NaN
  // and yields nothing.
  if (steps / ways.length < 0.55) yield "The melody has more leaps than steps.";
  const wild = ways.filter((way, i) => {
    const after = ways[i + 1] ?? 0;
    // After more than 5 semitones, the next move may be up to 4 back or 2 onward. So 7 then -4
    // passes, while 7 then 3 or 7 then -5 counts. The last move is followed by 0 and passes.
    return Math.abs(way) > 5 && (Math.abs(after) > 4 || (after * way > 0 && Math.abs(after) > 2));
  });
  if (wild.length > 1) yield "Several leaps of the melody are not followed by a step back.";
  if (ways.some((way) => Math.abs(way) > 9)) yield "The melody has a leap that is too wide.";
  const onBeats = lead.filter(({ at }) => Number.isInteger(at));
  const inChord = onBeats.filter(({ at, pitch }) =>
    music.chords[chordIndexAt(music.chords, at)]!.tones.includes(toneOf(pitch)),
  );
  if (inChord.length / onBeats.length < 0.65) yield "Too few beats of the melody have a chord note.";
  // A note outside the key is accepted if the chord at that beat contains it, as with a raised
  // third.
  const isForeign = ({ at, pitch }: Note) =>
    !music.key.includes(toneOf(pitch)) &&
    !music.chords[chordIndexAt(music.chords, at)]!.tones.includes(toneOf(pitch));
  if (lead.some(isForeign)) yield "The melody has notes outside its mode.";
  yield* looseLeadNotes(music, lead);
}

/** Finds parallel fifths and octaves, which make two lines sound like one. */
function* parallels(lines: readonly Line[], beats: number): Generator<string> {
  for (const [i, [name, a]] of lines.entries()) {
    for (const [other, b] of lines.slice(i + 1)) {
      for (let beat = 0; beat < beats; beat++) {
        const [x, y] = [soundingAt(a, beat, beats), soundingAt(b, beat, beats)];
        const [x2, y2] = [soundingAt(a, beat + 1, beats), soundingAt(b, beat + 1, beats)];
        if (!x || !y || !x2 || !y2) continue;
        // 0 stands for a unison or octave and 7 for a fifth, with any number of octaves added.
        const interval = toneOf(x.pitch - y.pitch);
        const [way, otherWay] = [x2.pitch - x.pitch, y2.pitch - y.pitch];
        const isHollow = interval === 0 || interval === 7;
        // Both lines must move the same way, and a jump by whole octaves doesn't count as a move.
        // For example, 67 over 60 going to 69 over 62 is reported: the interval stays 7 and both
        // rise by 2.
        const move = toneOf(way) !== 0 && toneOf(otherWay) !== 0 && Math.sign(way) === Math.sign(otherWay);
        if (isHollow && move && interval === toneOf(x2.pitch - y2.pitch)) {
          yield `${name} and ${other} move in parallel from beat ${beat}.`;
        }
      }
    }
  }
}

/** Finds long semitone clashes. Short ones are fine, and so is the seventh of a chord. */
function* clashes({ chords, loopBeats, notes }: ReadScore): Generator<string> {
  const all = [...notes].flatMap(([name, part]) => part.map((note) => ({ ...note, name })));
  for (const [i, a] of all.entries()) {
    for (const b of all.slice(i + 1)) {
      if (!overlaps(a, b) || !isDissonant(a.pitch, b.pitch)) continue;
      const at = Math.max(a.at, b.at);
      // Length of the overlap, counted from the later start. Two notes of 2 beats at 0 and 0.5
      // share 1.5 beats, which is over the limit of 1.25.
      const together = Math.min(a.at + a.beats, b.at + b.beats) - at;
      const { tones } = chords[chordIndexAt(chords, wrap(at, loopBeats))]!;
      const isSeventh =
        Math.abs(a.pitch - b.pitch) === 11 && [a, b].every(({ pitch }) => tones.includes(toneOf(pitch)));
      if (together >= 1 + QUARTER_BEAT && !isSeventh) yield `${a.name} and ${b.name} clash from beat ${at}.`;
    }
  }
}

function* missingBassNotes({ chords, loopBeats }: ReadScore, bass: readonly Note[]): Generator<string> {
  for (const chord of chords) {
    // Looks for the note sounding when the chord begins, in any octave. It is compared with
    // chord.bass, which isn't the root if the chord names another bass tone.
    const note = soundingAt(bass, chord.at, loopBeats);
    if (!note || toneOf(note.pitch) !== chord.bass)
      yield `${chord.text} at beat ${chord.at} has no matching bass note.`;
  }
}

/** Checks the written notes for composition errors. */
export function findScoreFaults(score: Score, music: ReadScore): string[] {
  const lead = music.notes.get(LEAD)!;
  const isWritten = ([name]: Line) => {
    const part = name === LEAD ? score.lead : score.parts[name]!;
    return "tune" in part || "bass" in part;
  };
  // The lead is excluded before the lookup in score.parts, because "in" throws on undefined. Only
  // the first part with a bass is checked.
  const bass = [...music.notes].find(([name]) => name !== LEAD && "bass" in score.parts[name]!);
  return [
    ...unsingableTune(music, lead),
    ...parallels([...music.notes].filter(isWritten), music.loopBeats),
    ...clashes(music),
    ...(bass ? missingBassNotes(music, bass[1]) : []),
  ];
}
