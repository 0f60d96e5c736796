/** Long work with pauses, in which the page can answer. Who has nothing else to do calls `finish`. */
export type Steps<Result> = Generator<void, Result, void>;

export function finish<Result>(work: Steps<Result>): Result {
  let step = work.next();
  while (!step.done) step = work.next();
  return step.value;
}

/** Lets others have their turn whenever a step ends later than `longestTurnMs` after the last one. Short work is done at once. */
export async function finishInTurns<Result>(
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
