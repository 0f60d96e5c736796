/*
 * Checks the shipped recordings against the plans, recipes and scores behind them. Paths come from
 * `shippedSounds`, so the tests of length, loudness and difference read the files on disk and do
 * not render anything. One test renders three sounds again to compare them with their files. The
 * last two tests read only scores, so they judge the written music and not its recording.
 */
import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { planSound, soundAssetId } from "@halvane/shared/content/starter/audio/sound-plan";
import { STARTER_AUDIO_ASSETS } from "@halvane/shared/content/starter/audio/starter-audio";
import { STARTER_SOUND_SPECS } from "@halvane/shared/content/starter/audio/starter-sounds";
import {
  STARTER_AMBIENCE_SPECS,
  STARTER_MUSIC_SPECS,
} from "@halvane/shared/content/starter/audio/starter-tracks";
import { audioAssetId, planGenreAudio } from "@halvane/shared/content/starter/audio/track-plan";
import { expect, it } from "vitest";
import { LOUDEST_MOMENT, playSound, SOUND_LOUDNESS } from "./effects/play-sound";
import { STARTER_RECIPES } from "./effects/starter-recipes";
import type { VoiceName } from "./instruments/play";
import { loudnessOf } from "./mastering/loudness";
import { seamOf } from "./measures/loop-seam";
import { findScoreFaults } from "./measures/score-faults";
import { TRACK_LOUDNESS } from "./play-track";
import { LEAD, readScore } from "./score/read-score";
import { PACK_SCORES } from "./scores/pack-scores";
import { STARTER_SCORES } from "./scores/starter-scores";
import { shippedSounds } from "./shipped-sounds";
import { decodeWav } from "./wav";

/**
 * If two records shared an asset id, the later file would replace the earlier one here, and the
 * count of different sounds below would come out too low.
 */
const files = new Map(shippedSounds().map(({ assetId, file }) => [assetId, file]));
/**
 * An id that `shippedSounds` does not list gives no path, so `readFileSync` throws and the test
 * fails.
 */
const recordingOf = (assetId: string) => decodeWav(readFileSync(files.get(assetId)!));

/**
 * Pack ids carry their genre, such as `fantasy-battle` beside `battle`, so no pack score replaces
 * a starter score in the merged table.
 */
const SCORES = { ...STARTER_SCORES, ...PACK_SCORES };
const tracks = [
  ...STARTER_MUSIC_SPECS,
  ...STARTER_AMBIENCE_SPECS,
  ...PACKS.flatMap(({ audioSpecs }) => audioSpecs),
].map((spec) => planGenreAudio(spec));
/**
 * Ambience is made from beds and has no entry in `SCORES`, so the tests that look up a score must
 * leave it out.
 */
const music = tracks.filter(({ kind }) => kind !== "ambience");
const sounds = STARTER_SOUND_SPECS.map((spec) => planSound(spec));
const peakOf = (samples: Float32Array) =>
  samples.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), 0);

it.each(tracks.map((plan) => [plan.spec.id, plan] as const))(
  "%s has the right length and loudness, and starts and ends without a click",
  (_id, plan) => {
    const { rate, samples } = recordingOf(audioAssetId(plan.spec));
    expect(rate).toBe(plan.sampleRate);
    expect(samples).toHaveLength(Math.round(plan.seconds * rate));
    // A loop may end in full sound, so its seam is measured instead. Other tracks must be almost
    // silent in their last hundredth of a second, which is 480 samples at a rate of 48000.
    if (plan.loop) expect(seamOf(samples)).toBeLessThan(3.5);
    else expect(peakOf(samples.subarray(-rate / 100))).toBeLessThan(0.002);
    // Audio players that resample a file click if it ends within a wave.
    expect(Math.max(Math.abs(samples[0]!), Math.abs(samples.at(-1)!))).toBeLessThan(0.02);
    expect(peakOf(samples)).toBeLessThan(0.92);
    const loudness = loudnessOf(samples, { rate, loop: plan.loop });
    // The target depends on the kind of track, and a track may miss it by less than 0.7 in either
    // direction.
    expect(Math.abs(loudness - TRACK_LOUDNESS[plan.kind])).toBeLessThan(0.7);
  },
);

