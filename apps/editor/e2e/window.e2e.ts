/*
 * Starts the editor, asks for its details through the page's `window.halvane`, and expects the
 * test's own platform back and 0 from closing.
 */
import { expect, test } from "vitest";
import { launchEditor } from "./driver";

test("the editor opens with its welcome screen and the bridge, and ends when its window closes", async () => {
  const editor = await launchEditor();
  await editor.page.getByRole("heading", { name: "Halvane" }).waitFor();
  const info = await editor.page.evaluate(() => window.halvane.getAppInfo());
  expect(info).toMatchObject({ name: "Halvane", platform: process.platform });
  expect(await editor.close()).toBe(0);
});
