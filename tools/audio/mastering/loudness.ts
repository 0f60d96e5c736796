import { applyFilters, createFilter } from "../signal/filters";
import { STUDIO_RATE } from "../signal/units";

export interface Listening {
  readonly rate?: number;
  readonly loop?: boolean;
  /** Length of each measured window. People don't perceive the loudness of shorter sounds separately. */
  readonly window?: number;
  /** Short sounds are measured by their loudest window, music by the mean without pauses. */
  readonly by?: "mean" | "peak";
}

/**
 * The power of overlapping windows, weighted like human hearing: more for high frequencies, hardly any for deep bass.
 */
function powersOf(sound: Float32Array, rate: number, window: number, loop: boolean): number[] {
  const scale = STUDIO_RATE / rate;
  const filters = [createFilter("high", 60 * scale, 0.5), createFilter("shelf", 1700 * scale, 0.7, 4)];
  const heard = applyFilters(sound, filters, loop);
  const length = Math.max(1, Math.round(window * rate));
  const step = Math.max(1, Math.floor(length / 4));
  const lastStart = loop ? heard.length - 1 : Math.max(0, heard.length - length + step);
  const powers: number[] = [];
  for (let start = 0; start <= lastStart && start < heard.length; start += step) {
    let power = 0;
    for (let i = 0; i < length; i++) {
      const sample = heard[loop ? (start + i) % heard.length : start + i] ?? 0;
      power += sample * sample;
    }
    powers.push(power / length);
  }
  return powers;
}

const meanOf = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** Measures the perceived loudness in decibels. */
export function loudnessOf(
  sound: Float32Array,
  { rate = STUDIO_RATE, window = 0.4, by = "mean", loop = false }: Listening = {},
): number {
  const powers = powersOf(sound, rate, window, loop);
  const gate = meanOf(powers) / 10;
  const power = by === "peak" ? Math.max(...powers) : meanOf(powers.filter((value) => value >= gate));
  return 10 * Math.log10(power + 1e-12);
}