it.each(sounds.map((plan) => [plan.spec.id, plan] as const))(
  "%s has the right length and loudness, and ends in silence",
  (id, plan) => {
    const { rate, samples } = recordingOf(soundAssetId(plan.spec));
    expect(rate).toBe(plan.sampleRate);
    expect(samples).toHaveLength(Math.round(plan.seconds * rate));
    expect(Math.abs(samples.at(-1)!)).toBeLessThan(0.002);
    expect(peakOf(samples)).toBeLessThan(0.92);
    const loudness = loudnessOf(samples, { rate, ...LOUDEST_MOMENT });
    // A recipe's trim moves its target. With a trim of -3, the sound must measure within 1.2 of
    // `SOUND_LOUDNESS - 3`. Without a trim, the target is `SOUND_LOUDNESS` itself.
    expect(Math.abs(loudness - SOUND_LOUDNESS - (STARTER_RECIPES[id]!.trim ?? 0))).toBeLessThan(1.2);
  },
);

it("has a different sound for each record", () => {
  const digests = [...files.values()].map((file) =>
    createHash("sha256").update(readFileSync(file)).digest("hex"),
  );
  // The set drops equal digests, so two files with the same bytes make the count too small. The 32
  // is written by hand: a track added to a pack adds a digest on the left, so the number must rise
  // with it.
  expect(new Set(digests).size).toBe(STARTER_AUDIO_ASSETS.length + 32);
});

it("ships the output of the current recipes", () => {
  for (const plan of sounds.filter(({ spec }) => ["cursor", "switch", "parry"].includes(spec.id))) {
    const shipped = recordingOf(soundAssetId(plan.spec)).samples;
    const played = playSound(STARTER_RECIPES[plan.spec.id]!, plan).samples;
    // Compares sample by sample. If the shipped file is shorter, the missing samples turn the
    // result into NaN, which also fails the check below.
    const farthest = played.reduce((most, sample, i) => Math.max(most, Math.abs(sample - shipped[i]!)), 0);
    expect(farthest, plan.spec.id).toBeLessThan(0.001);
  }
});

/** The voices that can play the melody for each voice name in a record. */
const VOICES: Readonly<Record<string, readonly VoiceName[]>> = {
  strings: ["strings", "fiddle"],
  flute: ["flute"],
  pulse: ["pulse", "shawm"],
  horn: ["horn"],
  plucked: ["lute", "electric", "worn"],
  choir: ["choir", "humming"],
  bells: ["bell", "vibes", "glass", "pipe"],
  reed: ["reed", "sax"],
};

it.each(music.map((plan) => [plan.spec.id, plan] as const))(
  "%s has no composition errors, and uses the voice named in its record",
  (id, plan) => {
    const score = SCORES[id]!;
    // Comparing with an empty list makes a failure print the faults that were found.
    expect(findScoreFaults(score, readScore(score, plan))).toEqual([]);
    expect(VOICES[plan.voice]).toContain(score.lead.voice);
  },
);

it("starts every melody differently", () => {
  const beginnings = music.map((plan) => {
    const tune = readScore(SCORES[plan.spec.id]!, plan).notes.get(LEAD)!.slice(0, 5);
    // Writes pitches as distances from the first note, so the same opening in another key still
    // counts as equal. Pitches 62, 65, 67 with beats 1.5, 0.5, 2 become `0:1.5 3:0.5 5:2`.
    return tune.map(({ beats, pitch }) => `${pitch - tune[0]!.pitch}:${beats}`).join(" ");
  });
  expect(new Set(beginnings).size).toBe(beginnings.length);
});
