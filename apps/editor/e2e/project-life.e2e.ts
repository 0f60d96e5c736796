/*
 * Follows a project from the creation wizard through editing and saving to a crash and the
 * recovery of unsaved work. The editor is killed halfway and launched again with the same user
 * data, so the second half depends on the files and the list of projects that the first half left
 * behind. Saved results are checked in the map's file on disk, recovered ones in the inspector.
 * Page errors of both runs end up in one list, which must be empty at the end.
 */
import { mkdtemp, readFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { recoveryCopyFiles } from "../src/host/fixtures/recovery-copy-files";
import { type Editor, launchEditor } from "./driver";
import { openTool } from "./open-tool";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

const mapName = (page: Page) => page.getByLabel("Map name", { exact: true });
const inspectorTitle = (page: Page) => page.locator(".inspector-heading strong");

it("creates a project, edits and saves it, and restores unsaved changes after a crash", async () => {
  const parent = await mkdtemp(join(tmpdir(), "halvane-life-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  // Reassigned after the crash, because the relaunched editor has a new page.
  let { page } = editor;
  const failures: string[] = [];
  page.on("pageerror", (error) => failures.push(error.message));

  await page.getByText("Create New Project").click();
  await page.getByLabel("Project name").fill("Long Road");
  // Continuing without a folder must show the message and stay on this step. Browse then fills in
  // the folder.
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByText("Choose a project folder before continuing.").waitFor();
  await page.getByRole("button", { name: "Browse" }).click();
  await page.getByLabel("Project template").selectOption("blank");
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByLabel("Resolution preset").selectOption({ label: "960 × 540" });
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Create Project" }).click();

  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill("Harbour");
  await page.getByLabel("Combat mode").selectOption("separate-arena");
  // Typing 50 over 30 passes through 5. Everything beyond column 5 must still exist afterwards.
  await page.getByLabel("Width", { exact: true }).click();
  await page.keyboard.press("Control+a");
  await page.keyboard.type("50");
  await page.getByLabel("Width", { exact: true }).blur();
  await page.keyboard.press("Control+z");
  await page.keyboard.press("Control+z");
  expect(await page.getByLabel("Width", { exact: true }).inputValue()).toBe("30");
  // There are as many redos as undos, because the saved file must contain both the new width and
  // the combat mode.
  await page.keyboard.press("Control+y");
  await page.keyboard.press("Control+y");
  expect(await page.getByLabel("Width", { exact: true }).inputValue()).toBe("50");

  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  const root = join(parent, "Long-Road");
  const saved = JSON.parse(await readFile(join(root, "maps/map-start.json"), "utf8"));
  expect(saved).toMatchObject({ name: "Harbour", width: 50, combatMode: "separate-arena" });
  // With a width of 50, the first 50 entries are the top row. The original 30 cells keep their
  // tile and the 20 new ones are -1. Had the map really been cut to 5 columns on the way, cells 5
  // to 29 would be -1 too.
  const firstRow = saved.layers[0].data.slice(0, 50);
  expect(firstRow).toEqual([...Array(30).fill(firstRow[0]), ...Array(20).fill(-1)]);

  // Sets the longest autosave interval, so that no autosave interferes on a slow machine.
  await openTool(page, "Project Settings");
  await page.getByRole("button", { name: "Saving" }).click();
  await page.getByLabel("Project autosave interval").fill("3600");
  await page.getByRole("tab", { name: "Harbour" }).click();
  await mapName(page).fill("Harbour at night");
  // Killing the editor before the copy contains the new name would leave nothing to restore.
  await waitForRecoveryCopy(root, "Harbour at night");
  await editor.kill();

  editor = await launchEditor({ userData: editor.userData });
  ({ page } = editor);
  page.on("pageerror", (error) => failures.push(error.message));
  await page.getByRole("button", { name: /^Long Road/ }).click();
  const question = page.getByRole("dialog", { name: "Recovery Data Found" });
  await question.waitFor();
  // Neither Escape nor the save shortcut may dismiss the question, since its button is pressed
  // right afterwards.
  await page.keyboard.press("Escape");
  await page.keyboard.press("Control+s");
  await question.getByRole("button", { name: "Restore Changes" }).click();
  await question.waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await inspectorTitle(page).textContent()).toBe("Harbour at night");
  // The restored changes can be undone, which leads back to the name that was saved before the
  // crash.
  await page.keyboard.press("Control+z");
  expect(await inspectorTitle(page).textContent()).toBe("Harbour");
  expect(failures).toEqual([]);
});

async function waitForRecoveryCopy(root: string, text: string) {
  // Returns an empty text while there is no copy yet, so that the poll goes on instead of failing.
  const copiedText = async () => {
    const [copy] = await recoveryCopyFiles(root);
    return copy ? readFile(copy, "utf8") : "";
  };
  await expect.poll(copiedText).toContain(text);
}
