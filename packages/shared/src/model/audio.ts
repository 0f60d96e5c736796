import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const AUDIO_ENTRY_CATEGORIES = [
  "music",
  "battle-music",
  "victory",
  "ambience",
  "environment",
  "musical-effect",
  "sound",
  "interface",
  "voice",
] as const;
const AudioEntryCategorySchema = z.enum(AUDIO_ENTRY_CATEGORIES);
export type AudioEntryCategory = z.infer<typeof AudioEntryCategorySchema>;

/** Playback settings of an audio asset. Loop points are in seconds. */
export const AudioEntrySchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  assetId: IdentifierSchema,
  category: AudioEntryCategorySchema,
  volume: z.number().min(0).max(1),
  pitch: z.number().min(0.25).max(4),
  pan: z.number().min(-1).max(1),
  loop: z.boolean(),
  loopStart: z.number().min(0).default(0),
  loopEnd: z.number().min(0).default(0),
  fadeInMs: z.int().min(0).default(0),
  fadeOutMs: z.int().min(0).default(0),
  tags: z.array(z.string()).default([]),
  notes: z.string().max(2000).default(""),
});
export type AudioEntry = z.infer<typeof AudioEntrySchema>;
