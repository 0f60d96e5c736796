import { execFileSync } from "node:child_process";
import { cp, mkdtemp, readFile, rename, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterEach, expect, it } from "vitest";
import { recoveryCopyFiles } from "../src/host/fixtures/recovery-copy-files";
import { acceptDialogs } from "./accept-dialogs";
import { chooseFromMenu } from "./choose-from-menu";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";

const editors: Editor[] = [];

afterEach(() => Promise.all(editors.splice(0).map((editor) => editor.kill())));

async function openEditor(root: string): Promise<Editor> {
  const editor = await launchEditor();
  editors.push(editor);
  await openProjectFolder(editor, root);
  return editor;
}

const mapName = (page: Page) => page.getByLabel("Map name", { exact: true });
const savedMap = async (root: string, id: string) =>
  JSON.parse(await readFile(join(root, `maps/${id}.json`), "utf8"));

async function renameMap(page: Page, name: string): Promise<void> {
  if (!(await mapName(page).isVisible()))
    await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill(name);
}

/** Saves repeatedly, like a careful author. */
async function saveOften(page: Page): Promise<void> {
  for (let count = 0; count < 3; count += 1) await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
}

const git = (folder: string, ...args: string[]) =>
  execFileSync("git", ["-c", "user.name=Author", "-c", "user.email=author@example.org", ...args], {
    cwd: folder,
    encoding: "utf8",
  });

/** Builds a web game. Returns what the editor says about it. */
async function build({ page, answerDialog }: Editor): Promise<string> {
  await page.getByRole("button", { name: "Build Game" }).click();
  const dialog = page.getByRole("dialog", { name: "Build Game" });
  const output = await mkdtemp(join(tmpdir(), "halvane-build-"));
  await answerDialog([output]);
  await dialog.getByRole("button", { name: "Browse", exact: true }).click();
  await expect.poll(() => dialog.getByLabel("Output directory").inputValue()).toBe(output);
  await dialog.getByRole("button", { name: "Build Web Game" }).click();
  const result = await dialog.getByRole("status").filter({ hasText: "Build completed" }).innerText();
  await dialog.getByRole("button", { name: "Close", exact: true }).last().click();
  return result;
}

/** Opens two clones of one project, each in its own editor. */
async function openClones() {
  const server = await mkdtemp(join(tmpdir(), "halvane-server-"));
  const adas = await writeMapProject();
  const bens = join(await mkdtemp(join(tmpdir(), "halvane-clone-")), "game");
  git(server, "init", "-q", "--bare", "-b", "main");
  git(adas, "init", "-q", "-b", "main");
  const share = (folder: string) => {
    git(folder, "add", "-A");
    git(folder, "commit", "-qm", "Work");
    git(folder, "pull", "-q", "--no-rebase", "--no-edit", server, "main");
    git(folder, "push", "-q", server, "HEAD:main");
  };
  const ada = await openEditor(adas);
  git(adas, "add", "-A");
  git(adas, "commit", "-qm", "Start");
  git(adas, "push", "-q", server, "main");
  git(server, "clone", "-q", server, bens);
  const ben = await openEditor(bens);
  return { server, share, adas, ada, bens, ben };
}

