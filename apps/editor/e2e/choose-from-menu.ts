import type { Page } from "playwright-core";

/** Opens a menu of the menu bar and clicks one of its items. */
export async function chooseFromMenu(page: Page, menu: string, item: string): Promise<void> {
  await page.getByRole("button", { name: menu, exact: true }).click();
  await page.getByRole("menuitem", { name: item }).click();
}
