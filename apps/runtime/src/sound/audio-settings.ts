import {
  boundedNumber,
  PlayerSettingsStore,
  type SettingsStorage,
  settingsStorage,
} from "../core/player-settings";

/** The player's volumes, each from 0 to 1. */
export interface AudioSettings {
  master: number;
  music: number;
  sfx: number;
  ambience: number;
  jingle: number;
}

export const AUDIO_SETTINGS_STORAGE_KEY = "halvane.audio.v1";
export const DEFAULT_AUDIO_SETTINGS: Readonly<AudioSettings> = {
  master: 1,
  music: 1,
  sfx: 1,
  ambience: 1,
  jingle: 1,
};

/** A volume that is missing or invalid is 1. */
export function normalizeAudioSettings(raw: unknown): AudioSettings {
  const given = (typeof raw === "object" && raw !== null ? raw : {}) as Partial<Record<string, unknown>>;
  const volume = (name: keyof AudioSettings) =>
    boundedNumber(given[name], 0, 1, DEFAULT_AUDIO_SETTINGS[name]);
  return {
    master: volume("master"),
    music: volume("music"),
    sfx: volume("sfx"),
    ambience: volume("ambience"),
    jingle: volume("jingle"),
  };
}

export class AudioSettingsStore extends PlayerSettingsStore<AudioSettings> {
  constructor(storage: SettingsStorage) {
    super(storage, AUDIO_SETTINGS_STORAGE_KEY, normalizeAudioSettings, DEFAULT_AUDIO_SETTINGS);
  }
}

let sharedStore: AudioSettingsStore | undefined;

/** Returns the page's only store, so that a slider also changes sounds that are already playing. */
export function sharedAudioSettingsStore(): AudioSettingsStore {
  sharedStore ??= new AudioSettingsStore(settingsStorage());
  return sharedStore;
}
