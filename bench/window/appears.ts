import type { Page } from "playwright-core";

/** Looks in every frame: a locator's own looks grow too rare for times this short. */
export async function appears(page: Page, selector: string): Promise<void> {
  await page.waitForFunction((wanted) => document.querySelector(wanted), selector, {
    polling: "raf",
    timeout: 300_000,
  });
}
