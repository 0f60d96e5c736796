/*
 * Turns a recipe into a finished recording. Its layers are mixed into one buffer, then reverb,
 * filters, end fades and loudness follow in that order before the rate is halved. `finish`
 * receives the faded sound, so the fades count in its measurement.
 */
import type { SoundPlan } from "@halvane/shared/content/starter/audio/sound-plan";
import { finish } from "../mastering/finish";
import { reverberate } from "../mastering/reverb";
import { applyFilters, createFilter } from "../signal/filters";
import { addTo } from "../signal/mixing";
import { reduceRate } from "../signal/reduce-rate";
import { STUDIO_RATE } from "../signal/units";
import type { Recording } from "../wav";
import type { Recipe } from "./recipe";

/** Target loudness of a sound, measured in its loudest eighth of a second. */
export const SOUND_LOUDNESS = -17;
export const LOUDEST_MOMENT = { by: "peak", window: 0.125 } as const;

const FADE_IN = 20;

/** Fades out the end, so that even a short file ends in silence. */
function fadeEnds(sound: Float32Array, seconds: number): Float32Array {
  // Short sounds fade over 35% of their length, for example 0.07 s of 0.2 s. From about 0.51 s on,
  // the limit of 0.18 s applies.
  const fade = Math.round(Math.min(0.35 * seconds, 0.18) * STUDIO_RATE);
  return sound.map((sample, i) => {
    const left = Math.min(1, (sound.length - 1 - i) / fade);
    return sample * Math.min(1, i / FADE_IN) * Math.sin((Math.PI / 2) * left) ** 2;
  });
}

/** Renders a sound effect for its file. */
export function playSound({ layers, room = 0.08, trim = 0 }: Recipe, plan: SoundPlan): Recording {
  const { seconds, root, sampleRate } = plan;
  const length = Math.round(seconds * sampleRate);
  // Holds two studio samples per output sample, so `sampleRate` must be half of `STUDIO_RATE`. The
  // plan fixes the length, and tails that last longer don't reach the file.
  const out = new Float32Array(length * 2);
  layers({ seconds, root, put: (layer, at, level) => addTo(out, layer, at, level) });
  addTo(out, reverberate(out, { seconds: 0.7, size: 0.6 }), 0, room);
  const filters = [createFilter("high", 55), createFilter("high", 40), createFilter("low", 9000)];
  const clean = fadeEnds(applyFilters(out, filters), seconds);
  const finished = finish(clean, SOUND_LOUDNESS + trim, LOUDEST_MOMENT);
  return { rate: sampleRate, samples: reduceRate(finished, 2, length, false) };
}
