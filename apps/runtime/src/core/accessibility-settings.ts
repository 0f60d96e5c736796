/*
 * Defines the accessibility settings' defaults and limits, and connects them to the player's
 * storage and the page. Stored text and a project's suggestions pass through the same normalizing
 * function, so the rest of the game gets complete settings within range. The store inherits its
 * loading, saving and subscriptions from the general player settings store and adds the key, the
 * normalizer and the defaults.
 */
import type { AccessibilitySettings, ProjectManifest } from "@halvane/shared/model/manifest";
import { boundedNumber, PlayerSettingsStore, type SettingsStorage, settingsStorage } from "./player-settings";

export const ACCESSIBILITY_STORAGE_KEY = "halvane.accessibility.v1";

export const DEFAULT_ACCESSIBILITY_SETTINGS: Readonly<AccessibilitySettings> = {
  textSpeed: 45,
  instantText: false,
  screenShake: 0.8,
  flashIntensity: 0.8,
  uiScale: 1,
  highContrast: false,
};

/** Clamps every setting to its valid range, because the stored text may have been edited by hand. */
export function normalizeAccessibilitySettings(
  raw: unknown,
  defaults: Readonly<AccessibilitySettings> = DEFAULT_ACCESSIBILITY_SETTINGS,
): AccessibilitySettings {
  // Null or a plain value becomes an empty object, so each setting takes its default.
  const given = (typeof raw === "object" && raw !== null ? raw : {}) as Partial<Record<string, unknown>>;
  // No conversion: a stored 1 isn't true and gives the fallback.
  const choice = (value: unknown, fallback: boolean) => (typeof value === "boolean" ? value : fallback);
  // Text speed is rounded after clamping. As its limits are whole numbers, 44.5 becomes 45 and
  // nothing leaves the range.
  return {
    textSpeed: Math.round(boundedNumber(given.textSpeed, 0, 100, defaults.textSpeed)),
    instantText: choice(given.instantText, defaults.instantText),
    screenShake: boundedNumber(given.screenShake, 0, 1, defaults.screenShake),
    flashIntensity: boundedNumber(given.flashIntensity, 0, 1, defaults.flashIntensity),
    uiScale: boundedNumber(given.uiScale, 0.75, 2, defaults.uiScale),
    highContrast: choice(given.highContrast, defaults.highContrast),
  };
}

const STILL = { screenShake: 0, flashIntensity: 0 } as const satisfies Partial<AccessibilitySettings>;

/** The project's defaults, without shaking and flashes if the player's system asks for reduced motion. */
export function settingsFromManifest(manifest: ProjectManifest): AccessibilitySettings {
  const isStill = matchMedia("(prefers-reduced-motion: reduce)").matches;
  // Spread last, so the zeros replace the project's strengths: 0.4 becomes 0. Without the player's
  // wish, `false` is spread, which adds nothing.
  return normalizeAccessibilitySettings({ ...manifest.settings.accessibility, ...(isStill && STILL) });
}

export class AccessibilitySettingsStore extends PlayerSettingsStore<AccessibilitySettings> {
  constructor(storage: SettingsStorage, defaults = DEFAULT_ACCESSIBILITY_SETTINGS) {
    super(storage, ACCESSIBILITY_STORAGE_KEY, normalizeAccessibilitySettings, defaults);
  }
}

let sharedStore: AccessibilitySettingsStore | undefined;

/** One store for the whole page: the game and its options screen change the same settings. */
export function sharedAccessibilitySettingsStore(): AccessibilitySettingsStore {
  // Created on the first call, so importing the module doesn't touch the storage.
  sharedStore ??= new AccessibilitySettingsStore(settingsStorage());
  return sharedStore;
}

export function applyAccessibilityToElement(root: HTMLElement, settings: AccessibilitySettings): void {
  root.style.setProperty("--halv-ui-scale", String(settings.uiScale));
  // The second argument sets or removes the class outright, so repeated calls with the same
  // settings change nothing.
  root.classList.toggle("halv-high-contrast", settings.highContrast);
}
