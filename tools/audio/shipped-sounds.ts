/*
 * Pairs each audio spec with its file, the data that determines its sound, and a function that
 * renders it. `shippedTrack` takes the tables of a library first and a spec second, so the starter
 * library and the packs go through the same steps. Plans are made while listing, but samples are
 * computed only when `play` is called.
 */
import { resolve } from "node:path";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { planSound, soundAssetId, soundAssetPath } from "@halvane/shared/content/starter/audio/sound-plan";
import { STARTER_SOUND_SPECS } from "@halvane/shared/content/starter/audio/starter-sounds";
import {
  STARTER_AMBIENCE_SPECS,
  STARTER_MUSIC_SPECS,
} from "@halvane/shared/content/starter/audio/starter-tracks";
import {
  audioAssetId,
  audioAssetPath,
  type GenreAudioSpec,
  planGenreAudio,
} from "@halvane/shared/content/starter/audio/track-plan";
import { packFile, STARTER_PROJECT } from "../art/drawing/shipped-picture";
import { PACK_BEDS } from "./ambience/pack-beds";
import { playBed } from "./ambience/play-bed";
import type { Bed } from "./ambience/sources";
import { STARTER_BEDS } from "./ambience/starter-beds";
import { playSound } from "./effects/play-sound";
import { STARTER_RECIPES } from "./effects/starter-recipes";
import { playTrack } from "./play-track";
import type { Score } from "./score/score";
import { PACK_SCORES } from "./scores/pack-scores";
import { STARTER_SCORES } from "./scores/starter-scores";
import type { Recording } from "./wav";

export interface ShippedSound {
  readonly assetId: string;
  readonly file: string;
  /** The modules that render the sound, relative to this folder, and all other data that affects it. */
  readonly programs: readonly string[];
  /**
   * For music this holds the plan and the score. For ambience and sounds it holds only the plan,
   * because the module with the bed or recipe is listed in `programs`.
   */
  readonly record: unknown;
  readonly play: () => Recording;
}

/**
 * Stops with the id in the message, so that a spec without an entry does not pass `undefined` on
 * to a player.
 */
function named<T>(table: Readonly<Record<string, T>>, id: string): T {
  const made = table[id];
  if (made === undefined) throw new Error(`"${id}" has no score or recipe.`);
  return made;
}

const starterFile = (path: string) => resolve(STARTER_PROJECT, path);

interface Library {
  readonly scores: Readonly<Record<string, Score>>;
  readonly beds: Readonly<Record<string, Bed>>;
  /**
   * The module that holds `beds`. It has to match that table, since it is the only sign in a
   * `ShippedSound` that the bed affects the result.
   */
  readonly bedProgram: string;
  readonly fileOf: (path: string) => string;
}

const shippedTrack =
  ({ scores, beds, bedProgram, fileOf }: Library) =>
  (spec: GenreAudioSpec): ShippedSound => {
    const place = { assetId: audioAssetId(spec), file: fileOf(audioAssetPath(spec)) };
    const plan = planGenreAudio(spec);
    if (spec.kind === "ambience") {
      const bed = named(beds, spec.id);
      const programs = ["./ambience/play-bed.ts", bedProgram];
      return { ...place, programs, record: plan, play: () => playBed(bed, plan) };
    }
    const score = named(scores, spec.id);
    // With the score in the record, a changed note changes the record, so `programs` needs no
    // score module.
    const record = [plan, score];
    return { ...place, programs: ["./play-track.ts"], record, play: () => playTrack(score, plan) };
  };

/** Lists all shipped music, ambience and sounds, in the order of their records, without rendering them. */
export function shippedSounds(): ShippedSound[] {
  const starterTrack = shippedTrack({
    scores: STARTER_SCORES,
    beds: STARTER_BEDS,
    bedProgram: "./ambience/starter-beds.ts",
    fileOf: starterFile,
  });
  return [
    ...[...STARTER_MUSIC_SPECS, ...STARTER_AMBIENCE_SPECS].map(starterTrack),
    ...STARTER_SOUND_SPECS.map((spec) => ({
      assetId: soundAssetId(spec),
      file: starterFile(soundAssetPath(spec)),
      programs: ["./effects/play-sound.ts", "./effects/starter-recipes.ts"],
      record: planSound(spec),
      // The recipe is looked up only on playing, so a missing one does not stop the listing. A
      // missing score or bed does.
      play: () => playSound(named(STARTER_RECIPES, spec.id), planSound(spec)),
    })),
    ...PACKS.flatMap(({ id, audioSpecs }) =>
      audioSpecs.map(
        shippedTrack({
          scores: PACK_SCORES,
          beds: PACK_BEDS,
          bedProgram: "./ambience/pack-beds.ts",
          // Binds the pack's own id, so each pack's tracks resolve through `packFile` for that
          // pack.
          fileOf: (path) => packFile(id, path),
        }),
      ),
    ),
  ];
}
