import type { Locator } from "playwright-core";

/** Whether an entry is completely visible in the list around it. */
export const isInSight = (entry: Locator): Promise<boolean> =>
  entry.evaluate(async (element) => {
    const ratio = await new Promise<number>((resolve) => {
      new IntersectionObserver(([seen]) => resolve(seen!.intersectionRatio)).observe(element);
    });
    return ratio > 0.99;
  });
