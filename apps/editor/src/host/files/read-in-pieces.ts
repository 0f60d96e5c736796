import type { FileHandle } from "node:fs/promises";

const BUFFER_BYTES = 1024 * 1024;

/**
 * Reads a file through one buffer: memory for a whole large file costs more time than reading it. `use` answers how
 * much of what it gets it has done with; the rest comes again, with more behind it.
 */
export async function readInPieces(
  file: FileHandle,
  use: (bytes: Buffer, isEnd: boolean) => number,
): Promise<void> {
  let buffer = Buffer.alloc(BUFFER_BYTES);
  let kept = 0;
  for (;;) {
    if (kept === buffer.length) buffer = Buffer.concat([buffer], buffer.length * 2);
    const { bytesRead } = await file.read(buffer, kept, buffer.length - kept);
    const end = kept + bytesRead;
    const used = use(buffer.subarray(0, end), bytesRead === 0);
    if (bytesRead === 0) return;
    buffer.copyWithin(0, used, end);
    kept = end - used;
  }
}
