import type { Page } from "playwright-core";

/** Lets the running game go on by so many frames, however long they take here. Sixty are a second or more of play. */
export async function playOn(page: Page, frames: number): Promise<void> {
  await page.evaluate(async (count) => {
    const { loop } = window.halvaneGame!.game;
    const last = loop.frame + count;
    while (loop.frame < last) await new Promise(requestAnimationFrame);
  }, frames);
}
