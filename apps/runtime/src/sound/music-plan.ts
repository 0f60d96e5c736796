import type { AudioEntry, AudioEntryCategory } from "@halvane/shared/model/audio";
import type { ProjectBundle } from "@halvane/shared/model/bundle";

/** How one piece of music or ambience is to be played. */
export interface MusicTrackPlan {
  assetId: string;
  entryId?: string;
  volume: number;
  rate: number;
  pan: number;
  loop: boolean;
  /** Seconds; 0: no intro before the loop. */
  loopStart: number;
  /** Seconds; at or before the start of the loop: the end of the file. */
  loopEnd: number;
  fadeInMs: number;
}

type TrackSound = Pick<MusicTrackPlan, "assetId" | "volume" | "rate" | "pan">;

interface LoopSection {
  name: "intro" | "loop";
  start: number;
  /** Absent: to the end of the file. */
  duration?: number;
}

export const DEFAULT_MUSIC_VOLUME = 0.55;

/** Sounds that are played once; music and ambience bring their level in their plan. */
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

/** Whether one would hear no difference while both play on. */
export function soundsAlike(one: TrackSound, other: TrackSound): boolean {
  return (
    one.assetId === other.assetId &&
    one.volume === other.volume &&
    one.rate === other.rate &&
    one.pan === other.pan
  );
}

/** The parts of a file that plays an intro once and then repeats the rest; none when it repeats as a whole. */
export function loopSections({ loop, loopStart, loopEnd }: MusicTrackPlan): LoopSection[] {
  if (!loop || loopStart <= 0) return [];
  const repeated: LoopSection = { name: "loop", start: loopStart };
  if (loopEnd > loopStart) repeated.duration = loopEnd - loopStart;
  return [{ name: "intro", start: 0, duration: loopStart }, repeated];
}

/** Asset id → how loud the project wants that sound. */
export function soundLevels(bundle: ProjectBundle): ReadonlyMap<string, number> {
  const effects = bundle.audio.filter(({ category }) => EFFECT_CATEGORIES.has(category));
  return new Map(effects.map(({ assetId, volume }) => [assetId, volume]));
}
