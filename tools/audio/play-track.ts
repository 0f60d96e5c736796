import type { GenreAudioPlan } from "@halvane/shared/content/starter/audio/track-plan";
import { playDrum } from "./instruments/drums";
import { headStart, playNote, type VoiceName } from "./instruments/play";
import { finish } from "./mastering/finish";
import { loudnessOf } from "./mastering/loudness";
import { rotateToQuietSeam } from "./mastering/quiet-seam";
import { reverberate } from "./mastering/reverb";
import type { Note } from "./score/notes";
import { type Played, performHits, performNotes } from "./score/performance";
import { LEAD, type ReadScore, readScore } from "./score/read-score";
import type { Part, Score } from "./score/score";
import { applyFilters, createFilter } from "./signal/filters";
import { addTo, addToRing } from "./signal/mixing";
import { randomOf } from "./signal/random";
import { reduceRate } from "./signal/reduce-rate";
import { gainOf, STUDIO_RATE } from "./signal/units";
import type { Recording } from "./wav";

/** Target loudness of finished tracks. */
export const TRACK_LOUDNESS: Readonly<Record<GenreAudioPlan["kind"], number>> = {
  theme: -18,
  battle: -17,
  victory: -17,
  ambience: -24,
};

/**
 * Maximum offset in seconds between the start of the file and the first beat. The larger one is for pieces without a
 * quiet moment nearby.
 */
const DEFAULT_TURN = 0.03;
const FARTHEST_TURN = 0.1;

/** How long a voice sustains its notes, relative to the written length. */
const GATES: Partial<Record<VoiceName, number>> = {
  lute: 1.1,
  guitar: 1.3,
  harp: 3,
  bell: 2,
  chime: 2,
  keys: 1.05,
  flute: 0.97,
  strings: 1.02,
  horn: 0.9,
  lowstrings: 0.6,
  pulse: 0.8,
  uprightbass: 0.95,
  bass: 0.85,
};

interface Stage {
  readonly plan: GenreAudioPlan;
  readonly score: Score;
  readonly music: ReadScore;
  /** Length of the whole piece in samples, at the studio's rate. */
  readonly length: number;
}

type Place = (sound: Float32Array, time: number) => void;

/** In a loop, the end of a sound wraps around to the beginning. Otherwise it is cut off. */
const placeOn =
  (out: Float32Array, loop: boolean): Place =>
  (sound, time) => {
    if (loop) addToRing(out, sound, Math.round(time * STUDIO_RATE));
    else addTo(out, sound, Math.max(0, time));
  };

function playVoice(
  part: Exclude<Part, { hits: unknown }>,
  notes: readonly (Note & Played)[],
  tempo: number,
  place: Place,
): void {
  const gate = part.gate ?? GATES[part.voice] ?? 1;
  // Repeated notes need a gap between them.
  const isRepeated = ({ at, beats, pitch }: Note) =>
    "tune" in part && notes.some((next) => next.pitch === pitch && Math.abs(next.at - at - beats) < 1e-3);
  notes.forEach((note, i) => {
    const seconds = ((note.beats * 60) / tempo) * gate * (isRepeated(note) ? 0.7 : 1);
    place(playNote(part.voice, note.pitch, seconds, note.strength, i % 4), note.time - headStart(part.voice));
  });
}

/** Renders one part, at its level relative to the lead. */
function playPart(name: string, part: Part, { plan, score, music, length }: Stage): Float32Array {
  const out = new Float32Array(length);
  const place = placeOn(out, plan.loop);
  const pulse = { tempo: plan.tempo, swing: score.swing ?? 0.5 };
  const seed = plan.spec.id + name;
  const force = part.force ?? 1;
  if ("hits" in part) {
    const random = randomOf(`${seed}d`);
    for (const hit of performHits(music.hits.get(name)!, pulse, force, seed)) {
      place(playDrum(hit.drum, hit.strength, random), hit.time);
    }
  } else {
    playVoice(part, performNotes(music.notes.get(name)!, pulse, force, seed), plan.tempo, place);
  }
  const isLow = "hits" in part || "bass" in part;
  const filters = [createFilter("high", isLow ? 38 : 110)];
  if ("hits" in part) filters.push(createFilter("low", 7500));
  const clean = applyFilters(out, filters, plan.loop);
  const gain = gainOf((part.level ?? 0) - loudnessOf(clean, { loop: plan.loop }));
  return clean.map((sample) => sample * gain);
}

function roomOf(part: Part): number {
  if (part.room !== undefined) return part.room;
  if ("bass" in part) return 0.05;
  return "hits" in part ? 0.15 : 0.28;
}

/** The power between 400 and 4000 Hz, where hearing is most sensitive. */
function powerOfTune(sound: Float32Array, loop: boolean): number {
  const heard = applyFilters(sound, [createFilter("high", 400), createFilter("low", 4000)], loop);
  return heard.reduce((sum, sample) => sum + sample * sample, 1e-9);
}

/** Renders all parts, and lowers the others until the lead is clearly audible. */
function playParts(score: Score, plan: GenreAudioPlan): Map<string, Float32Array> {
  const length = 2 * Math.round(plan.seconds * plan.sampleRate);
  const stage: Stage = { plan, score, music: readScore(score, plan), length };
  const lead = playPart(LEAD, score.lead, stage);
  const others = Object.entries(score.parts).map(
    ([name, part]) => [name, playPart(name, part, stage)] as const,
  );
  const together = new Float32Array(length);
  for (const [, sound] of others) addTo(together, sound);
  const distance = Math.sqrt(powerOfTune(lead, plan.loop) / powerOfTune(together, plan.loop));
  const gain = Math.min(gainOf(5), distance / gainOf(score.leadAbove ?? 3.5));
  return new Map([
    [LEAD, lead],
    ...others.map(([name, sound]) => [name, sound.map((sample) => sample * gain)] as const),
  ]);
}

/** Fades out the end of a piece that doesn't loop. */
function fadeEnd(sound: Float32Array): Float32Array {
  const fade = Math.round(0.5 * STUDIO_RATE);
  return sound.map((sample, i) => sample * Math.min(1, (sound.length - 1 - i) / fade) ** 1.5);
}

/** Renders a piece of music for its file. */
export function playTrack(score: Score, plan: GenreAudioPlan): Recording {
  const { loop, sampleRate } = plan;
  const parts = playParts(score, plan);
  const length = parts.get(LEAD)!.length;
  const dry = new Float32Array(length);
  const toRoom = new Float32Array(length);
  for (const [name, sound] of parts) {
    addTo(dry, sound);
    addTo(toRoom, sound, 0, roomOf(name === LEAD ? score.lead : score.parts[name]!));
  }
  addTo(dry, reverberate(toRoom, { seconds: score.hall, loop }));
  const polish = [createFilter("high", 36), createFilter("shelf", 2200, 0.7, 3), createFilter("low", 9500)];
  const clean = applyFilters(dry, polish, loop);
  const finished = finish(loop ? clean : fadeEnd(clean), TRACK_LOUDNESS[plan.kind], { loop });
  const samples = reduceRate(finished, 2, length / 2, loop);
  if (!loop) return { rate: sampleRate, samples };
  const [near, farthest] = [DEFAULT_TURN, FARTHEST_TURN].map((turn) => Math.round(turn * sampleRate));
  return { rate: sampleRate, samples: rotateToQuietSeam(samples, near!, farthest) };
}
