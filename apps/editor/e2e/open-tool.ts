import type { Page } from "playwright-core";

/** By the search, as the tool is called there. */
export async function openTool(page: Page, name: string, commandKey = "Control") {
  await page.keyboard.press(`${commandKey}+k`);
  await page.keyboard.type(name);
  await page.keyboard.press("Enter");
  await page.getByRole("tab", { name, selected: true }).waitFor();
  // Its code is read when it is opened for the first time.
  await page.getByText("Loading…", { exact: true }).waitFor({ state: "detached" });
}
