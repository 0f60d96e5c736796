import type { Page } from "playwright-core";

declare global {
  interface Window {
    playFrames(count: number, frameMs?: number): Promise<void>;
  }
}

/** Takes the running game off the machine's clock: it goes on by `playFrames` alone, the same way on every machine. */
export async function stopClock(page: Page): Promise<void> {
  await page.evaluate(async () => {
    // Nobody knows how many frames pass before a file comes.
    await window.halvaneGame!.debug!.allFilesAreThere();
    // A whole number: sums of it never fall on the other side of a limit.
    const usualFrameMs = 16;
    const { game } = window.halvaneGame!;
    game.loop.sleep();
    // Nobody looks, and drawing takes most of the time.
    for (const drawing of ["drawElements", "drawArrays", "clear"] as const) {
      WebGLRenderingContext.prototype[drawing] = () => {};
    }
    // Later than the engine's clock, and the same in every test.
    let now = 1_000_000;
    // Movements on screen go by the calendar, and never backwards.
    const calendar = Date.parse("2100-01-01");
    Date.now = () => calendar + now;
    // Presses grow stale by this one, however long the machine takes for a frame.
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
