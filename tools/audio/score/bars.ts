import { AUDIO_BEATS_PER_BAR } from "@halvane/shared/content/starter/audio/track-plan";

export interface Slot {
  readonly sign: string;
  readonly at: number;
  readonly beats: number;
  /** The remaining signs of the same bar. */
  readonly rest: readonly string[];
}

/** Reads bars with slots of equal length. If the piece has more bars than the text, the written bars repeat. */
export function readSlots(text: string, bars: number, split: (bar: string) => string[]): Slot[] {
  const written = text.split("|").map(split);
  return Array.from({ length: bars }, (_, bar) => {
    const signs = written[bar % written.length]!;
    const beats = AUDIO_BEATS_PER_BAR / signs.length;
    return signs.map((sign, i) => ({
      sign,
      at: bar * AUDIO_BEATS_PER_BAR + i * beats,
      beats,
      rest: signs.slice(i + 1),
    }));
  }).flat();
}

export const byWords = (bar: string): string[] => bar.trim().split(/\s+/);
export const byLetters = (bar: string): string[] => [...bar.replace(/\s/g, "")];
