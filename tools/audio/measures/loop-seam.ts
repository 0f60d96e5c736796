const NEARBY = 400;

/** Compares the step from a loop's last sample to its first with the usual steps on both sides. */
export function seamOf(samples: Float32Array): number {
  let power = 0;
  for (let i = 1; i < NEARBY; i++) {
    power += (samples[i]! - samples[i - 1]!) ** 2 + (samples.at(-i)! - samples.at(-i - 1)!) ** 2;
  }
  const usual = Math.sqrt(power / (2 * NEARBY));
  return Math.abs(samples[0]! - samples.at(-1)!) / (usual + 1e-5);
}
