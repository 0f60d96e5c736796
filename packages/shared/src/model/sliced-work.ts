/** Long work with pauses, in which the page can answer. Who has nothing else to do calls `runSync`. */
export type SlicedWork<Result> = Generator<void, Result, void>;

export function runSync<Result>(work: SlicedWork<Result>): Result {
  let step = work.next();
  while (!step.done) step = work.next();
  return step.value;
}

/** Lets others have their turn whenever a step ends later than `longestTurnMs` after the last one. Short work is done at once. */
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
