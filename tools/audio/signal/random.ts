import { seedOf } from "@halvane/shared/content/starter/audio/sound-plan";
import { createRandom } from "../../art/drawing/random";

export type Random = () => number;

/** A repeatable stream of numbers from 0 up to 1 that belongs to a name. */
export const randomOf = (name: string): Random => createRandom(seedOf(name));

export function noise(length: number, random: Random): Float32Array {
  return Float32Array.from({ length }, () => random() * 2 - 1);
}
