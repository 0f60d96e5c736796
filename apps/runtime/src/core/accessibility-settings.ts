import type { AccessibilitySettings, ProjectManifest } from "@halvane/shared/model/manifest";

export const DEFAULT_ACCESSIBILITY_SETTINGS: Readonly<AccessibilitySettings> = {
  textSpeed: 45,
  instantText: false,
  screenShake: 0.8,
  flashIntensity: 0.8,
  uiScale: 1,
  highContrast: false,
};

type Listener = (settings: AccessibilitySettings) => void;

export function settingsFromManifest(manifest: ProjectManifest): AccessibilitySettings {
  return { ...manifest.settings.accessibility };
}

/** What the player has chosen, else what the project suggests. Choices last as long as the page so far. */
export class AccessibilitySettingsStore {
  #defaults: AccessibilitySettings = { ...DEFAULT_ACCESSIBILITY_SETTINGS };
  #chosen: Partial<AccessibilitySettings> = {};
  readonly #listeners = new Set<Listener>();

  get settings(): AccessibilitySettings {
    return { ...this.#defaults, ...this.#chosen };
  }

  applyDefaults(defaults: AccessibilitySettings): void {
    this.#defaults = { ...defaults };
  }

  update(patch: Partial<AccessibilitySettings>): AccessibilitySettings {
    this.#chosen = { ...this.#chosen, ...patch };
    return this.#announce();
  }

  reset(): AccessibilitySettings {
    this.#chosen = {};
    return this.#announce();
  }

  subscribe(listener: Listener): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  #announce(): AccessibilitySettings {
    const { settings } = this;
    for (const listener of this.#listeners) listener({ ...settings });
    return settings;
  }
}

let sharedStore: AccessibilitySettingsStore | undefined;

/** The page's one store: the game and its options screen change the same settings. */
export function sharedAccessibilitySettingsStore(): AccessibilitySettingsStore {
  sharedStore ??= new AccessibilitySettingsStore();
  return sharedStore;
}

export function applyAccessibilityToElement(root: HTMLElement, settings: AccessibilitySettings): void {
  root.style.setProperty("--halv-ui-scale", String(settings.uiScale));
  root.classList.toggle("halv-high-contrast", settings.highContrast);
}
