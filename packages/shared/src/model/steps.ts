/** Long work with pauses, in which the page can answer. Who has nothing else to do calls `finish`. */
export type Steps<Result> = Generator<void, Result, void>;

export function finish<Result>(work: Steps<Result>): Result {
  let step = work.next();
  while (!step.done) step = work.next();
  return step.value;
}
