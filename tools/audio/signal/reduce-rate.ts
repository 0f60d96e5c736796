import { FULL_TURN, wrap } from "./units";

/** A low-pass filter that removes everything above half the new rate. */
function createKernel(factor: number): Float64Array {
  const half = 24 * factor;
  const cutoff = 0.47 / factor;
  return Float64Array.from({ length: 2 * half + 1 }, (_, index) => {
    const i = index - half;
    const window = 0.42 + 0.5 * Math.cos((Math.PI * i) / half) + 0.08 * Math.cos((FULL_TURN * i) / half);
    return window * (i === 0 ? 2 * cutoff : Math.sin(FULL_TURN * cutoff * i) / (Math.PI * i));
  });
}

/** Downsamples a sound by `factor`. Loops wrap around at their ends. */
export function reduceRate(sound: Float32Array, factor: number, length: number, loop: boolean): Float32Array {
  const kernel = createKernel(factor);
  const half = (kernel.length - 1) / 2;
  const out = new Float32Array(length);
  for (let o = 0; o < length; o++) {
    let sum = 0;
    for (let k = 0; k < kernel.length; k++) {
      const place = o * factor + k - half;
      const sample = loop ? sound[wrap(place, sound.length)]! : (sound[place] ?? 0);
      sum += kernel[k]! * sample;
    }
    out[o] = sum;
  }
  return out;
}
