const AT_ONCE = 16;

/**
 * Runs tasks in parallel, with a concurrency limit: many disk requests at once take little longer than one, but a
 * program can only have so many files open. If a task fails, the others still run to the end before the error is
 * thrown, so that nothing changes while the caller handles it. Returns the results in the order of the tasks.
 */
export async function fewAtATime<Result>(works: readonly (() => Promise<Result>)[]): Promise<Result[]> {
  const results: Result[] = [];
  const waiting = works.entries();
  const workInTurn = async () => {
    for (const [position, work] of waiting) results[position] = await work();
  };
  await settleAll(Array.from({ length: AT_ONCE }, workInTurn));
  return results;
}

/** Waits for every step, even if one fails, and then throws the first error. */
export async function settleAll(steps: readonly Promise<unknown>[]): Promise<void> {
  const results = await Promise.allSettled(steps);
  const failed = results.find((result) => result.status === "rejected");
  if (failed) throw failed.reason;
}
