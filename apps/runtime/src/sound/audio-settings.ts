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

type SettingsStorage = Pick<Storage, "getItem" | "setItem">;
type Listener = (settings: AudioSettings) => void;

const NO_STORAGE: SettingsStorage = { getItem: () => null, setItem: () => {} };

/** What cannot be read is at full volume. */
export function normalizeAudioSettings(raw: unknown): AudioSettings {
  const given = (typeof raw === "object" && raw !== null ? raw : {}) as Partial<Record<string, unknown>>;
  const volume = (name: keyof AudioSettings) => {
    const value = given[name];
    return typeof value === "number" && Number.isFinite(value)
      ? Math.min(1, Math.max(0, value))
      : DEFAULT_AUDIO_SETTINGS[name];
  };
  return {
    master: volume("master"),
    music: volume("music"),
    sfx: volume("sfx"),
    ambience: volume("ambience"),
    jingle: volume("jingle"),
  };
}

export function loadAudioSettings(storage: SettingsStorage): AudioSettings {
  try {
    return normalizeAudioSettings(JSON.parse(storage.getItem(AUDIO_SETTINGS_STORAGE_KEY) ?? "{}"));
  } catch {
    return { ...DEFAULT_AUDIO_SETTINGS };
  }
}

export function saveAudioSettings(storage: SettingsStorage, settings: AudioSettings): void {
  storage.setItem(AUDIO_SETTINGS_STORAGE_KEY, JSON.stringify(normalizeAudioSettings(settings)));
}

export class AudioSettingsStore {
  readonly #storage: SettingsStorage;
  readonly #listeners = new Set<Listener>();
  #settings: AudioSettings;

  constructor(storage: SettingsStorage) {
    this.#storage = storage;
    this.#settings = loadAudioSettings(storage);
  }

  get settings(): AudioSettings {
    return { ...this.#settings };
  }

  update(patch: Partial<AudioSettings>): AudioSettings {
    this.#settings = normalizeAudioSettings({ ...this.#settings, ...patch });
    try {
      saveAudioSettings(this.#storage, this.#settings);
    } catch {
      // A full store must not keep the player from turning the sound down.
    }
    for (const listener of this.#listeners) listener(this.settings);
    return this.settings;
  }

  subscribe(listener: Listener): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }
}

let sharedStore: AudioSettingsStore | undefined;

/** The page's one store: a slider moves the volume of sounds that already play. */
export function sharedAudioSettingsStore(): AudioSettingsStore {
  sharedStore ??= new AudioSettingsStore(pageStorage());
  return sharedStore;
}

function pageStorage(): SettingsStorage {
  try {
    return globalThis.localStorage ?? NO_STORAGE;
  } catch {
    return NO_STORAGE;
  }
}
