import { open } from "node:fs/promises";

const BUFFER_BYTES = 1024 * 1024;
const CARRIAGE_RETURN = 0x0d;

/**
 * Reads a file through one buffer: memory for a whole large file costs more time than reading it. `use` answers how
 * much of what it gets it has done with; the rest comes again, with more behind it. Lines end with a line feed alone,
 * also where Git for Windows has written them in its own way: no text in a JSON file holds a carriage return.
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

/** Moves the other bytes together; answers how many they are. */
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
