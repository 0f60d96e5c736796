/** Sounds are rendered at this rate, and reduced to the file's rate at the end. */
export const STUDIO_RATE = 44100;
export const FULL_TURN = Math.PI * 2;

/** The frequency of a MIDI note; 69 is the A above middle C. */
export const frequencyOf = (note: number): number => 440 * 2 ** ((note - 69) / 12);
export const gainOf = (decibels: number): number => 10 ** (decibels / 20);
export const clamp = (value: number, low: number, high: number): number =>
  Math.min(high, Math.max(low, value));
/** A modulo that is never negative, for positions in a loop. */
export const wrap = (value: number, length: number): number => ((value % length) + length) % length;
