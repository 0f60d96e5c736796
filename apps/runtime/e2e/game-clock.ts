import type { Page } from "playwright-core";

declare global {
  interface Window {
    playFrames(count: number, frameMs?: number): Promise<void>;
  }
}

/** Replaces the running game's clock: the game advances only through `playFrames`, identically on every machine. */
export async function stopClock(page: Page): Promise<void> {
  await page.evaluate(async () => {
    // The number of frames until a file has loaded isn't predictable.
    await window.halvaneGame!.debug!.loadAllFiles();
    // A whole number, because sums of fractions have rounding errors that could cross a limit.
    const usualFrameMs = 16;
    const { game } = window.halvaneGame!;
    game.loop.sleep();
    // Drawing is off, because it takes most of the time and isn't checked.
    for (const drawing of ["drawElements", "drawArrays", "clear"] as const) {
      WebGLRenderingContext.prototype[drawing] = () => {};
    }
    // Later than the engine's clock, and the same in every test.
    let now = 1_000_000;
    // Tweens use `Date.now`, which must never go back.
    const calendar = Date.parse("2100-01-01");
    Date.now = () => calendar + now;
    // Buffered presses expire by this clock, however long the machine takes for a frame.
    performance.now = () => now;
    const { port1, port2 } = new MessageChannel();
    const everythingSettles = () =>
      new Promise<void>((resolve) => {
        port1.onmessage = () => resolve();
        port2.postMessage(undefined);
      });
    window.playFrames = async (count, frameMs = usualFrameMs) => {
      for (let frame = 0; frame < count; frame += 1) {
        now += frameMs;
        game.step(now, frameMs);
        await everythingSettles();
      }
    };
  });
}
