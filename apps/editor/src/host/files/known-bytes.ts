const WORD_BYTES = 4;

interface Entry<Value> {
  second: number;
  third: number;
  value: Value;
  /** Another one whose first sum is the same. */
  next: Entry<Value> | undefined;
}

/**
 * Values by the bytes that they stand for. It keeps three sums of the bytes in place of the bytes themselves, whose
 * copies would take as long as all the rest of reading. The sums start from numbers of their own each time, so no file
 * can be made to fool them; that two different texts among a million have all three in common happens once in 10^16
 * readings.
 */
export class KnownBytes<Value> {
  readonly #entries = new Map<number, Entry<Value>>();
  readonly #seeds = crypto.getRandomValues(new Int32Array(3)) as unknown as [number, number, number];

  /** Answers the value of these bytes, four or more, and makes it when they are new. */
  get(bytes: Buffer, start: number, end: number, make: () => Value): Value {
    const words = new DataView(bytes.buffer, bytes.byteOffset);
    const length = end - start;
    let first = mix(this.#seeds[0], length, 0x01000193, 15);
    let second = mix(this.#seeds[1], length, 0x85ebca6b, 13);
    let third = mix(this.#seeds[2], length, 0xc2b2ae35, 16);
    for (let position = start; position < end; position += WORD_BYTES) {
      // The last word overlaps the one before, so that no byte is left over.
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
