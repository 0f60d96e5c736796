import type { Locator, Page } from "playwright-core";

/** Plays the game from its beginning, and opens it to questions: `window.halvaneGame.debug`. */
export async function startPlaytest(page: Page): Promise<Locator> {
  await page.keyboard.press("F6");
  const dialog = page.getByRole("dialog", { name: "Playtest · Entire Game" });
  await dialog.locator("[data-runtime-status=running]").waitFor();
  await dialog.getByLabel("Debug overlays").check();
  // It starts anew for them, and hears no keys until it runs.
  await page.waitForFunction(() => window.halvaneGame);
  await dialog.locator("[data-runtime-status=running]").waitFor();
  return dialog;
}
