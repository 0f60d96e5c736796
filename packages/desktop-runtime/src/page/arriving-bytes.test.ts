import { expect, test } from "vitest";
import { byteReader } from "./arriving-bytes";

const MB = 1024 * 1024;

test("returns parts of any length in order, across file boundaries", async () => {
  const bytes = new Uint8Array(31 * MB).map((_, index) => index % 251);
  const ends = [10, 6 * MB, 6 * MB + 5, 14 * MB, 25 * MB, bytes.length];
  const files = ends.map((end, index) => new Blob([bytes.subarray(ends[index - 1] ?? 0, end)]));
  const read = byteReader(async () => files.shift());

  const small = Array<number>(1500).fill(5001);
  const lengths = [4, 0, 70_000, 4, 5 * MB, 4, 4 * MB, ...small, 9 * MB, 4, 300_000];
  let position = 0;
  for (const length of lengths) {
    const part = Buffer.from(await read(length));
    expect(part.equals(bytes.subarray(position, position + length)), `${length} bytes at ${position}`).toBe(
      true,
    );
    position += length;
  }
  expect(Buffer.from(await read(bytes.length - position)).equals(bytes.subarray(position))).toBe(true);
  await expect(read(1)).rejects.toThrow("incomplete");
});
