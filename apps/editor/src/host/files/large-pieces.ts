const PIECE_BYTES = 1024 * 1024;
/** The most bytes that UTF-8 needs for one element of a JavaScript string. */
const CHARACTER_BYTES = 3;

/** The last buffer, for reuse: a new one for every short list would keep the garbage collector busy. */
let spare: Buffer | undefined;

/**
 * Buffers many short texts, so that they are written in a few calls without one string as long as the file. Use each
 * piece before you request the next.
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
