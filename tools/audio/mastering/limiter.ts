/*
 * Keeps a sound below a fixed ceiling. `limitPeaks` works out the gain each sample needs,
 * `lowestAround` spreads the smallest gains to both sides, and a moving average smooths them. For
 * loops, the padding at the edges is read from the other end, so the gain also matches across the
 * seam.
 */
import { gainOf, STUDIO_RATE, wrap } from "../signal/units";

const CEILING = gainOf(-1.5);
const LOOK_AHEAD = Math.round(0.012 * STUDIO_RATE);

/** For each position, the smallest value within `reach` samples on both sides (a sliding minimum). */
function lowestAround(values: Float32Array, reach: number): Float32Array {
  const out = new Float32Array(values.length - 2 * reach);
  const candidates: number[] = [];
  let head = 0;
  for (let i = 0; i < values.length; i++) {
    // Drops candidates that can't become the minimum again. The rest have rising values, so the
    // one at `head` is the smallest.
    while (candidates.length > head && values[candidates.at(-1)!]! >= values[i]!) candidates.pop();
    candidates.push(i);
    if (candidates[head]! < i - 2 * reach) head++;
    if (i >= 2 * reach) out[i - 2 * reach] = values[candidates[head]!]!;
  }
  return out;
}

/** Limits peaks with lookahead: the gain is already reduced when the peak starts. */
export function limitPeaks(sound: Float32Array, loop: boolean): Float32Array {
  const { length } = sound;
  const reach = Math.min(LOOK_AHEAD, Math.floor(length / 2));
  // Pads 2 * `reach` on each side, because the minimum and the average each use up `reach` there.
  const needed = Float32Array.from({ length: length + 4 * reach }, (_, i) => {
    const place = i - 2 * reach;
    const level = Math.abs(loop ? sound[wrap(place, length)]! : (sound[place] ?? 0));
    return level > CEILING ? CEILING / level : 1;
  });
  const lowest = lowestAround(needed, reach);
  const width = 2 * reach + 1;
  const out = new Float32Array(length);
  let sum = 0;
  for (let i = 0; i < lowest.length; i++) {
    sum += lowest[i]!;
    if (i < 2 * reach) continue;
    const place = i - 2 * reach;
    // Every minimum in this average covers the sample itself, so the average never exceeds the
    // gain it needs.
    out[place] = sound[place]! * Math.min(1, sum / width);
    sum -= lowest[place]!;
  }
  return out;
}
