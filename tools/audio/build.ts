import { mkdirSync, writeFileSync } from "node:fs";
import { dirname, resolve } from "node:path";
import { planSound, soundAssetId, soundAssetPath } from "@halvane/shared/content/starter/audio/sound-plan";
import { STARTER_SOUND_SPECS } from "@halvane/shared/content/starter/audio/starter-sounds";
import {
  STARTER_AMBIENCE_SPECS,
  STARTER_MUSIC_SPECS,
} from "@halvane/shared/content/starter/audio/starter-tracks";
import {
  audioAssetId,
  audioAssetPath,
  planGenreAudio,
} from "@halvane/shared/content/starter/audio/track-plan";
import { STARTER_PROJECT } from "../art/drawing/shipped-picture";
import { playBed } from "./ambience/play-bed";
import { STARTER_BEDS } from "./ambience/starter-beds";
import { playSound } from "./effects/play-sound";
import { STARTER_RECIPES } from "./effects/starter-recipes";
import { playTrack } from "./play-track";
import { STARTER_SCORES } from "./scores/starter-scores";
import { encodeWav, type Recording } from "./wav";

interface StarterSound {
  readonly id: string;
  readonly path: string;
  readonly play: () => Recording;
}

function named<T>(table: Readonly<Record<string, T>>, id: string): T {
  const made = table[id];
  if (made === undefined) throw new Error(`Nothing tells how "${id}" sounds.`);
  return made;
}

/** All shipped music, ambience and sounds, in the order of their records. */
const STARTER_AUDIO: readonly StarterSound[] = [
  ...STARTER_MUSIC_SPECS.map((spec) => ({
    id: audioAssetId(spec),
    path: audioAssetPath(spec),
    play: () => playTrack(named(STARTER_SCORES, spec.id), planGenreAudio(spec)),
  })),
  ...STARTER_AMBIENCE_SPECS.map((spec) => ({
    id: audioAssetId(spec),
    path: audioAssetPath(spec),
    play: () => playBed(named(STARTER_BEDS, spec.id), planGenreAudio(spec)),
  })),
  ...STARTER_SOUND_SPECS.map((spec) => ({
    id: soundAssetId(spec),
    path: soundAssetPath(spec),
    play: () => playSound(named(STARTER_RECIPES, spec.id), planSound(spec)),
  })),
];

/** Plays the shipped sounds into their files; with words given, only those whose asset id holds one of them. */
export function writeStarterAudio(words: readonly string[]): number {
  const wanted = STARTER_AUDIO.filter(
    ({ id }) => words.length === 0 || words.some((word) => id.includes(word)),
  );
  for (const { path, play } of wanted) {
    const file = resolve(STARTER_PROJECT, path);
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, encodeWav(play()));
  }
  return wanted.length;
}
