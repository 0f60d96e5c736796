import { seedOf } from "@halvane/shared/content/starter/audio/sound-plan";
import { createRandom } from "../../art/drawing/random";

export type Random = () => number;

/** A random number generator from 0 to 1, seeded with a name. */
export const randomOf = (name: string): Random => createRandom(seedOf(name));

export function noise(length: number, random: Random): Float32Array {
  return Float32Array.from({ length }, () => random() * 2 - 1);
}
