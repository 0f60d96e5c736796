import { expect, it } from "vitest";
import { AssetSchema } from "../../../model/assets";
import { AudioEntrySchema } from "../../../model/audio";
import { noteToMidi } from "./note-text";
import { planSound, seedOf, soundEntryFor } from "./sound-plan";
import { STARTER_AUDIO_ASSETS, STARTER_AUDIO_ENTRIES } from "./starter-audio";
import { STARTER_SOUND_SPECS } from "./starter-sounds";
import { audioAssetPath, audioEntryFor, planGenreAudio } from "./track-plan";

const entry = (id: string) => STARTER_AUDIO_ENTRIES.find((candidate) => candidate.id === id);
const seconds = (id: string) =>
  STARTER_AUDIO_ASSETS.find((asset) => asset.id === id)?.metadata.durationSeconds;

it.each([
  ["a3", 57],
  ["c4", 60],
  ["c#4", 61],
  ["Bb2", 46],
  ["c-1", 0],
  ["cb-1", -1],
  ["b#9", 132],
  [" A3 ", 57],
])("reads the note %s as %i", (text, number) => {
  expect(noteToMidi(text)).toBe(number);
});

it.each(["a10", "h3", "", " a 3"])("rejects the note %j and quotes it unchanged", (text) => {
  expect(() => noteToMidi(text)).toThrow(`Unreadable note "${text}".`);
});

it("always returns the same seed for a text", () => {
  expect([seedOf(""), seedOf("a"), seedOf("foobar")]).toEqual([2166136261, 0xe40c292c, 0xbf9cf968]);
});

it("fills in defaults for a theme, an ambient sound and a victory cue", () => {
  const spec = { id: "x", name: "X" };
  const theme = planGenreAudio({ ...spec, kind: "theme" });
  expect(theme).toMatchObject({ root: 57, seconds: 10, loop: true, volume: 0.6, sampleRate: 22050 });
  expect(audioEntryFor(theme).notes).toBe("Generated: aeolian on a3, arch, flute.");
  const bed = planGenreAudio({ ...spec, kind: "ambience", tempo: 30, bars: 9, volume: 0 });
  expect(bed).toMatchObject({ seconds: 6, volume: 0, sampleRate: 11025 });
  const cue = planGenreAudio({ ...spec, kind: "victory", tempo: 132, bars: 2 });
  expect(cue).toMatchObject({ loop: false, fadeInMs: 0, fadeOutMs: 0, seconds: 3.636364 });
  expect(audioAssetPath(cue.spec)).toBe("assets/music/x.wav");
});

it("puts a sound without a role into the environment category", () => {
  const plan = planSound({ id: "x", name: "X", gesture: "strike", material: "wood" });
  expect(soundEntryFor(plan)).toMatchObject({ category: "environment", volume: 0.6, loop: false });
});

it("has 91 audio files, each with an audio entry", () => {
  expect(STARTER_AUDIO_ASSETS).toHaveLength(91);
  expect(STARTER_AUDIO_ENTRIES.map(({ assetId }) => assetId)).toEqual(
    STARTER_AUDIO_ASSETS.map(({ id }) => id),
  );
  for (const asset of STARTER_AUDIO_ASSETS) expect(AssetSchema.parse(asset)).toStrictEqual(asset);
  for (const record of STARTER_AUDIO_ENTRIES) expect(AudioEntrySchema.parse(record)).toStrictEqual(record);
  for (const { tags } of [...STARTER_AUDIO_ASSETS, ...STARTER_AUDIO_ENTRIES]) {
    expect(tags[0]).toBe("starter-audio");
    expect(tags).not.toContain("genre-pack");
  }
  const count = (role: string) => STARTER_SOUND_SPECS.filter((spec) => spec.role === role).length;
  expect(["interface", "combat", "world", "jingle"].map(count)).toEqual([14, 24, 25, 6]);
  expect(STARTER_SOUND_SPECS.filter((spec) => spec.seconds !== undefined)).toHaveLength(30);
});

it("keeps the settings that existing projects depend on", () => {
  expect(entry("audio-victory")).toMatchObject({ category: "music", loop: true, fadeInMs: 500, volume: 0.6 });
  expect(entry("audio-boss")).toMatchObject({ category: "battle-music", fadeInMs: 120, volume: 0.65 });
  expect(entry("audio-gale")).toMatchObject({ category: "ambience", loop: true, volume: 0.36 });
  expect(entry("audio-sfx-victory")).toMatchObject({ category: "musical-effect", volume: 0.8 });
  expect(
    ["music-title", "music-boss", "ambience-gale", "sfx-thunder"].map((id) => seconds(`asset-${id}`)),
  ).toEqual([11.428571, 5.714286, 5, 1.4]);
});
