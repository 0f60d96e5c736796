/**
 * Long work that yields between its steps, so that the page stays responsive. To do it all at once, call `runSync`.
 */
export type SlicedWork<Result> = Generator<void, Result, void>;

export function runSync<Result>(work: SlicedWork<Result>): Result {
  let step = work.next();
  while (!step.done) step = work.next();
  return step.value;
}

/**
 * Runs the work in slices of about `longestTurnMs`, and calls `nextTurn` between them so that other code can run.
 * Short work ends without a pause.
 */
export async function runSliced<Result>(
  work: Iterator<void, Result>,
  longestTurnMs: number,
  nextTurn: () => Promise<void>,
): Promise<Result> {
  let turnStart = performance.now();
  let step = work.next();
  while (!step.done) {
    if (performance.now() - turnStart >= longestTurnMs) {
      await nextTurn();
      turnStart = performance.now();
    }
    step = work.next();
  }
  return step.value;
}
