import type { Asset } from "../../../model/assets";
import type { AudioEntry } from "../../../model/audio";
import { planSound, soundAssetFor, soundAssetPath, soundEntryFor } from "./sound-plan";
import { STARTER_SOUND_SPECS } from "./starter-sounds";
import { STARTER_AMBIENCE_SPECS, STARTER_MUSIC_SPECS } from "./starter-tracks";
import { audioAssetFor, audioAssetPath, audioEntryFor, planGenreAudio } from "./track-plan";

/** Replaces the tag of the genre packs, because these records are created with the packs' functions. */
const asStarterAudio = <T extends { tags: string[] }>(record: T): T => ({
  ...record,
  tags: record.tags.map((tag) => (tag === "genre-pack" ? "starter-audio" : tag)),
});

const tracks = [...STARTER_MUSIC_SPECS, ...STARTER_AMBIENCE_SPECS].map(planGenreAudio);
const sounds = STARTER_SOUND_SPECS.map(planSound);

/** The music, ambience and sounds that come with the editor. Shared: copy a record before changing it. */
export const STARTER_AUDIO_ASSETS: readonly Asset[] = [
  ...tracks.map((plan) => audioAssetFor(plan, audioAssetPath(plan.spec))),
  ...sounds.map((plan) => soundAssetFor(plan, soundAssetPath(plan.spec))),
].map(asStarterAudio);

/** One entry per asset, in the same order. */
export const STARTER_AUDIO_ENTRIES: readonly AudioEntry[] = [
  ...tracks.map(audioEntryFor),
  ...sounds.map(soundEntryFor),
].map(asStarterAudio);
