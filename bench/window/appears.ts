import type { Page } from "playwright-core";

/**
 * Waits until an element exists. Checks in every frame, because Playwright's locators check too rarely to measure such
 * short times.
 */
export async function appears(page: Page, selector: string): Promise<void> {
  await page.waitForFunction((wanted) => document.querySelector(wanted), selector, {
    polling: "raf",
    timeout: 300_000,
  });
}
