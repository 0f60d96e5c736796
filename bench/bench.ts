import { readdir } from "node:fs/promises";
import { join } from "node:path";

/** A benchmark. Every other file directly in this folder exports a list of them: `export const benches: Bench[]`. */
export interface Bench {
  name: string;
  /** Prepares the data and returns the function to measure. `close` runs after the last round. */
  prepare(): Promise<Measured> | Measured;
  /** The longest acceptable median time. The output marks slower benchmarks. */
  limitMs?: number;
  rounds?: number;
}

export interface Measured {
  run(): Promise<unknown> | unknown;
  /** The time of the last round, if only a part of the function is measured. */
  lastMs?(): number;
  close?(): Promise<unknown> | unknown;
}

const DEFAULT_ROUNDS = 9;

async function medianMs({ run, lastMs }: Measured, rounds: number): Promise<number> {
  await run();
  const times: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const start = performance.now();
    await run();
    times.push(lastMs?.() ?? performance.now() - start);
  }
  return times.sort((a, b) => a - b)[Math.floor(rounds / 2)] ?? 0;
}

/**
 * A fixed task that shows how fast this computer is right now: half a million numbers are converted to JSON and back.
 */
function baseline(): unknown {
  const numbers = Array.from({ length: 500_000 }, (_, index) => index % 3000);
  return JSON.parse(JSON.stringify(numbers));
}

async function loadBenches(only: string | undefined): Promise<Bench[]> {
  const files = (await readdir(import.meta.dirname)).filter(
    (file) => /\.ts$/.test(file) && file !== "bench.ts",
  );
  const areas = await Promise.all(
    files.sort().map(async (file) => (await import(join(import.meta.dirname, file))).benches as Bench[]),
  );
  return areas.flat().filter((bench) => !only || bench.name.includes(only));
}

/** Runs all benchmarks, or those whose name contains the given text, one after another. */
export async function runBenches(only?: string): Promise<void> {
  const benches = await loadBenches(only);
  const baselineMs = await medianMs({ run: baseline }, DEFAULT_ROUNDS);
  console.log(`${"baseline (JSON of 500,000 numbers)".padEnd(60)}${baselineMs.toFixed(2).padStart(10)} ms`);
  for (const { name, prepare, limitMs, rounds = DEFAULT_ROUNDS } of benches) {
    const measured = await prepare();
    const ms = await medianMs(measured, rounds);
    await measured.close?.();
    const ratio = `${(ms / baselineMs).toFixed(2)} × baseline`;
    const slow = limitMs !== undefined && ms > limitMs ? `  over its limit of ${limitMs} ms` : "";
    console.log(`${name.padEnd(60)}${ms.toFixed(2).padStart(10)} ms ${ratio.padStart(20)}${slow}`);
  }
}
