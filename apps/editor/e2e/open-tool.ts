import type { Page } from "playwright-core";

/** Opens a tool from the search, by its name there. */
export async function openTool(page: Page, name: string, commandKey = "Control") {
  await page.keyboard.press(`${commandKey}+k`);
  await page.keyboard.type(name);
  await page.keyboard.press("Enter");
  await page.getByRole("tab", { name, selected: true }).waitFor();
  // The tool's code is loaded when it is opened for the first time.
  await page.getByText("Loading…", { exact: true }).waitFor({ state: "detached" });
}
