import type { Asset } from "../../../model/assets";
import type { AudioEntry, AudioEntryCategory } from "../../../model/audio";
import { noteToMidi } from "./note-text";
import { originalAudio } from "./original-audio";
import { roundToMicroseconds } from "./track-plan";

export const SOUND_SAMPLE_RATE = 22050;

/** Default length and base note of each gesture. */
const GESTURES = {
  strike: { seconds: 0.22, root: "a3" },
  swing: { seconds: 0.26, root: "e3" },
  impact: { seconds: 0.34, root: "e2" },
  blip: { seconds: 0.07, root: "e5" },
  chirp: { seconds: 0.14, root: "a4" },
  buzz: { seconds: 0.16, root: "a3" },
  rise: { seconds: 0.34, root: "a3" },
  fall: { seconds: 0.34, root: "a3" },
  ring: { seconds: 0.75, root: "e5" },
  chime: { seconds: 0.5, root: "a4" },
  knell: { seconds: 0.5, root: "a3" },
  rattle: { seconds: 0.42, root: "a4" },
  rumble: { seconds: 0.9, root: "a1" },
  pop: { seconds: 0.09, root: "a4" },
  scrape: { seconds: 0.45, root: "a2" },
  whir: { seconds: 0.4, root: "a3" },
} as const;

export type SoundGesture = keyof typeof GESTURES;

const ROLES = {
  interface: { category: "interface", volume: 0.45 },
  world: { category: "environment", volume: 0.6 },
  combat: { category: "sound", volume: 0.7 },
  jingle: { category: "musical-effect", volume: 0.8 },
} as const satisfies Record<string, { category: AudioEntryCategory; volume: number }>;

export type SoundRole = keyof typeof ROLES;

/** A shipped sound effect, described by its gesture and material. */
export interface SoundSpec {
  id: string;
  name: string;
  gesture: SoundGesture;
  material: string;
  role?: SoundRole;
  root?: string;
  seconds?: number;
  volume?: number;
  tags?: string[];
  notes?: string;
}

export interface SoundPlan {
  spec: SoundSpec;
  gesture: SoundGesture;
  material: string;
  role: SoundRole;
  root: number;
  sampleRate: number;
  seconds: number;
  volume: number;
  seed: number;
}

export function planSound(spec: SoundSpec): SoundPlan {
  const { gesture, material, role = "world" } = spec;
  return {
    spec,
    gesture,
    material,
    role,
    root: noteToMidi(spec.root ?? GESTURES[gesture].root),
    sampleRate: SOUND_SAMPLE_RATE,
    seconds: roundToMicroseconds(spec.seconds ?? GESTURES[gesture].seconds),
    volume: spec.volume ?? ROLES[role].volume,
    seed: seedOf(spec.id),
  };
}

export const soundAssetId = ({ id }: Pick<SoundSpec, "id">): string => `asset-sfx-${id}`;
export const soundEntryId = ({ id }: Pick<SoundSpec, "id">): string => `audio-sfx-${id}`;
export const soundAssetPath = ({ id }: Pick<SoundSpec, "id">): string => `assets/sounds/${id}.wav`;

export function soundAssetFor({ spec, gesture, material, seconds }: SoundPlan, path: string): Asset {
  return originalAudio(
    {
      id: soundAssetId(spec),
      name: spec.name,
      category: "sounds",
      path,
      tags: ["starter-audio", "sound", gesture, material, ...(spec.tags ?? [])],
    },
    seconds,
  );
}

export function soundEntryFor({ spec, gesture, material, role, volume }: SoundPlan): AudioEntry {
  return {
    id: soundEntryId(spec),
    name: spec.name,
    assetId: soundAssetId(spec),
    category: ROLES[role].category,
    volume,
    pitch: 1,
    pan: 0,
    loop: false,
    loopStart: 0,
    loopEnd: 0,
    fadeInMs: 0,
    fadeOutMs: 0,
    tags: ["starter-audio", role, ...(spec.tags ?? [])],
    notes: spec.notes ?? `Generated: ${gesture} on ${material}.`,
  };
}

/** Hashes a text to a 32-bit number (FNV-1a), used as a seed for random numbers. */
export function seedOf(text: string): number {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
}
