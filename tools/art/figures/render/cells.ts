import type { Part } from "./part";
import { NO_DEPTH, SAMPLES, type Samples } from "./samples";

/** The part, ramp and tone of every pixel. Colors are never averaged, so that edges stay sharp. */
export interface Cells {
  readonly width: number;
  readonly height: number;
  readonly part: Int16Array;
  readonly ramp: Uint8Array;
  readonly tone: Int8Array;
  readonly depth: Float32Array;
}

const DEFAULT_STEPS = [-0.45, 0.12, 0.8, 0.965] as const;

function toneOf(light: number, { flatTone, steps = DEFAULT_STEPS }: Part): number {
  if (flatTone !== undefined) return flatTone;
  const passed = steps.findIndex((limit) => light < limit);
  return passed < 0 ? 5 : passed + 1;
}

interface Candidate {
  votes: number;
  count: number;
  light: number;
  depth: number;
}

/** Most pixels of a frame are empty and can be skipped. */
function isEmpty({ part, width }: Samples, left: number, top: number): boolean {
  for (let row = 0; row < SAMPLES; row++) {
    for (let column = 0; column < SAMPLES; column++) {
      if (part[(top + row) * width + left + column]! >= 0) return false;
    }
  }
  return true;
}

/** Chooses the part and ramp of each pixel by the majority of its samples. */
export function resolveSamples(samples: Samples, parts: readonly Part[]): Cells {
  const width = samples.width / SAMPLES;
  const height = samples.height / SAMPLES;
  const cells: Cells = {
    width,
    height,
    part: new Int16Array(width * height).fill(-1),
    ramp: new Uint8Array(width * height),
    tone: new Int8Array(width * height),
    depth: new Float32Array(width * height).fill(NO_DEPTH),
  };
  const candidates = new Map<number, Candidate>();
  for (let cell = 0; cell < width * height; cell++) {
    const left = (cell % width) * SAMPLES;
    const top = Math.floor(cell / width) * SAMPLES;
    if (isEmpty(samples, left, top)) continue;
    let votes = 0;
    candidates.clear();
    for (let index = 0; index < SAMPLES * SAMPLES; index++) {
      const sample = (top + Math.floor(index / SAMPLES)) * samples.width + left + (index % SAMPLES);
      const part = samples.part[sample]!;
      if (part < 0) continue;
      const weight = parts[part]!.weight ?? 1;
      votes += weight;
      const key = part * 256 + samples.ramp[sample]!;
      const candidate = candidates.get(key) ?? { votes: 0, count: 0, light: 0, depth: 0 };
      candidates.set(key, candidate);
      candidate.votes += weight;
      candidate.count++;
      candidate.light += samples.light[sample]!;
      candidate.depth += samples.depth[sample]!;
    }
    if (votes < (SAMPLES * SAMPLES) / 2) continue;
    const [key, winner] = [...candidates].reduce((best, next) =>
      next[1].votes > best[1].votes ? next : best,
    );
    cells.part[cell] = key >> 8;
    cells.ramp[cell] = key & 255;
    cells.depth[cell] = winner.depth / winner.count;
    cells.tone[cell] = toneOf(winner.light / winner.count, parts[key >> 8]!);
  }
  return cells;
}

/** Index offsets of the four direct neighbors. */
export const neighborOffsets = ({ width }: Cells): readonly number[] => [1, -1, width, -width];

/** All cells that aren't on the picture's edge, so that all their neighbors exist. */
export function* innerCells({ width, height }: Cells): Generator<number> {
  for (let y = 1; y < height - 1; y++) for (let x = 1; x < width - 1; x++) yield y * width + x;
}