it("merges the changes of two authors, each in a clone that stayed open", async () => {
  const { server, share, adas, ada, bens, ben } = await openClones();
  await renameMap(ada.page, "Sunny Meadow");
  await saveOften(ada.page);
  await ben.page.getByRole("button", { name: "Willow Village" }).first().click();
  await openTool(ben.page, "Event Editor");
  const events = ben.page.getByRole("complementary", { name: "Map events" }).locator(".event-entry");
  await events.first().click();
  await ben.page.getByLabel("Event name").fill("Ferryman");
  await saveOften(ben.page);
  await openTool(ben.page, "Database");
  await ben.page.getByRole("navigation", { name: "Database categories" }).getByText("Items").click();
  await ben.page.getByRole("article").getByLabel("Name", { exact: true }).fill("River tea");
  await saveOften(ben.page);

  share(adas);
  share(bens);
  git(adas, "pull", "-q", server, "main");
  const comeBack = () => ada.page.evaluate(() => window.dispatchEvent(new Event("focus")));
  await comeBack();
  const notice = ada.page.getByRole("alert").getByText("Another program has changed data/items.json");
  await notice.waitFor();
  await writeFile(join(adas, "data/skills.json"), '{ "entries": [] }');
  await comeBack();
  await expect
    .poll(() => notice.textContent())
    .toBe(
      'Another program has changed data/items.json, data/skills.json and "Willow Village" in maps/map-village.json. Open the project again to see the changes.',
    );
  git(adas, "restore", "data/skills.json");
  await renameMap(ada.page, "Rainy Meadow");
  await saveOften(ada.page);
  expect(git(adas, "diff", "--numstat").trim()).toBe("1\t1\tmaps/map-meadow.json");
  share(adas);
  await ada.page.getByRole("alert").getByRole("button", { name: "Close" }).click();
  expect(await build(ada)).toContain("this build doesn't have these changes");
  git(bens, "pull", "-q", server, "main");

  for (const [editor, root] of [
    [ada, adas],
    [ben, bens],
  ] as const) {
    const { page } = editor;
    await chooseFromMenu(page, "File", "Close Project");
    await openProjectFolder(editor, root);
    await page.getByRole("button", { name: "Rainy Meadow" }).first().waitFor();
    await page.keyboard.press("Control+k");
    for (const name of ["Ferryman", "River tea"]) {
      await page.getByLabel("Search tools and records").fill(name);
      await page.getByLabel("Search results").getByText(name).first().waitFor();
    }
    await page.keyboard.press("Escape");
  }

  // A change that others have undone no longer counts.
  await writeFile(join(adas, "data/skills.json"), '{ "entries": [] }');
  await comeBack();
  await ada.page.getByRole("alert").getByText("data/skills.json").waitFor();
  git(adas, "restore", "data/skills.json");
  expect(await build(ada)).not.toContain("these changes");
});

const items = (page: Page) => page.getByRole("listbox", { name: "Items" });

async function renameItem(page: Page, name: string, newName: string): Promise<void> {
  await openTool(page, "Database");
  await page.getByRole("navigation", { name: "Database categories" }).getByText("Items").click();
  await items(page).getByText(name, { exact: true }).click();
  await page.getByRole("article").getByLabel("Name", { exact: true }).fill(newName);
}

it("merges a list that both authors have changed, even after a crash, and reports records that both have renamed", async () => {
  const { server, share, adas, ada, bens, ben } = await openClones();
  const savedItems = async () =>
    JSON.parse(await readFile(join(adas, "data/items.json"), "utf8")).entries.map(
      (item: { name: string }) => item.name,
    );
  await renameItem(ben.page, "Potion", "River tea");
  await saveOften(ben.page);
  share(bens);
  await renameItem(ada.page, "Antidote", "Mountain tea");
  git(adas, "pull", "-q", server, "main");
  await saveOften(ada.page);
  expect((await savedItems()).slice(0, 2)).toEqual(["River tea", "Mountain tea"]);
  share(adas);

  await renameItem(ada.page, "Mountain tea", "Night tea");
  await renameItem(ada.page, "Potion", "Ada's tea");
  await expect
    .poll(async () =>
      (await Promise.all((await recoveryCopyFiles(adas)).map((file) => readFile(file, "utf8")))).join(),
    )
    .toContain("Ada's tea");
  await ada.kill();
  git(bens, "pull", "-q", server, "main");
  await renameItem(ben.page, "River tea", "Lake tea");
  await renameItem(ben.page, "Iron Sword", "Ben's sword");
  await saveOften(ben.page);
  share(bens);
  git(adas, "pull", "-q", server, "main");

  const { page } = await openEditor(adas);
  await page.getByRole("button", { name: "Restore Changes" }).click();
  await page.getByRole("dialog").waitFor({ state: "detached" });
  const all = ["Ada's tea", "Night tea", "Ben's sword", "Bread"];
  await renameItem(page, "Willow Charm", "Bread");
  for (const name of all) await items(page).getByText(name, { exact: true }).waitFor();
  await saveOften(page);
  await saveOften(page);
  expect(await savedItems()).toEqual(all);
  const notice = page
    .getByRole("alert")
    .filter({ hasText: 'changed or deleted "Lake tea" in data/items.json' });
  await notice.getByRole("button", { name: "Close" }).click();
  await notice.waitFor({ state: "detached" });
});

