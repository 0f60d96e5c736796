/*
 * Turns the text of a score into notes and drum hits, with positions in beats. The key comes first
 * because chords and tunes are read with it, then each kind of part is selected by the field that
 * marks it: `tune`, `bass`, `inner` or `hits`. The order matters, since inner voices are fitted
 * around the finished lead, the chords and the bass notes. Pitched parts gather in one map by
 * name, while drums go to a separate one.
 */
import { noteToMidi } from "@halvane/shared/content/starter/audio/note-text";
import { AUDIO_BEATS_PER_BAR, type GenreAudioPlan } from "@halvane/shared/content/starter/audio/track-plan";
import type { DrumName } from "../instruments/drums";
import { byLetters, readSlots } from "./bars";
import { placeBassNotes, writeBassLine } from "./bass-line";
import { type Chord, readChords } from "./chords";
import { holdVoices, playFigure } from "./inner-voices";
import { createKey, type Key } from "./key";
import type { Note } from "./notes";
import type { DrumHit } from "./performance";
import type { BassPart, DrumPart, InnerPart, Part, Score, TunePart } from "./score";
import { readTune } from "./tune";
import { findVoicing } from "./voicing";

/** A piece with all notes written out, before performance details. */
export interface ReadScore {
  readonly key: Key;
  readonly chords: readonly Chord[];
  readonly loopBeats: number;
  /** Notes by part, starting with the lead. */
  readonly notes: ReadonlyMap<string, readonly Note[]>;
  readonly hits: ReadonlyMap<string, readonly DrumHit[]>;
}

export const LEAD = "lead";

const FORCES: Readonly<Record<string, number>> = { X: 1, x: 0.7, o: 0.42 };

function readHits({ hits }: DrumPart, bars: number): DrumHit[] {
  return Object.entries(hits).flatMap(([drum, text]) =>
    readSlots(text, bars, byLetters)
      .filter(({ sign }) => sign !== ".")
      .map(({ sign, at }) => {
        // A sign outside `FORCES` stops the reading instead of silently losing a hit; only dots
        // are skipped.
        const force = FORCES[sign];
        if (force === undefined) throw new Error(`Unreadable drum sign "${sign}".`);
        return { at, drum: drum as DrumName, force };
      }),
  );
}

/** Writes out the melodies first, then the bass, then the inner voices. */
export function readScore(score: Score, plan: Pick<GenreAudioPlan, "root" | "mode" | "bars">): ReadScore {
  const { bars } = plan;
  const key = createKey(plan.root, plan.mode);
  const chords = readChords(score.chords, key);
  const loopBeats = bars * AUDIO_BEATS_PER_BAR;
  const parts: [string, Part][] = [[LEAD, score.lead], ...Object.entries(score.parts)];

  // Every pitched part gets its entry up front because setting an existing key in a Map keeps its
  // place. The order thus stays lead first, then as in `score.parts`, although the parts are
  // filled in by kind.
  const notes = new Map<string, readonly Note[]>(
    parts.filter(([, part]) => !("hits" in part)).map(([name]) => [name, []]),
  );
  const tunes = parts.filter((entry): entry is [string, TunePart] => "tune" in entry[1]);
  for (const [name, part] of tunes) {
    notes.set(name, readTune(part.tune, key, score.rhythm ?? {}, part.octave ?? 0));
  }
  // Must come after the loop above, which replaces the empty lists in the map.
  const lead = notes.get(LEAD)!;
  const tuneNotes = tunes.flatMap(([name]) => notes.get(name)!);

  const basses = parts.filter((entry): entry is [string, BassPart] => "bass" in entry[1]);
  // All inner parts are voiced against the first bass part, even if there are several. A score
  // without a bass falls back to `e2`.
  const bassNotes = placeBassNotes(chords, basses[0]?.[1].low ?? "e2");
  for (const [name, part] of basses) {
    notes.set(name, writeBassLine(part, chords, placeBassNotes(chords, part.low), bars, key));
  }

  for (const [name, part] of parts.filter((entry): entry is [string, InnerPart] => "inner" in entry[1])) {
    const [lowest = 0, highest = 0] = part.range.split(" ").map(noteToMidi);
    const mayCrossLead = part.play !== undefined;
    const voices = part.inner;
    // The voicing takes only the lead into account, whereas passing notes are tested against every
    // tune.
    const task = { chords, bassNotes, lead, loopBeats, voices, lowest, highest, mayCrossLead };
    const voicing = findVoicing(task);
    notes.set(
      name,
      part.play === undefined
        ? holdVoices(voicing, chords, key, tuneNotes, part.passing ?? true)
        : playFigure(part.play, voicing, chords, bars),
    );
  }

  const drums = parts.filter((entry): entry is [string, DrumPart] => "hits" in entry[1]);
  const hits = new Map(drums.map(([name, part]) => [name, readHits(part, bars)]));
  return { key, chords, loopBeats, notes, hits };
}
