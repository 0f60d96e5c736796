const AT_ONCE = 16;

/**
 * Many requests to a disk together take little longer than one, but a program may have only so many files open. Waits for
 * all that has begun, also when something fails, so that nothing is still moving when the caller reacts.
 */
export async function fewAtATime(works: readonly (() => Promise<unknown>)[]): Promise<void> {
  const waiting = works.values();
  const workInTurn = async () => {
    for (const work of waiting) await work();
  };
  await settleAll(Array.from({ length: AT_ONCE }, workInTurn));
}

/** Waits for every step, also when one fails. */
export async function settleAll(steps: readonly Promise<unknown>[]): Promise<void> {
  const results = await Promise.allSettled(steps);
  const failed = results.find((result) => result.status === "rejected");
  if (failed) throw failed.reason;
}