it("shows a notice about conflicted copies of a cloud service, except those of the index with the same settings", async () => {
  const root = await writeMapProject();
  const copy = (name: string, extension: string) =>
    cp(join(root, name + extension), join(root, `${name} (Ben's conflicted copy)${extension}`));
  await copy("project", ".halv");
  const editor = await openEditor(root);
  const { page } = editor;
  await page.getByText("Not in use: project (Ben's conflicted copy).halv").first().waitFor();
  expect(await page.getByRole("alert").count()).toBe(0);

  const bens = join(root, "project (Ben's conflicted copy).halv");
  await writeFile(bens, (await readFile(bens, "utf8")).replace(/"developer": "[^"]*"/, '"developer": "Ben"'));
  await chooseFromMenu(page, "File", "Close Project");
  await openProjectFolder(editor, root);
  await page.getByRole("alert").getByText("project (Ben's conflicted copy).halv").waitFor();

  for (const list of ["actors", "enemies", "items", "skills", "switches"])
    await copy(`data/${list}`, ".json");
  await chooseFromMenu(page, "File", "Close Project");
  await openProjectFolder(editor, root);
  await page.getByRole("alert").getByText("data/items (Ben's conflicted copy).json").waitFor();
  // Cloud services can create hundreds of copies, whose names would cover the map.
  await page.getByRole("alert").getByText("and 2 more. Cloud sync").waitFor();
});

it("recognizes its own folder among the copies of one template", async () => {
  const template = await writeMapProject();
  const sticks = await mkdtemp(join(tmpdir(), "halvane-sticks-"));
  const [place, away] = [join(sticks, "stick"), join(sticks, "other")];
  await cp(template, place, { recursive: true });
  const editor = await openEditor(place);
  const { page } = editor;
  await renameMap(page, "Mine");
  await saveOften(page);
  await renameMap(page, "Mine, unsaved");

  await rename(place, away);
  await cp(template, place, { recursive: true });
  const asked = page.waitForEvent("dialog");
  await page.keyboard.press("Control+s");
  const question = await asked;
  expect(question.message()).toContain("Is this still the folder you opened?");
  await question.dismiss();
  await renameMap(page, "Mine, still unsaved");
  await page.getByText("Another copy of this project may be there now").first().waitFor();
  expect((await savedMap(place, "map-meadow")).name).toBe("Meadow");

  const questions = acceptDialogs(page);
  await editor.answerDialog([join(away, "project.halv")]);
  await page.keyboard.press("Control+o");
  await page.getByRole("dialog", { name: "Recovery Data Found" }).waitFor();
  expect(questions).toEqual([
    expect.stringContaining("To keep unsaved changes, open the project where it is now"),
  ]);
  await page.getByRole("button", { name: "Restore Changes" }).click();
  await page.getByRole("button", { name: "Mine, still unsaved" }).first().waitFor();
  await saveOften(page);
  expect((await savedMap(away, "map-meadow")).name).toBe("Mine, still unsaved");
  expect((await savedMap(place, "map-meadow")).name).toBe("Meadow");
});

it("continues in a copy of a project whose folder was read-only", async () => {
  const template = await writeMapProject();
  const copy = join(await mkdtemp(join(tmpdir(), "halvane-copy-")), "mine");
  await cp(template, copy, { recursive: true });
  await rm(join(template, ".halvane"), { recursive: true, force: true });
  // Simulates a read-only folder, because permissions don't stop root from writing.
  await writeFile(join(template, ".halvane"), "");
  const editor = await openEditor(template);
  const { page } = editor;
  await renameMap(page, "Mine");
  await page.getByRole("alert").getByText("open the copy").waitFor();

  acceptDialogs(page);
  await editor.answerDialog([join(copy, "project.halv")]);
  await page.keyboard.press("Control+o");
  await page.getByRole("button", { name: "Restore Changes" }).click();
  await page.getByRole("button", { name: "Mine" }).first().waitFor();
  await saveOften(page);
  expect((await savedMap(copy, "map-meadow")).name).toBe("Mine");
});
