import type { AudioEntry } from "@halvane/shared/model/audio";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import type { AssetUrls } from "./asset-preloading";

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
  loopEnd: number;
  fadeInMs: number;
}

const DEFAULT_MUSIC_VOLUME = 0.55;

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

/** All sound of the game. The game is silent so far. */
export class AudioMixer {
  constructor(_scene: Phaser.Scene) {}

  get battleMusicActive(): boolean {
    return false;
  }

  /** Where the music that is not loaded at the start comes from. */
  setDeferredAudio(_urls: AssetUrls): void {}

  setSoundLevels(_levels: Readonly<Record<string, number>>): void {}

  playMapMusic(_plan: MusicTrackPlan): void {}

  startBattleMusic(_plan: MusicTrackPlan): void {}

  endBattleMusic(): void {}

  playEventMusic(_plan: MusicTrackPlan): void {}

  async fadeOutMusic(_durationMs: number): Promise<void> {}

  stopMusic(): void {}

  captureMusic(): void {}

  restoreMusic(): void {}

  playAmbience(_plan: MusicTrackPlan): void {}

  async fadeOutAmbience(_durationMs: number): Promise<void> {}

  async playJingle(_assetId: string, _volume: number): Promise<void> {}

  playSfx(_assetId: string, _volume: number, _pan = 0): void {}

  playSfxAt(
    _assetId: string,
    _volume: number,
    _source: Point,
    _listener: Point,
    _falloffPixels = 320,
  ): void {}

  destroy(): void {}
}
