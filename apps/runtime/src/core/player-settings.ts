import { pageStorage } from "./page-storage";

export type SettingsStorage = Pick<Storage, "getItem" | "setItem">;

/** Turns stored data into valid settings: unreadable fields get their defaults. */
type Normalize<Settings> = (raw: unknown, defaults: Readonly<Settings>) => Settings;
type Listener<Settings> = (settings: Settings) => void;

const NO_STORAGE: SettingsStorage = { getItem: () => null, setItem: () => {} };

/** Stores the player's settings, shared by all games on the page. */
export class PlayerSettingsStore<Settings extends object> {
  readonly #storage: SettingsStorage;
  readonly #key: string;
  readonly #normalize: Normalize<Settings>;
  readonly #listeners = new Set<Listener<Settings>>();
  #defaults: Settings;
  #settings: Settings;

  constructor(
    storage: SettingsStorage,
    key: string,
    normalize: Normalize<Settings>,
    defaults: Readonly<Settings>,
  ) {
    this.#storage = storage;
    this.#key = key;
    this.#normalize = normalize;
    this.#defaults = { ...defaults };
    this.#settings = this.#stored() ?? { ...defaults };
  }

  get settings(): Settings {
    return { ...this.#settings };
  }

  /** Applies a project's defaults, unless the player has already changed a setting. */
  applyDefaults(defaults: Readonly<Settings>): void {
    this.#defaults = { ...defaults };
    if (this.#stored()) return;
    this.#settings = { ...defaults };
    this.#announce();
  }

  update(patch: Partial<Settings>): Settings {
    this.#settings = this.#normalize({ ...this.#settings, ...patch }, this.#defaults);
    try {
      this.#storage.setItem(this.#key, JSON.stringify(this.#settings));
    } catch {
      // If the storage is full, the setting still applies, but isn't saved.
    }
    this.#announce();
    return this.settings;
  }

  reset(): Settings {
    return this.update(this.#defaults);
  }

  subscribe(listener: Listener<Settings>): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  #stored(): Settings | undefined {
    try {
      const text = this.#storage.getItem(this.#key);
      return text === null ? undefined : this.#normalize(JSON.parse(text), this.#defaults);
    } catch {
      return undefined;
    }
  }

  #announce(): void {
    for (const listener of this.#listeners) listener(this.settings);
  }
}

export function settingsStorage(): SettingsStorage {
  return pageStorage() ?? NO_STORAGE;
}

/** Clamps a number to its range; returns the fallback for anything else. */
export function boundedNumber(value: unknown, minimum: number, maximum: number, fallback: number): number {
  if (typeof value !== "number" || !Number.isFinite(value)) return fallback;
  return Math.min(maximum, Math.max(minimum, value));
}
