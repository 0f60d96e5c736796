/*
 * Fades the samples in and out with a Hann window, transforms them, and scales the lower half of
 * the result. Entry k belongs to the frequency k * rate / length. The window halves the level, so
 * a sine of amplitude 1 that falls exactly on an entry reads 0.5.
 */
import { FULL_TURN } from "../signal/units";

/**
 * Returns the strength of each frequency from 0 to half the sample rate. The number of samples must be a power of
 * two.
 */
export function spectrumOf(samples: Float32Array): Float32Array {
  const { length } = samples;
  const real = Float64Array.from(
    samples,
    (sample, i) => sample * (0.5 - 0.5 * Math.cos((FULL_TURN * i) / length)),
  );
  const imaginary = new Float64Array(length);
  transform(real, imaginary);
  return Float32Array.from(
    { length: length / 2 },
    (_, k) => (2 * Math.hypot(real[k]!, imaginary[k]!)) / length,
  );
}

/** Fast Fourier transform, in place. */
function transform(real: Float64Array, imaginary: Float64Array): void {
  const { length } = real;
  // Puts the samples in bit-reversed order, which the passes below need. With 8 samples, 1 (001)
  // trades places with 4 (100), and i < j prevents swapping them back.
  for (let i = 1, j = 0; i < length; i++) {
    let bit = length >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) {
      [real[i], real[j]] = [real[j]!, real[i]!];
      [imaginary[i], imaginary[j]] = [imaginary[j]!, imaginary[i]!];
    }
  }
  for (let size = 2; size <= length; size *= 2) {
    const half = size / 2;
    for (let k = 0; k < half; k++) {
      const cos = Math.cos((FULL_TURN * k) / size);
      const sin = -Math.sin((FULL_TURN * k) / size);
      for (let start = k; start < length; start += size) {
        const other = start + half;
        const x = real[other]! * cos - imaginary[other]! * sin;
        const y = real[other]! * sin + imaginary[other]! * cos;
        // The difference must be stored first, because the sum then overwrites the value at start.
        real[other] = real[start]! - x;
        imaginary[other] = imaginary[start]! - y;
        real[start]! += x;
        imaginary[start]! += y;
      }
    }
  }
}
