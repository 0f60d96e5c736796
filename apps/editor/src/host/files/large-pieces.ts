const PIECE_BYTES = 1024 * 1024;
/** What one character of a text takes at most. */
const CHARACTER_BYTES = 3;

/** The last buffer that is free again: a new one for every short list would keep the memory's cleaner busy. */
let spare: Buffer | undefined;

/**
 * Gathers many short texts in one buffer, so that writing them takes few calls and no text as long as the whole
 * file. Each piece must be used before the next one is asked for.
 */
export function* inLargePieces(texts: Iterable<string | Uint8Array>): Generator<Uint8Array> {
  const buffer = spare ?? Buffer.allocUnsafeSlow(PIECE_BYTES);
  spare = undefined;
  try {
    yield* gather(texts, buffer);
  } finally {
    spare = buffer;
  }
}

function* gather(texts: Iterable<string | Uint8Array>, buffer: Buffer): Generator<Uint8Array> {
  let length = 0;
  for (const text of texts) {
    const isString = typeof text === "string";
    const mostBytes = isString ? text.length * CHARACTER_BYTES : text.length;
    if (length + mostBytes > PIECE_BYTES && length > 0) {
      yield buffer.subarray(0, length);
      length = 0;
    }
    if (mostBytes > PIECE_BYTES) yield isString ? Buffer.from(text) : text;
    else if (isString) length += buffer.write(text, length);
    else {
      buffer.set(text, length);
      length += text.length;
    }
  }
  if (length > 0) yield buffer.subarray(0, length);
}
