import { mkdtemp, readdir, readFile, rm, truncate, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, expect, it } from "vitest";
import { listRelativeFiles } from "../src/host/files/relative-files";
import { recoveryCopyFiles } from "../src/host/fixtures/recovery-copy-files";
import { saveProject } from "../src/host/project/save-project";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { stroke } from "./paint-stroke";

let editor: Editor | undefined;
let secondEditor: Editor | undefined;

afterAll(() => Promise.all([editor?.kill(), secondEditor?.kill()]));

const mapName = (page: Page) => page.getByLabel("Map name", { exact: true });
const recoveryQuestion = (page: Page) => page.getByRole("dialog", { name: "Recovery Data Found" });
const recentProject = (page: Page) => page.getByRole("button", { name: /^Willow/ });

/** Stays in the window, and answers what kind of question came. */
async function questionOnClosing(page: Page): Promise<string> {
  const asked = page.waitForEvent("dialog");
  await page.close({ runBeforeUnload: true });
  const question = await asked;
  await question.dismiss();
  return question.type();
}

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
  expect(await questionOnClosing(page)).toBe("beforeunload");
  await rm(join(root, ".halvane"));
  await page.keyboard.press("Control+s");
  await page.getByText("Keep the editor open until it is saved").waitFor({ state: "detached" });
});

it("survives another editor's save, and the end of both", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-two-editors-"));
  await saveProject(root, createSmallProject(), { backup: false });
  const open = async () => {
    const opened = await launchEditor();
    await openProjectFolder(opened, root);
    return opened;
  };
  const renameMap = async ({ page }: Editor, name: string) => {
    const copies = (await recoveryCopyFiles(root)).length;
    if (!(await mapName(page).isVisible()))
      await page.getByRole("button", { name: "Toggle inspector" }).click();
    await mapName(page).fill(name);
    await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(copies + 1);
  };
  await editor?.kill();
  editor = await open();
  secondEditor = await open();
  await renameMap(editor, "Older work");
  await renameMap(secondEditor, "Saved work");
  await secondEditor.page.keyboard.press("Control+s");
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  await renameMap(secondEditor, "Newest work");
  await Promise.all([editor.kill(), secondEditor.kill()]);

  editor = await open();
  const { page } = editor;
  await recoveryQuestion(page).getByText("More sessions left changes.").waitFor();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await mapName(page).inputValue()).toBe("Newest work");
  await page.keyboard.press("Control+s");
  // The older work waits for the next opening.
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
});

it("holds painted pixels when the editor is killed, until their sheet is saved", async () => {
  const root = await writeMapProject();
  const recovery = join(root, ".halvane/recovery");
  const sheetFile = join(root, "assets/sprites/hero.png");
  const openStudio = async ({ page }: Editor) => {
    await page.getByRole("button", { name: "Tools", exact: true }).click();
    await page.getByRole("menuitem", { name: "Sprite & Animation Studio" }).click();
  };
  const before = PNG.sync.read(await readFile(sheetFile));
  const copies = async () => (await listRelativeFiles(recovery)).filter((file) => file.endsWith(".gz"));

  await Promise.all([editor?.kill(), secondEditor?.kill()]);
  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await openStudio(editor);
  await editor.page.getByRole("button", { name: "Paint pixels" }).click();
  await stroke(editor.page, [2, 1], [13, 1]);
  await expect.poll(copies).toHaveLength(1);
  // A save of the project is none of the sheet.
  await editor.page.keyboard.press("Control+s");
  await expect.poll(() => readdir(join(root, ".halvane/backups")).catch(() => [])).toHaveLength(1);
  await editor.page.getByRole("button", { name: "Save", exact: true }).waitFor();
  await editor.kill();
  expect(PNG.sync.read(await readFile(sheetFile)).data).toEqual(before.data);

  editor = await launchEditor();
  await openProjectFolder(editor, root);
  const { page } = editor;
  await recoveryQuestion(page).getByText("painted pixels").waitFor();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).waitFor({ state: "detached" });
  await openStudio(editor);
  await page.getByText("Unsaved pixel changes").waitFor();
  await stroke(page, [13, 2], [13, 6]);
  await page.getByRole("button", { name: "Save sheet" }).click();
  await page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });
  const saved = PNG.sync.read(await readFile(sheetFile));
  const changed = Array.from({ length: saved.width * saved.height }, (_, pixel) => pixel).filter(
    (pixel) => saved.data.readUInt32BE(pixel * 4) !== before.data.readUInt32BE(pixel * 4),
  );
  expect(changed).toHaveLength(12 + 5);
  await expect.poll(copies).toEqual([]);

  // Now nothing can hold what is painted.
  await rm(join(root, ".halvane"), { recursive: true });
  await writeFile(join(root, ".halvane"), "");
  await stroke(page, [2, 8], [13, 8]);
  await page.getByText("Your latest changes are not on the disk.").waitFor();
  expect(await questionOnClosing(page)).toBe("beforeunload");
});

it("comes back from a damaged copy as far as it is whole, and a copy that can't be restored stays", async () => {
  const root = await writeMapProject(createMapProject(110, 110));
  const open = async () => {
    await editor?.kill();
    editor = await launchEditor();
    await openProjectFolder(editor, root);
    return editor.page;
  };
  const texts = async () => {
    const folder = dirname((await recoveryCopyFiles(root))[0]!);
    const names = (await readdir(folder)).filter((name) => name.startsWith("project-bundle."));
    return names.map((name) => join(folder, name));
  };
  let page = await open();
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill("Half there");
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  await editor!.kill();
  const [text] = await texts();
  const { maps } = JSON.parse(await readFile(text!, "utf8"));
  await truncate(join(dirname(text!), maps[0].layers[0].data[0]), 100);

  page = await open();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).getByText('"Half there" / layers / "Ground": as it was last saved').waitFor();
  await recoveryQuestion(page).getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await mapName(page).inputValue()).toBe("Half there");
  await editor!.kill();
  for (const file of await texts()) await truncate(file, 100);

  page = await open();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).getByRole("alert").getByText("What the file holds is damaged").waitFor();
  await page.keyboard.press("Control+s");
  expect(await editor!.close()).toBe(0);
  expect(await texts()).toHaveLength(2);
});
