/** Everything is played at this rate and brought down to the file's rate at the very end. */
export const STUDIO_RATE = 44100;
export const FULL_TURN = Math.PI * 2;

/** The frequency of a numbered note; 69 is the a above middle c. */
export const frequencyOf = (note: number): number => 440 * 2 ** ((note - 69) / 12);
export const gainOf = (decibels: number): number => 10 ** (decibels / 20);
export const clamp = (value: number, low: number, high: number): number =>
  Math.min(high, Math.max(low, value));
/** The remainder that stays positive, for places on a ring. */
export const wrap = (value: number, length: number): number => ((value % length) + length) % length;
