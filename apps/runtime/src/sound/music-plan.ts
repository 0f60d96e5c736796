import type { AudioEntry, AudioEntryCategory } from "@halvane/shared/model/audio";
import type { ProjectBundle } from "@halvane/shared/model/bundle";

/** How to play one piece of music or ambience. */
export interface MusicTrackPlan {
  assetId: string;
  entryId?: string;
  volume: number;
  rate: number;
  pan: number;
  loop: boolean;
  /** In seconds. 0: there is no intro before the loop. */
  loopStart: number;
  /** In seconds. A value up to `loopStart` means the end of the file. */
  loopEnd: number;
  fadeInMs: number;
}

type TrackSound = Pick<MusicTrackPlan, "assetId" | "volume" | "rate" | "pan">;

interface LoopSection {
  name: "intro" | "loop";
  start: number;
  /** If absent, the section reaches to the end of the file. */
  duration?: number;
}

export const DEFAULT_MUSIC_VOLUME = 0.55;

/** Sounds that play once. Music and ambience have their volume in their plan. */
const EFFECT_CATEGORIES: ReadonlySet<AudioEntryCategory> = new Set<AudioEntryCategory>([
  "sound",
  "interface",
  "environment",
  "musical-effect",
  "voice",
]);

export function findAudioEntry(bundle: ProjectBundle, assetId: string): AudioEntry | undefined {
  return bundle.audio.find((entry) => entry.assetId === assetId);
}

export function resolveMusicTrackPlan(bundle: ProjectBundle, assetId: string): MusicTrackPlan {
  const entry = findAudioEntry(bundle, assetId);
  return {
    assetId,
    ...(entry && { entryId: entry.id }),
    volume: entry?.volume ?? DEFAULT_MUSIC_VOLUME,
    rate: entry?.pitch ?? 1,
    pan: entry?.pan ?? 0,
    loop: entry?.loop ?? true,
    loopStart: entry?.loopStart ?? 0,
    loopEnd: entry?.loopEnd ?? 0,
    fadeInMs: entry?.fadeInMs ?? 0,
  };
}

/** Whether two tracks sound the same, so that the current one can keep playing. */
export function soundsAlike(one: TrackSound, other: TrackSound): boolean {
  return (
    one.assetId === other.assetId &&
    one.volume === other.volume &&
    one.rate === other.rate &&
    one.pan === other.pan
  );
}

/** The sections of a file that plays an intro once and then loops the rest. Empty if the whole file repeats. */
export function loopSections({ loop, loopStart, loopEnd }: MusicTrackPlan): LoopSection[] {
  if (!loop || loopStart <= 0) return [];
  const repeated: LoopSection = { name: "loop", start: loopStart };
  if (loopEnd > loopStart) repeated.duration = loopEnd - loopStart;
  return [{ name: "intro", start: 0, duration: loopStart }, repeated];
}

/** Asset id → the sound's volume in the project. */
export function soundLevels(bundle: ProjectBundle): ReadonlyMap<string, number> {
  const effects = bundle.audio.filter(({ category }) => EFFECT_CATEGORIES.has(category));
  return new Map(effects.map(({ assetId, volume }) => [assetId, volume]));
}

/** The asset ids of sounds with the category "Voice clip". */
export function voiceClips(bundle: ProjectBundle): ReadonlySet<string> {
  const clips = bundle.audio.filter(({ category }) => category === "voice");
  return new Set(clips.map(({ assetId }) => assetId));
}
