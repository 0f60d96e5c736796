const WORD_BYTES = 4;

interface Entry<Value> {
  second: number;
  third: number;
  value: Value;
  /** The next entry with the same first hash. */
  next: Entry<Value> | undefined;
}

/**
 * Caches values by the bytes they were parsed from. The key is three hashes of the bytes, because copying the bytes
 * would take as long as everything else. The hashes have random seeds, so no file can be made to collide on purpose.
 * The chance that two of a million texts collide by accident is below 1 in 10^16.
 */
export class KnownBytes<Value> {
  readonly #entries = new Map<number, Entry<Value>>();
  readonly #seeds = crypto.getRandomValues(new Int32Array(3)) as unknown as [number, number, number];

  /** Returns the cached value for these bytes, or creates it. There must be at least four bytes. */
  get(bytes: Buffer, start: number, end: number, make: () => Value): Value {
    const words = new DataView(bytes.buffer, bytes.byteOffset);
    const length = end - start;
    let first = mix(this.#seeds[0], length, 0x01000193, 15);
    let second = mix(this.#seeds[1], length, 0x85ebca6b, 13);
    let third = mix(this.#seeds[2], length, 0xc2b2ae35, 16);
    for (let position = start; position < end; position += WORD_BYTES) {
      // The last word overlaps the previous one, so that every byte is included.
      const word = words.getInt32(Math.min(position, end - WORD_BYTES), true);
      first = mix(first, word, 0x01000193, 15);
      second = mix(second, word, 0x85ebca6b, 13);
      third = mix(third, word, 0xc2b2ae35, 16);
    }

    const known = this.#entries.get(first);
    for (let entry = known; entry; entry = entry.next) {
      if (entry.second === second && entry.third === third) return entry.value;
    }
    const value = make();
    this.#entries.set(first, { second, third, value, next: known });
    return value;
  }
}

function mix(sum: number, word: number, factor: number, shift: number): number {
  const mixed = Math.imul(sum ^ word, factor);
  return mixed ^ (mixed >>> shift);
}
