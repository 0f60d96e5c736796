import { expect, it, vi } from "vitest";
import {
  AUDIO_SETTINGS_STORAGE_KEY,
  AudioSettingsStore,
  DEFAULT_AUDIO_SETTINGS,
  normalizeAudioSettings,
} from "./audio-settings";

it.each([
  [null, {}],
  ["loud", {}],
  [{ master: 2, music: -1, sfx: "0.5", ambience: Number.NaN }, { music: 0 }],
  [{ master: 0.25 }, { master: 0.25 }],
])("reads volumes from %j", (raw, differing) => {
  expect(normalizeAudioSettings(raw)).toEqual({ ...DEFAULT_AUDIO_SETTINGS, ...differing });
});

it("stores a changed volume and notifies subscribers", () => {
  const values = new Map<string, string>();
  const storage = {
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => void values.set(key, value),
  };
  const store = new AudioSettingsStore(storage);
  const listener = vi.fn();
  const leave = store.subscribe(listener);
  store.update({ music: 0.5 });
  leave();
  store.update({ sfx: 0 });
  expect(listener.mock.calls).toEqual([[{ ...DEFAULT_AUDIO_SETTINGS, music: 0.5 }]]);
  expect(new AudioSettingsStore(storage).settings).toEqual({ ...DEFAULT_AUDIO_SETTINGS, music: 0.5, sfx: 0 });
  values.set(AUDIO_SETTINGS_STORAGE_KEY, "{ torn");
  expect(new AudioSettingsStore(storage).settings).toEqual(DEFAULT_AUDIO_SETTINGS);
});
