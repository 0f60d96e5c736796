/** Returns whether work succeeds, for steps that may fail without harm. */
export const succeeds = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );
