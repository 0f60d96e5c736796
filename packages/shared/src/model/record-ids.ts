const ID_ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";
const RANDOM_CHARACTERS = 8;

/** Makes a random record id such as "map-x7_k2q0f"; the prefix names the kind of record. */
export function createId(prefix: string): string {
  const bytes = crypto.getRandomValues(new Uint8Array(RANDOM_CHARACTERS));
  const random = Array.from(bytes, (byte) => ID_ALPHABET.charAt(byte & 63)).join("");
  return `${prefix}-${random.toLowerCase()}`;
}
