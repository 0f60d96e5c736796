import { open } from "node:fs/promises";

const BUFFER_BYTES = 1024 * 1024;
const CARRIAGE_RETURN = 0x0d;

/**
 * Reads a file through one buffer, because allocating memory for a whole large file takes longer than reading it.
 * `use` returns how many bytes it has processed, and receives the remaining ones again at the start of the next
 * piece. Carriage returns, which Git for Windows adds, are removed: strings in JSON never contain any.
 */
export async function readInPieces(
  filePath: string,
  use: (bytes: Buffer, isEnd: boolean) => number,
): Promise<void> {
  const file = await open(filePath, "r");
  let buffer = Buffer.alloc(BUFFER_BYTES);
  let kept = 0;
  try {
    for (;;) {
      if (kept === buffer.length) buffer = Buffer.concat([buffer], buffer.length * 2);
      const { bytesRead } = await file.read(buffer, kept, buffer.length - kept);
      const end = kept + withoutReturns(buffer.subarray(kept, kept + bytesRead));
      const used = use(buffer.subarray(0, end), bytesRead === 0);
      if (bytesRead === 0) return;
      buffer.copyWithin(0, used, end);
      kept = end - used;
    }
  } finally {
    await file.close();
  }
}

/** Removes the carriage returns in place. Returns the remaining length. */
function withoutReturns(bytes: Buffer): number {
  const first = bytes.indexOf(CARRIAGE_RETURN);
  if (first < 0) return bytes.length;
  let end = first;
  for (let position = first; position < bytes.length; position += 1) {
    const byte = bytes[position]!;
    if (byte !== CARRIAGE_RETURN) bytes[end++] = byte;
  }
  return end;
}
