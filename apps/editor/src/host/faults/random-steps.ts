import { randomInt } from "node:crypto";

/**
 * By default, each run takes the same steps, so that a new failure comes from a change in the code. To search for rare
 * faults:
 *
 *   HALVANE_RANDOM_ROUNDS=200 npx vitest run random-work     # new steps in each round
 *   HALVANE_RANDOM_STEPS=5000 npx vitest run random-work     # 150 otherwise
 *   HALVANE_RANDOM_SEED=4711 npx vitest run random-work      # repeats a failed round
 */
const ROUNDS = Number(process.env.HALVANE_RANDOM_ROUNDS ?? 0);
export const STEPS = Number(process.env.HALVANE_RANDOM_STEPS ?? 150);

export const seedsOr = (usual: readonly number[]): readonly number[] => {
  if (ROUNDS > 0) return Array.from({ length: ROUNDS }, () => randomInt(1, 2_147_483_647));
  const { HALVANE_RANDOM_SEED } = process.env;
  return HALVANE_RANDOM_SEED === undefined ? usual : [Number(HALVANE_RANDOM_SEED)];
};

let seed: number;

export function random(below: number): number {
  seed = (seed * 48_271) % 2_147_483_647;
  return seed % below;
}

export const oneOf = <Entry>(list: readonly Entry[]): Entry => list[random(list.length)]!;

/** Runs random steps. A step with a higher `times` is chosen more often. If a step fails, prints the latest steps. */
export async function takeRandomSteps(
  first: number,
  kinds: readonly [times: number, step: () => Promise<unknown>][],
): Promise<void> {
  seed = first;
  const steps: unknown[] = [];
  const stepsToDraw = kinds.flatMap(([times, step]) => Array.from({ length: times }, () => step));
  try {
    for (let step = 0; step < STEPS; step += 1) {
      const take = oneOf(stepsToDraw);
      steps.push((await take()) ?? take.name);
    }
  } catch (failure) {
    console.error(`HALVANE_RANDOM_SEED=${first}, after: ${steps.slice(-15).join(", ")}`);
    throw failure;
  }
}
