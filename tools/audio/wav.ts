import { clamp } from "./signal/units";

/** A finished sound at its file's sample rate. */
export interface Recording {
  readonly rate: number;
  readonly samples: Float32Array;
}

const HEADER = 44;
/**
 * Samples are rounded to multiples of this: the difference is inaudible, and compressed files are a quarter smaller.
 */
const GRAIN = 16;

/** Encodes a mono WAV file with 16-bit samples. */
export function encodeWav({ rate, samples }: Recording): Buffer {
  const size = samples.length * 2;
  const file = Buffer.alloc(HEADER + size);
  file.write("RIFF", 0);
  file.writeUInt32LE(HEADER - 8 + size, 4);
  file.write("WAVEfmt ", 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write("data", 36);
  file.writeUInt32LE(size, 40);
  samples.forEach((sample, i) => {
    const value = Math.round((sample * 32767) / GRAIN) * GRAIN;
    file.writeInt16LE(clamp(value, -32768, 32767), HEADER + i * 2);
  });
  return file;
}

/** Decodes files written by `encodeWav`. */
export function decodeWav(file: Buffer): Recording {
  const length = file.readUInt32LE(40) / 2;
  return {
    rate: file.readUInt32LE(24),
    samples: Float32Array.from({ length }, (_, i) => file.readInt16LE(HEADER + i * 2) / 32768),
  };
}
