import { gainOf } from "../signal/units";
import { limitPeaks } from "./limiter";
import { type Listening, loudnessOf } from "./loudness";

/** Brings a sound to its target loudness. Needs several passes, because the limiter makes the sound quieter again. */
export function finish(sound: Float32Array, loudness: number, listening: Listening): Float32Array {
  let out = sound;
  for (let round = 0; round < 3; round++) {
    const gain = gainOf(loudness - loudnessOf(out, listening));
    out = limitPeaks(
      out.map((sample) => sample * gain),
      listening.loop ?? false,
    );
  }
  return out;
}
