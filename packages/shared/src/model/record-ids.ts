const ID_ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";
const RANDOM_CHARACTERS = 8;

/** Creates a random record id such as "map-x7_k2q0f". The prefix is the kind of record. */
export function createId(prefix: string): string {
  const bytes = crypto.getRandomValues(new Uint8Array(RANDOM_CHARACTERS));
  const random = Array.from(bytes, (byte) => ID_ALPHABET.charAt(byte & 63)).join("");
  return `${prefix}-${random.toLowerCase()}`;
}
