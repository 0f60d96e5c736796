import type { Asset, AssetCategory } from "../../../model/assets";
import type { AudioEntry, AudioEntryCategory } from "../../../model/audio";
import { noteToMidi } from "./note-text";
import { originalAudio } from "./original-audio";

/** A shipped music track or ambient sound, described by its musical parameters. Missing fields use defaults. */
export interface GenreAudioSpec {
  id: string;
  name: string;
  kind: "theme" | "battle" | "victory" | "ambience";
  /** A note such as "a3". */
  root?: string;
  mode?: string;
  /** Beats per minute. */
  tempo?: number;
  bars?: number;
  voice?: string;
  figure?: string;
  texture?: string;
  /** Length of an ambient sound. */
  seconds?: number;
  volume?: number;
  tags?: string[];
  notes?: string;
}

export const AUDIO_BEATS_PER_BAR = 4;

type TrackKind = GenreAudioSpec["kind"];

interface KindRules {
  readonly sampleRate: number;
  readonly assetCategory: AssetCategory;
  readonly entryCategory: AudioEntryCategory;
  readonly volume: number;
  readonly fadeInMs: number;
  readonly fadeOutMs: number;
}

const KINDS: Readonly<Record<TrackKind, KindRules>> = {
  theme: {
    sampleRate: 22050,
    assetCategory: "music",
    entryCategory: "music",
    volume: 0.6,
    fadeInMs: 500,
    fadeOutMs: 400,
  },
  battle: {
    sampleRate: 22050,
    assetCategory: "music",
    entryCategory: "battle-music",
    volume: 0.65,
    fadeInMs: 120,
    fadeOutMs: 300,
  },
  victory: {
    sampleRate: 22050,
    assetCategory: "music",
    entryCategory: "victory",
    volume: 0.75,
    fadeInMs: 0,
    fadeOutMs: 0,
  },
  ambience: {
    sampleRate: 11025,
    assetCategory: "ambience",
    entryCategory: "ambience",
    volume: 0.3,
    fadeInMs: 1200,
    fadeOutMs: 900,
  },
};

const DEFAULTS = {
  root: "a3",
  mode: "aeolian",
  tempo: 96,
  bars: 4,
  voice: "flute",
  figure: "arch",
  texture: "wind",
  ambienceSeconds: 6,
} as const;

/** A track with all defaults filled in, used to generate its file and its records. */
export interface GenreAudioPlan {
  spec: GenreAudioSpec;
  kind: TrackKind;
  root: number;
  mode: string;
  tempo: number;
  bars: number;
  beatsPerBar: number;
  voice: string;
  figure: string;
  texture: string;
  sampleRate: number;
  seconds: number;
  loop: boolean;
  volume: number;
  fadeInMs: number;
  fadeOutMs: number;
}

export const roundToMicroseconds = (seconds: number): number => Math.round(seconds * 1e6) / 1e6;

export function planGenreAudio(spec: GenreAudioSpec): GenreAudioPlan {
  const { kind, tempo = DEFAULTS.tempo, bars = DEFAULTS.bars } = spec;
  const rules = KINDS[kind];
  const seconds =
    kind === "ambience"
      ? (spec.seconds ?? DEFAULTS.ambienceSeconds)
      : (bars * AUDIO_BEATS_PER_BAR * 60) / tempo;
  return {
    spec,
    kind,
    root: noteToMidi(spec.root ?? DEFAULTS.root),
    mode: spec.mode ?? DEFAULTS.mode,
    tempo,
    bars,
    beatsPerBar: AUDIO_BEATS_PER_BAR,
    voice: spec.voice ?? DEFAULTS.voice,
    figure: spec.figure ?? DEFAULTS.figure,
    texture: spec.texture ?? DEFAULTS.texture,
    sampleRate: rules.sampleRate,
    seconds: roundToMicroseconds(seconds),
    loop: kind !== "victory",
    volume: spec.volume ?? rules.volume,
    fadeInMs: rules.fadeInMs,
    fadeOutMs: rules.fadeOutMs,
  };
}

type TrackKey = Pick<GenreAudioSpec, "id" | "kind">;

export const audioAssetId = ({ id, kind }: TrackKey): string => `asset-${KINDS[kind].assetCategory}-${id}`;
export const audioEntryId = ({ id }: TrackKey): string => `audio-${id}`;
export const audioAssetPath = ({ id, kind }: TrackKey): string =>
  `assets/${KINDS[kind].assetCategory}/${id}.wav`;

export function audioAssetFor({ spec, kind, seconds }: GenreAudioPlan, path: string): Asset {
  return originalAudio(
    {
      id: audioAssetId(spec),
      name: spec.name,
      category: KINDS[kind].assetCategory,
      path,
      tags: ["genre-pack", "audio", kind, ...(spec.tags ?? [])],
    },
    seconds,
  );
}

export function audioEntryFor(plan: GenreAudioPlan): AudioEntry {
  const { spec, kind, mode, figure, voice } = plan;
  return {
    id: audioEntryId(spec),
    name: spec.name,
    assetId: audioAssetId(spec),
    category: KINDS[kind].entryCategory,
    volume: plan.volume,
    pitch: 1,
    pan: 0,
    loop: plan.loop,
    loopStart: 0,
    loopEnd: 0,
    fadeInMs: plan.fadeInMs,
    fadeOutMs: plan.fadeOutMs,
    tags: ["genre-pack", kind, ...(spec.tags ?? [])],
    notes: spec.notes ?? `Generated: ${mode} on ${spec.root ?? DEFAULTS.root}, ${figure}, ${voice}.`,
  };
}
