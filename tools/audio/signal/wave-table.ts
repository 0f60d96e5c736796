import { FULL_TURN } from "./units";

const SIZE = 2048;

/** One period of a wave with the given strength for each harmonic. */
export function createWaveTable(harmonics: readonly number[]): Float32Array {
  const table = new Float32Array(SIZE + 1);
  harmonics.forEach((strength, index) => {
    if (strength === 0) return;
    for (let i = 0; i <= SIZE; i++) {
      table[i]! += strength * Math.sin((FULL_TURN * (index + 1) * i) / SIZE + index * index * 0.7);
    }
  });
  return table;
}

/** Reads the table at a phase from 0 to 1. */
export function readWaveTable(table: Float32Array, phase: number): number {
  const place = phase * SIZE;
  const index = Math.trunc(place);
  const here = table[index]!;
  return here + (table[index + 1]! - here) * (place - index);
}
