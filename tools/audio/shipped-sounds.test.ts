import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { resolve } from "node:path";
import { planSound, soundAssetPath } from "@halvane/shared/content/starter/audio/sound-plan";
import { STARTER_AUDIO_ASSETS } from "@halvane/shared/content/starter/audio/starter-audio";
import { STARTER_SOUND_SPECS } from "@halvane/shared/content/starter/audio/starter-sounds";
import {
  STARTER_AMBIENCE_SPECS,
  STARTER_MUSIC_SPECS,
} from "@halvane/shared/content/starter/audio/starter-tracks";
import { audioAssetPath, planGenreAudio } from "@halvane/shared/content/starter/audio/track-plan";
import { expect, it } from "vitest";
import { STARTER_PROJECT } from "../art/drawing/shipped-picture";
import { LOUDEST_MOMENT, playSound, SOUND_LOUDNESS } from "./effects/play-sound";
import { STARTER_RECIPES } from "./effects/starter-recipes";
import { loudnessOf } from "./mastering/loudness";
import { seamOf } from "./measures/loop-seam";
import { findScoreFaults } from "./measures/score-faults";
import { TRACK_LOUDNESS } from "./play-track";
import { readScore } from "./score/read-score";
import { STARTER_SCORES } from "./scores/starter-scores";
import { decodeWav } from "./wav";

const fileOf = (path: string) => readFileSync(resolve(STARTER_PROJECT, path));

const tracks = [...STARTER_MUSIC_SPECS, ...STARTER_AMBIENCE_SPECS].map((spec) => planGenreAudio(spec));
const sounds = STARTER_SOUND_SPECS.map((spec) => planSound(spec));
const peakOf = (samples: Float32Array) =>
  samples.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), 0);

it.each(tracks.map((plan) => [plan.spec.id, plan] as const))(
  "%s loops, as long and as loud as it should",
  (_id, plan) => {
    const { rate, samples } = decodeWav(fileOf(audioAssetPath(plan.spec)));
    expect(rate).toBe(plan.sampleRate);
    expect(samples).toHaveLength(Math.round(plan.seconds * rate));
    expect(seamOf(samples)).toBeLessThan(3.5);
    // Players that change the rate of a file click where it ends within a wave.
    expect(Math.max(Math.abs(samples[0]!), Math.abs(samples.at(-1)!))).toBeLessThan(0.02);
    expect(peakOf(samples)).toBeLessThan(0.92);
    const loudness = loudnessOf(samples, { rate, loop: true });
    expect(Math.abs(loudness - TRACK_LOUDNESS[plan.kind])).toBeLessThan(0.7);
  },
);

it.each(sounds.map((plan) => [plan.spec.id, plan] as const))(
  "%s is as long and as loud as it should, and ends in silence",
  (id, plan) => {
    const { rate, samples } = decodeWav(fileOf(soundAssetPath(plan.spec)));
    expect(rate).toBe(plan.sampleRate);
    expect(samples).toHaveLength(Math.round(plan.seconds * rate));
    expect(Math.abs(samples.at(-1)!)).toBeLessThan(0.002);
    expect(peakOf(samples)).toBeLessThan(0.92);
    const loudness = loudnessOf(samples, { rate, ...LOUDEST_MOMENT });
    expect(Math.abs(loudness - SOUND_LOUDNESS - (STARTER_RECIPES[id]!.trim ?? 0))).toBeLessThan(1.2);
  },
);

it("gives every record a sound of its own", () => {
  const digests = STARTER_AUDIO_ASSETS.map(({ path }) =>
    createHash("sha256").update(fileOf(path)).digest("hex"),
  );
  expect(new Set(digests).size).toBe(STARTER_AUDIO_ASSETS.length);
});

it("ships what the recipes play", () => {
  for (const plan of sounds.filter(({ spec }) => ["cursor", "switch", "parry"].includes(spec.id))) {
    const shipped = decodeWav(fileOf(soundAssetPath(plan.spec))).samples;
    const played = playSound(STARTER_RECIPES[plan.spec.id]!, plan).samples;
    const farthest = played.reduce((most, sample, i) => Math.max(most, Math.abs(sample - shipped[i]!)), 0);
    expect(farthest, plan.spec.id).toBeLessThan(0.001);
  }
});

it.each(Object.entries(STARTER_SCORES))("%s is written without faults", (id, score) => {
  const plan = planGenreAudio(STARTER_MUSIC_SPECS.find((spec) => spec.id === id)!);
  expect(findScoreFaults(score, readScore(score, plan))).toEqual([]);
});
