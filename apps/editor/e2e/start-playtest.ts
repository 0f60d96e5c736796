import type { Locator, Page } from "playwright-core";

/** Starts the game from its beginning, with its debug interface enabled as `window.halvaneGame.debug`. */
export async function startPlaytest(page: Page): Promise<Locator> {
  await page.keyboard.press("F6");
  const dialog = page.getByRole("dialog", { name: "Playtest · Entire Game" });
  await dialog.locator("[data-runtime-status=running]").waitFor();
  await dialog.getByLabel("Debug overlays").check();
  // Enabling the debug interface restarts the game, which gets no keys until it runs.
  await page.waitForFunction(() => window.halvaneGame);
  await dialog.locator("[data-runtime-status=running]").waitFor();
  return dialog;
}
