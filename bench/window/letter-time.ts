import type { Page } from "playwright-core";

export const FRAME_MS = 1000 / 60;

type BenchWindow = Window & { letterTimes: number[] };

/**
 * Types several letters into the focused field and returns the median time that the page needs to process one and draw
 * the result.
 */
export async function letterTime(page: Page): Promise<number> {
  await page.evaluate(() => {
    const times: number[] = [];
    (window as unknown as BenchWindow).letterTimes = times;
    window.onkeydown = () => {
      const pressedAt = performance.now();
      setTimeout(() => {
        const editMs = performance.now() - pressedAt;
        requestAnimationFrame(() => {
          const frameAt = performance.now();
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => times.push(editMs + performance.now() - frameAt);
          port2.postMessage(0);
        });
      });
    };
  });
  await page.keyboard.type(" and on", { delay: 100 });
  const times = await page.evaluate(() => (window as unknown as BenchWindow).letterTimes);
  return times.sort((one, other) => one - other)[Math.floor(times.length / 2)]!;
}
