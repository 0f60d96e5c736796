/*
 * Reduces a drawing block by block: visible pixels vote by colour, and one pixel of the winning
 * colour is copied.
 */
import { Surface } from "./surface";

/**
 * Scales a drawing down by a whole factor. Uses the most common pixel of each block, so that the drawing stays sharp.
 */
export function shrink(source: Surface, factor: number): Surface {
  const result = new Surface(Math.ceil(source.w / factor), Math.ceil(source.h / factor));
  for (let y = 0; y < result.h; y++) {
    for (let x = 0; x < result.w; x++) {
      const votes = new Map<number, { count: number; x: number; y: number }>();
      for (let j = 0; j < factor; j++) {
        for (let i = 0; i < factor; i++) {
          const fromX = x * factor + i;
          const fromY = y * factor + j;
          if (!source.solid(fromX, fromY)) continue;
          // Ramp and level share one number, so levels must stay below 8.
          const key = source.ramps[fromY * source.w + fromX]! * 8 + source.level(fromX, fromY);
          const vote = votes.get(key) ?? { count: 0, x: fromX, y: fromY };
          vote.count++;
          votes.set(key, vote);
        }
      }
      const drawn = [...votes.values()].reduce((sum, vote) => sum + vote.count, 0);
      // Blocks less than half filled stay empty: at factor 3, four pixels are dropped and five are
      // kept.
      if (drawn * 2 < factor * factor) continue;
      // The sort is stable, so on a tie the colour met first wins.
      const winner = [...votes.values()].sort((a, b) => b.count - a.count)[0]!;
      result.putFrom(x, y, source, winner.x, winner.y);
    }
  }
  return result.outline();
}
