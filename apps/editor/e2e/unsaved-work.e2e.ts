import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { saveProject } from "../src/host/project/save-project";
import { type Editor, launchEditor } from "./driver";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

const mapName = (page: Page) => page.getByLabel("Map name", { exact: true });
const recoveryQuestion = (page: Page) => page.getByRole("dialog", { name: "Recovery Data Found" });
const recentProject = (page: Page) => page.getByRole("button", { name: /^Willow/ });

it("is there again after the window closed, unless the author discarded it or was warned", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-unsaved-"));
  await saveProject(root, createSmallProject(), { backup: false });
  editor = await launchEditor();
  await editor.answerDialog([join(root, "project.halv")]);
  await editor.page.getByRole("button", { name: /Open Existing Project/ }).click();
  await editor.page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(editor.page).fill("Last words");
  expect(await editor.close()).toBe(0);

  editor = await launchEditor({ userData: editor.userData });
  const { page } = editor;
  await recentProject(page).click();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await mapName(page).inputValue()).toBe("Last words");

  page.once("dialog", (dialog) => dialog.accept());
  await page.getByRole("button", { name: "File", exact: true }).click();
  await page.getByRole("menuitem", { name: "Close Project" }).click();
  await recentProject(page).click();
  await mapName(page)
    .or(recoveryQuestion(page))
    .or(page.getByRole("toolbar", { name: "Map tools" }))
    .waitFor();
  expect(await recoveryQuestion(page).count()).toBe(0);

  // Neither a save nor a recovery copy can be written now.
  await rm(join(root, ".halvane"), { recursive: true });
  await writeFile(join(root, ".halvane"), "");
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill("Only here");
  await page.getByText("Keep the editor open until it is saved").waitFor();
  const asked = new Promise<string>((resolve) => {
    page.once("dialog", async (dialog) => {
      await dialog.dismiss();
      resolve(dialog.type());
    });
  });
  await page.close({ runBeforeUnload: true });
  expect(await asked).toBe("beforeunload");
  await rm(join(root, ".halvane"));
  await page.keyboard.press("Control+s");
  await page.getByText("Keep the editor open until it is saved").waitFor({ state: "detached" });
});
