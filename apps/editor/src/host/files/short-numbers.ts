/**
 * Reads numbers of up to four digits from the four characters of a text that lie in one word, the first in its lowest
 * byte. All four are looked at together: going from one to the next takes twice as long, and maps have millions.
 */

const COMMAS = 0x2c2c2c2c;
const ZEROS = 0x30303030;
const WORD_BITS = 32;

/** How many bits of the word lie before its first comma: eight for each character. */
export function bitsBeforeComma(text: number): number {
  // The highest bit of each byte that is a comma, and perhaps of others behind the first.
  const differences = text ^ COMMAS;
  const commas = (differences - 0x01010101) & ~differences & 0x80808080;
  return commas === 0 ? WORD_BITS : 24 - Math.clz32(commas & -commas);
}

/** The number in so many bits of the word, or −1 when they hold anything but digits. */
export function numberIn(text: number, bits: number): number {
  if (bits === 0) return -1;
  // Digits as numbers, with zeros in front of them.
  const digits = (text ^ ZEROS) << (WORD_BITS - bits);
  if (((digits + 0x06060606) | digits) & 0xf0f0f0f0) return -1;
  const pairs = (Math.imul(digits, 10) + (digits >>> 8)) & 0x00ff00ff;
  return (Math.imul(pairs, 100) + (pairs >>> 16)) & 0xffff;
}
