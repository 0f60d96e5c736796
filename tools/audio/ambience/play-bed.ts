/*
 * Turns an ambience recipe into a finished recording: renders it at the studio rate, filters it,
 * brings it to the loudness for its kind, reduces the rate and moves the loop's seam last.
 */
import type { GenreAudioPlan } from "@halvane/shared/content/starter/audio/track-plan";
import { finish } from "../mastering/finish";
import { rotateToQuietSeam } from "../mastering/quiet-seam";
import { TRACK_LOUDNESS } from "../play-track";
import { applyFilters, createFilter } from "../signal/filters";
import { reduceRate } from "../signal/reduce-rate";
import { frequencyOf, STUDIO_RATE } from "../signal/units";
import type { Recording } from "../wav";
import type { Bed } from "./sources";

/** Renders an ambience loop for its file. */
export function playBed(bed: Bed, { seconds, sampleRate, kind, root }: GenreAudioPlan): Recording {
  const factor = STUDIO_RATE / sampleRate;
  // Rounded at the file's rate before multiplying, so that the studio loop reduces to exactly this
  // many samples: with a factor of 2, 1000 samples are rendered as 2000.
  const length = Math.round(seconds * sampleRate);
  const filters = [createFilter("high", 60), createFilter("low", 4800)];
  const clean = applyFilters(bed(length * factor, frequencyOf(root)), filters, true);
  const finished = finish(clean, TRACK_LOUDNESS[kind], { loop: true });
  const samples = rotateToQuietSeam(reduceRate(finished, factor, length, true), Math.floor(length / 2));
  return { rate: sampleRate, samples };
}
