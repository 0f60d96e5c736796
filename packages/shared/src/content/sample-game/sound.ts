import type { AudioEntry } from "../../model/audio";
import { STARTER_AUDIO_ENTRIES } from "../starter/audio/starter-audio";

const theme = (
  word: string,
  name: string,
  volume: number,
  fadeInMs: number,
  fadeOutMs: number,
  category: AudioEntry["category"] = "music",
): AudioEntry => ({
  id: `audio-${word}`,
  name,
  assetId: `asset-music-${word}`,
  category,
  volume,
  pitch: 1,
  pan: 0,
  loop: true,
  loopStart: 0,
  loopEnd: 0,
  fadeInMs,
  fadeOutMs,
  tags: [word],
  notes: "Original synthesized test theme.",
});

const sampleAudioOverrides = (): AudioEntry[] => [
  theme("title", "Title Theme", 0.72, 500, 400),
  theme("field", "Field Theme", 0.65, 350, 350),
  theme("battle", "Battle Theme", 0.7, 180, 250, "battle-music"),
];

/**
 * The starter library's audio entries, with the sample game's own entries at the end. These replace starter entries
 * with the same id.
 */
export function createSampleAudio(): AudioEntry[] {
  const own = sampleAudioOverrides();
  const replaced = new Set(own.map(({ id }) => id));
  return [...structuredClone(STARTER_AUDIO_ENTRIES).filter(({ id }) => !replaced.has(id)), ...own];
}
