/*
 * Checks how accessibility settings are cleaned, suggested by a project and kept for the player.
 * The store tests run on a small fake storage whose text can be read directly and which can be
 * made to refuse writes.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { describe, expect, it, vi } from "vitest";
import {
  ACCESSIBILITY_STORAGE_KEY,
  AccessibilitySettingsStore,
  DEFAULT_ACCESSIBILITY_SETTINGS as DEFAULTS,
  normalizeAccessibilitySettings,
  settingsFromManifest,
} from "./accessibility-settings";

/** A storage that throws when full. */
function storageWith(text?: string) {
  // The methods refer to this object by name, so a test can flip `full` or read `text` at any
  // time.
  const storage = {
    text: text ?? null,
    full: false,
    getItem: (key: string) => (key === ACCESSIBILITY_STORAGE_KEY ? storage.text : null),
    setItem(_key: string, value: string) {
      if (storage.full) throw new Error("The storage is full.");
      storage.text = value;
    },
  };
  return storage;
}

it.each([
  [null, {}],
  [
    { textSpeed: 250, uiScale: 0.5, screenShake: "high", music: 1 },
    { textSpeed: 100, uiScale: 0.75 },
  ],
  [
    { textSpeed: 44.5, highContrast: 1, instantText: true },
    { textSpeed: 45, instantText: true },
  ],
])("reads settings from %j", (raw, differing) => {
  // Numbers out of range move to the nearest limit, while values of a wrong type fall back to the
  // default. Unknown keys such as `music` are dropped.
  expect(normalizeAccessibilitySettings(raw)).toEqual({ ...DEFAULTS, ...differing });
});

it.each([
  ["uses the project's strength of shaking and flashes", false, 0.4],
  ["turns shaking and flashes off if the player's system asks for reduced motion", true, 0],
])("%s", (_title, matches, strength) => {
  vi.stubGlobal("matchMedia", () => ({ matches }));
  const { manifest } = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  Object.assign(manifest.settings.accessibility, { screenShake: 0.4, flashIntensity: 0.4 });
  const suggested = settingsFromManifest(manifest);
  // Restored before the expectation, so that a failure doesn't leave the stub to later tests.
  vi.unstubAllGlobals();
  expect(suggested).toEqual({ ...DEFAULTS, screenShake: strength, flashIntensity: strength });
});

describe("the player's settings", () => {
  it("override every project's defaults, unless the stored settings are corrupted", () => {
    const storage = storageWith();
    const store = new AccessibilitySettingsStore(storage);
    store.applyDefaults({ ...DEFAULTS, textSpeed: 30 });
    expect(store.settings.textSpeed).toBe(30);
    // Applying a project's defaults writes nothing, as they aren't the player's choice.
    expect(storage.text).toBeNull();
    store.update({ textSpeed: 60 });
    store.applyDefaults({ ...DEFAULTS, textSpeed: 20 });
    expect(new AccessibilitySettingsStore(storage).settings).toEqual({ ...DEFAULTS, textSpeed: 60 });
    // Resetting returns to the defaults applied last, 20, although they had no effect while the
    // player's 60 was in force.
    expect(store.reset().textSpeed).toBe(20);
    store.applyDefaults({ ...DEFAULTS, textSpeed: 10 });
    // The reset counts as a choice too: another project's 10 no longer replaces it.
    expect(store.settings.textSpeed).toBe(20);
    expect(new AccessibilitySettingsStore(storageWith("{ torn")).settings).toEqual(DEFAULTS);
  });

  it("apply at once, even if they can't be stored", () => {
    const storage = storageWith();
    const store = new AccessibilitySettingsStore(storage);
    const listener = vi.fn();
    const leave = store.subscribe(listener);
    storage.full = true;
    store.update({ screenShake: 0 });
    leave();
    store.update({ screenShake: 1 });
    // One call proves both that the refused write didn't stop the listener and that leaving ended
    // the subscription.
    expect(listener.mock.calls).toEqual([[{ ...DEFAULTS, screenShake: 0 }]]);
  });
});
