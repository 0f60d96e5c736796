/*
 * Drives a real editor process through edits, saves, closings, kills and crashes, and then checks
 * on disk or after a restart what has survived. Tests write a project to a temporary folder,
 * launch an editor on it and type through its page. Before a kill they poll for the recovery copy,
 * because the killed editor can't write one afterwards. Tests that launch again put the new editor
 * into the shared `editor` variable, so that the hook after the test can end it, and continue with
 * the new editor's page.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { cp, mkdir, mkdtemp, readdir, readFile, rename, rm, symlink, truncate } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Page } from "playwright-core";
import { afterEach, expect, it } from "vitest";
import { listRelativeFiles } from "../src/host/files/relative-files";
import { recoveryCopyFiles } from "../src/host/fixtures/recovery-copy-files";
import { removeLocks } from "../src/host/fixtures/remove-locks";
import { PROJECT_FILENAME } from "../src/host/project/project-index";
import { readProject } from "../src/host/project/read-project";
import { saveProject } from "../src/host/project/save-project";
import { acceptDialogs } from "./accept-dialogs";
import { chooseFromMenu } from "./choose-from-menu";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { stroke } from "./paint-stroke";
import {
  blockCopies,
  openStudio,
  paintedCopies,
  questionOnClosing,
  recoveryQuestion,
} from "./unsaved-changes";

/**
 * Holds the editor launched last, so that it's ended even if a test fails halfway. A test has to
 * end the former editor itself before it launches another into the same variable.
 */
let editor: Editor | undefined;
let secondEditor: Editor | undefined;

// The variables aren't reset between tests, so `kill` is also called on editors that have already
// exited.
afterEach(() => Promise.all([editor?.kill(), secondEditor?.kill()]));

/**
 * Without `exact`, a label that merely contains these words would match, too.
 */
const mapName = (page: Page) => page.getByLabel("Map name", { exact: true });
const recentProject = (page: Page) => page.getByRole("button", { name: /^Willow/ });

it("saves when the window closes, and asks before closing if no recovery copy can be written", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-unsaved-"));
  await saveProject(root, createSmallProject(), { backup: false });
  editor = await launchEditor();
  // The answer has to be in place before the click that opens the file dialog.
  await editor.answerDialog([join(root, "project.halv")]);
  await editor.page.getByRole("button", { name: /Open Existing Project/ }).click();
  await editor.page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(editor.page).fill("Last words");
  // Nothing waits for a recovery copy between typing and closing. The name read after the restart,
  // without a recovery question, shows that closing saved it to the project itself.
  expect(await editor.close()).toBe(0);

  // Keeps the user data of the first run, because the next click needs its list of recent
  // projects.
  editor = await launchEditor({ userData: editor.userData });
  const { page } = editor;
  await recentProject(page).click();
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await mapName(page).inputValue()).toBe("Last words");
  expect(await recoveryQuestion(page).count()).toBe(0);

  await mapName(page).fill("Discarded");
  // Without a written copy, the later check that nothing is offered would prove nothing.
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  // Playwright dismisses a dialog that has no listener, so this one has to be registered before
  // the menu is used.
  page.once("dialog", (dialog) => dialog.accept());
  await chooseFromMenu(page, "File", "Close Project");
  await recentProject(page).click();
  // Waiting for the question as well lets the count below report an unwanted question, instead of
  // this line running into its timeout.
  await mapName(page)
    .or(recoveryQuestion(page))
    .or(page.getByRole("toolbar", { name: "Map tools" }))
    .waitFor();
  expect(await recoveryQuestion(page).count()).toBe(0);

  await blockCopies(root);
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill("Only here");
  await page.getByText("Don't close the editor before saving").waitFor();
  // Playwright reports the browser's own question on leaving a page as a dialog of the type
  // `beforeunload`.
  expect(await questionOnClosing(page)).toBe("beforeunload");
  // Without `recursive`, `rm` fails on a folder. It works here because `blockCopies` has left
  // something else at this path.
  await rm(join(root, ".halvane"));
  // Saving asks no question, because the folder is still recognized by its `project.halv`.
  const questions = acceptDialogs(page);
  await page.keyboard.press("Control+s");
  await page.getByText("Don't close the editor before saving").waitFor({ state: "detached" });
  // The warning has gone, so the save is over and a question would have been recorded by now.
  expect(questions).toEqual([]);
});

it("doesn't offer changes again that were restored and saved on another computer, after the folder is copied back", async () => {
  const root = await writeMapProject();
  const stick = `${root}-stick`;
  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await editor.page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(editor.page).fill("Unsaved");
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  // Unlike `close`, `kill` gives the editor no chance to save. The new name is in the recovery
  // copy but not in the project.
  await editor.kill();
  await cp(root, stick, { recursive: true });

  // This editor isn't given the user data of the first one, so what it knows about the changes has
  // to come from the copied folder.
  editor = await launchEditor();
  await openProjectFolder(editor, stick);
  await recoveryQuestion(editor.page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(editor.page).waitFor({ state: "detached" });
  await editor.page.keyboard.press("Control+s");
  await editor.page.getByText("Project saved.").waitFor();
  expect(await editor.close()).toBe(0);
  // `cp` adds and overwrites files but deletes none in `root`, so the recovery copy of the killed
  // editor is still there. It mustn't be offered, because the project copied back already contains
  // its changes.
  await cp(stick, root, { recursive: true });

  editor = await launchEditor();
  await openProjectFolder(editor, root);
  // `count` doesn't wait, so the map's name has to be on the page before the question is counted.
  await editor.page.getByText("Unsaved").first().waitFor();
  expect(await recoveryQuestion(editor.page).count()).toBe(0);
});

it("saves without a backup if none can be made, and shows the reason until there is one", async () => {
  const root = await writeMapProject();
  editor = await launchEditor();
  const { page } = editor;
  await openProjectFolder(editor, root);
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  // Returns when the new name can be read from disk and the Save button is back, so that the next
  // step doesn't overlap with a running save.
  const saveAs = async (name: string) => {
    await mapName(page).fill(name);
    await page.keyboard.press("Control+s");
    await expect
      .poll(async () => (await readProject(join(root, PROJECT_FILENAME))).bundle.maps[0]!.name)
      .toBe(name);
    await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  };
  const backups = join(root, ".halvane/backups");
  // The link needs its parent folder. With `recursive`, this doesn't fail if the editor has
  // already created it.
  await mkdir(join(root, ".halvane"), { recursive: true });
  // A link in the place of the backup folder makes the backup fail, while the project itself can
  // still be written.
  const block = () => symlink(tmpdir(), backups);
  await block();
  // The second dot of the pattern isn't escaped, so it matches the path separator of any platform,
  // `/` or `\`.
  const notice = page
    .getByRole("alert")
    .filter({ hasText: /Saved, but without a backup: "\.halvane.backups"/ });
  await saveAs("First");
  await notice.waitFor();
  // Removes the link and not the folder it points to.
  await rm(backups);
  await saveAs("Second");
  await notice.waitFor({ state: "detached" });

  // The second save has made a real folder at this path. It has to move away, because `symlink`
  // fails if the path exists.
  await rename(backups, `${backups}-away`);
  await block();
  await saveAs("Third");
  await notice.getByRole("button", { name: "Close" }).click();
  // The link is still there, so this save has no backup either. A notice that the author has
  // closed doesn't return for the same reason.
  await saveAs("Fourth");
  expect(await notice.count()).toBe(0);
});

it("offers unsaved work after a page crash, and shows the same window when the editor is started again", async () => {
  const root = await writeMapProject();
  editor = await launchEditor();
  const { page, process: first } = editor;
  await openProjectFolder(editor, root);
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill("Last words");
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);

  // Starts waiting before the crash is caused, or the event could be missed.
  const crashed = page.waitForEvent("crash");
  const devTools = await page.context().newCDPSession(page);
  // This isn't awaited, because a crashing page may not answer. The `catch` keeps a rejected
  // command from failing the test run.
  devTools.send("Page.crash").catch(() => undefined);
  await crashed;
  // Playwright has lost the crashed page, so this connects to it again.
  const again = await page.context().newCDPSession(page);
  // The protocol takes source text instead of a function, which is why the expressions below are
  // strings.
  const evaluate = async (expression: string) =>
    (await again.send("Runtime.evaluate", { expression })).result.value;
  // Finds the same button as `recentProject`, whose locator can't be used on the lost page.
  const recent =
    "[...document.querySelectorAll('button')].find((button) => /^Willow/.test(button.innerText))";
  // `click()` returns undefined, and so does `?.` if there is no button. Either way `??` goes on
  // to the text of the page, so a poll clicks the project if it's listed and then looks for the
  // question.
  await expect
    .poll(() => evaluate(`${recent}?.click() ?? document.body.innerText`))
    .toContain("Recovery Data Found");

  // The first item of `spawnargs` is the program itself, which `spawn` gets separately.
  const second = spawn(first.spawnfile, [...first.spawnargs.slice(1)], { stdio: "ignore" });
  // The second process has to end by itself, with code 0 and without a signal, instead of staying
  // open as another editor.
  expect(await once(second, "exit")).toEqual([0, null]);
});

/** Creates an event and opens the form of its first message. */
async function beginMessage({ page }: Editor): Promise<void> {
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "Create event" }).first().click();
  await page.keyboard.press("Enter");
  await page.keyboard.press("Enter");
  // Callers type right after this without choosing a field, so the form has to be there first.
  await page.getByLabel("Dialogue text").waitFor();
}

/**
 * Reads what the page shows, whether it's saved or not. It doesn't wait, and gives an empty list
 * if there is no command.
 */
const writtenCommands = (page: Page) =>
  page.getByRole("tree", { name: "Commands" }).locator(".command-main strong").allTextContents();

/** The saved commands of the first map's events. */
async function savedCommands(root: string): Promise<EventCommand[]> {
  const { bundle } = await readProject(join(root, PROJECT_FILENAME));
  return bundle.maps[0]!.events.flatMap(({ pages }) => pages.flatMap((page) => page.commands));
}

/**
 * Gives the text of a message and the type of another command. Commands inside a loop aren't
 * visited, so a loop around a message gives just "loop".
 */
async function savedWords(root: string): Promise<string[]> {
  return (await savedCommands(root)).map((command) =>
    command.type === "showText" ? command.text : command.type,
  );
}

it("deletes the recovery copy on Discard Recovery, and leaves the saved project unchanged", async () => {
  const root = await writeMapProject();
  // Lists whatever is left in the recovery folder, so that the check after the discard covers more
  // than the copies of the project.
  const recoveryFiles = () => listRelativeFiles(join(root, ".halvane/recovery"));
  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await editor.page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(editor.page).fill("Unwanted");
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  await openStudio(editor);
  await editor.page.getByRole("button", { name: "Paint pixels" }).click();
  await stroke(editor.page, [2, 1], [13, 1]);
  // The new name and the painted pixels are polled separately. The kill has to wait for both, or
  // there would be less to discard.
  await expect.poll(() => paintedCopies(root)).toHaveLength(1);
  await editor.kill();
  const isProjectFile = (file: string) => !file.startsWith(".halvane");
  // Pairs the path of a file with its content, so that added, deleted and changed files show up.
  // Base64 keeps the bytes of images comparable, and sorting makes the order independent of the
  // file system.
  const projectFiles = async () => {
    const files = (await listRelativeFiles(root)).filter(isProjectFile).sort();
    return Promise.all(files.map(async (file) => [file, await readFile(join(root, file), "base64")]));
  };
  // Taken after the kill, so that no running editor can change the files in between.
  const saved = await projectFiles();

  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await recoveryQuestion(editor.page).getByRole("button", { name: "Discard Recovery" }).click();
  await recoveryQuestion(editor.page).waitFor({ state: "detached" });
  // Polled, because the question may disappear before the files are deleted.
  await expect.poll(recoveryFiles).toEqual([]);
  await editor.page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await mapName(editor.page).inputValue()).toBe("Meadow");
  expect(await editor.close()).toBe(0);
  expect(await projectFiles()).toEqual(saved);

  editor = await launchEditor();
  await openProjectFolder(editor, root);
  await editor.page.getByRole("toolbar", { name: "Map tools" }).waitFor();
  expect(await recoveryQuestion(editor.page).count()).toBe(0);
});

it("saves, plays and recovers text that is being typed in a dialog, without closing it", async () => {
  const root = await writeMapProject();
  editor = await launchEditor();
  // Both variables are replaced by `reopen`, because a page belongs to the process it came from.
  let { page } = editor;
  await openProjectFolder(editor, root);
  await beginMessage(editor);
  await page.keyboard.type("Once");
  await page.keyboard.press("Control+s");
  // The form hasn't been confirmed, so the save has to take the text from the open field.
  await expect.poll(() => savedWords(root)).toEqual(["Once"]);
  await page.keyboard.type(" upon");
  await page.keyboard.press("F6");
  await page.getByText("Running", { exact: true }).waitFor();
  // Opens the game's menu and doesn't close the form behind it.
  await page.keyboard.press("Escape");
  await page.keyboard.press("F8");
  await page.keyboard.type(" a time");
  // The three parts were typed around a save and a test run, without a click in between. The
  // joined text shows that the field kept its content and cursor, and got the focus back.
  expect(await page.getByLabel("Dialogue text").inputValue()).toBe("Once upon a time");
  expect(await editor.close()).toBe(0);
  expect(await savedWords(root)).toEqual(["Once upon a time"]);

  // Leaves the waiting to its callers, because the project opens with the map tools the first time
  // and with the recovery question the second time.
  const reopen = async () => {
    editor = await launchEditor();
    await editor.answerDialog([join(root, PROJECT_FILENAME)]);
    await editor.page.getByRole("button", { name: /Open Existing Project/ }).click();
    page = editor.page;
  };
  await reopen();
  await page.getByRole("toolbar", { name: "Map tools" }).waitFor();
  // The editor is killed while the author types a sentence that isn't in the project yet.
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "＋ Add Command" }).click();
  await page.keyboard.type("The end");
  // Types more than a message can contain. The recovery copy keeps the last valid text.
  await page.keyboard.insertText(".".repeat(10_000));
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  await editor.kill();
  await reopen();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).waitFor({ state: "detached" });
  await page.keyboard.press("Control+s");
  // "The end" comes back without the 10,000 dots, because the text was valid up to there.
  await expect.poll(() => savedWords(root)).toEqual(["Once upon a time", "The end"]);

  // Discarded changes aren't offered again.
  acceptDialogs(page);
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "＋ Add Command" }).click();
  await page.keyboard.type("Or not");
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  // This asks about the typed text, and `acceptDialogs` agrees to discard it.
  await page.keyboard.press("Escape");
  // The count was 1 before, so 0 shows that the discard deleted the copy. A copy left here would
  // be offered at the next start.
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(0);
  expect(await writtenCommands(page)).toEqual(["Once upon a time", "The end"]);
});

it("tracks unsaved text in nested loops, and asks before discarding it", async () => {
  const root = await writeMapProject();
  editor = await launchEditor();
  const { page } = editor;
  await openProjectFolder(editor, root);
  await beginMessage(editor);
  // The words only tell the reader which level a pass is about. After two passes, the open form is
  // that of a message in the inner loop, which is in the outer loop.
  for (const _ of ["outer", "inner"]) {
    await page.getByPlaceholder("Search commands").fill("loop");
    await page.getByRole("button", { name: "Add command to loop" }).click();
  }
  await page.keyboard.type("Round and round");
  await page.keyboard.press("Control+s");
  // `savedWords` doesn't look into loops, so the outer loop is the one entry here.
  await expect.poll(() => savedWords(root)).toEqual(["loop"]);

  // Changes to a loop are saved while a command deep inside it is open.
  for (const _ of ["inner", "outer"]) await page.getByRole("button", { name: "Back to loop" }).click();
  // Going back twice has led from the message through the inner loop to the outer one, so this
  // sets the limit of the outer loop.
  await page.getByLabel("Maximum iterations").fill("7");
  for (const _ of ["inner", "message"]) {
    await page.getByRole("button", { name: "Edit loop command 1" }).click();
  }
  await page.keyboard.press("Control+s");
  // The list has to contain exactly one command, but only the named property of it is compared.
  await expect.poll(() => savedCommands(root)).toMatchObject([{ maximumIterations: 7 }]);

  const questions: string[] = [];
  // Dismissing means that nothing is discarded. Having this listener also keeps Playwright from
  // answering a dialog without a record of it.
  page.on("dialog", (dialog) => {
    questions.push(dialog.message());
    void dialog.dismiss();
  });
  for (const _ of ["inner", "outer"]) await page.getByRole("button", { name: "Back to loop" }).click();
  await page.keyboard.press("Control+s");
  await page.keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  expect(questions).toEqual([]);
  // The words name what the two steps take back, the latest change first.
  for (const _ of ["iterations", "words"]) await page.keyboard.press("Control+z");
  expect(await writtenCommands(page)).not.toContain("Round and round");

  await page.getByRole("button", { name: "＋ Add Command" }).click();
  await page.getByPlaceholder("Search commands").fill("loop");
  await page.getByRole("button", { name: "Add command to loop" }).click();
  await page.keyboard.type("And again");
  // Confirms the message and returns to the form of its loop. The text is now part of the loop
  // instead of an open field, and still has to count as unsaved.
  await page.keyboard.press("Control+Enter");
  await page.getByRole("button", { name: "Add command to loop" }).waitFor();
  await page.keyboard.press("Escape");
  await expect.poll(() => questions).toHaveLength(1);
  // The question was dismissed, so the form has to stay open.
  expect(await page.getByRole("dialog").count()).toBe(1);
});

it("stays at an invalid form when the author tries to leave or close the project", async () => {
  const root = await writeMapProject();
  editor = await launchEditor();
  const { page } = editor;
  await openProjectFolder(editor, root);
  await beginMessage(editor);
  await page.getByPlaceholder("Search commands").fill("scrolling text");
  await page.keyboard.press("Enter");
  // Typing and deleting a letter leaves the field empty but edited, and the form refuses to be
  // left in this state.
  await page.keyboard.type("x");
  await page.keyboard.press("Backspace");
  const refusal = page.getByRole("dialog").getByRole("alert");
  // The three keys save, play and open a project. A pass starts with an empty field and is
  // refused, then a letter makes the field valid and removes the alert. Deleting it restores the
  // empty field, so the next key has to bring up an alert of its own.
  for (const key of ["Control+s", "F6", "Control+o"]) {
    await page.keyboard.press(key);
    await refusal.waitFor();
    await page.keyboard.type("x");
    await refusal.waitFor({ state: "detached" });
    await page.keyboard.press("Backspace");
  }
  expect(await page.getByRole("dialog").count()).toBe(1);
  expect(await questionOnClosing(page)).toBe("beforeunload");
  await refusal.waitFor();
  expect(await savedWords(root)).toEqual([]);
  // The focus has to be back in the refused field, so that the author can type on. It may move
  // there after the alert appears, so it's polled.
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).toBe("TEXTAREA");

  // Ctrl+S in the dialog for a new map creates the map and saves it.
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Create Map", exact: true }).click();
  await page.keyboard.type("Cellar");
  await page.keyboard.press("Control+s");
  // The new map is added after the existing ones, so it's the last in the saved project.
  await expect
    .poll(async () => (await readProject(join(root, PROJECT_FILENAME))).bundle.maps.at(-1)!.name)
    .toBe("Cellar");
});

it("restores unsaved work after another editor has saved the project and both have crashed", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-two-editors-"));
  await saveProject(root, createSmallProject(), { backup: false });
  const open = async () => {
    const opened = await launchEditor();
    await openProjectFolder(opened, root);
    return opened;
  };
  const renameMap = async ({ page }: Editor, name: string) => {
    // Expects the change to create one more copy, so the editor mustn't have one yet. The counts
    // go from 0 to 1, then from 1 to 2, and after the save from 1 to 2 again.
    const copies = (await recoveryCopyFiles(root)).length;
    // The button toggles, so pressing it while the inspector is open would hide the field. This
    // matters when the second editor renames the map again.
    if (!(await mapName(page).isVisible()))
      await page.getByRole("button", { name: "Toggle inspector" }).click();
    await mapName(page).fill(name);
    await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(copies + 1);
  };
  editor = await open();
  await renameMap(editor, "Older work");
  secondEditor = await open();
  await secondEditor.page.getByRole("alert").getByText("unsaved changes in another window").waitFor();
  await renameMap(secondEditor, "Saved work");
  await secondEditor.page.keyboard.press("Control+s");
  // The save deletes the copy of the second editor and leaves that of the first, with "Older
  // work".
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
  await renameMap(secondEditor, "Newest work");
  await Promise.all([editor.kill(), secondEditor.kill()]);
  // Removes the locks of the killed editors. On a busy machine, another process may already have one of their process
  // ids.
  await removeLocks(join(root, ".halvane/recovery"));

  editor = await open();
  const { page } = editor;
  await recoveryQuestion(page).getByText("Other sessions left changes, too.").waitFor();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  // Two copies are left, "Older work" and "Newest work", and the newer one has to be restored.
  expect(await mapName(page).inputValue()).toBe("Newest work");
  await page.keyboard.press("Control+s");
  // The recovery copy with the older changes stays, so that it can be offered next time.
  await expect.poll(() => recoveryCopyFiles(root)).toHaveLength(1);
});

it("restores the readable part of a damaged recovery copy, and keeps a copy that can't be restored", async () => {
  const root = await writeMapProject(createMapProject(110, 110));
  const open = async () => {
    editor = await launchEditor();
    await openProjectFolder(editor, root);
    return editor.page;
  };
  // Finds the JSON files next to the first recovery copy. It rejects while there is no copy,
  // because `dirname` then gets undefined.
  const texts = async () => {
    const folder = dirname((await recoveryCopyFiles(root))[0]!);
    const names = (await readdir(folder)).filter((name) => /^project-bundle\..*json$/.test(name));
    return names.map((name) => join(folder, name));
  };
  let page = await open();
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await mapName(page).fill("Half there");
  // The rejection before the first copy exists counts as an empty list, so polling goes on until
  // both files are there.
  await expect.poll(() => texts().catch(() => [])).toHaveLength(2);
  await editor!.kill();
  const [text] = await texts();
  const { maps } = JSON.parse(await readFile(text!, "utf8"));
  // The first entry of the layer's data is a file name relative to the JSON file. Cutting that
  // file to 100 bytes damages the layer, while the map's new name stays readable in the JSON.
  await truncate(join(dirname(text!), maps[0].layers[0].data[0]), 100);

  page = await open();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  // The restored work is a mixture: the name comes from the copy and the damaged layer from the
  // saved project.
  await recoveryQuestion(page).getByText('"Half there" / layers / "Ground": as it was last saved').waitFor();
  await recoveryQuestion(page).getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  expect(await mapName(page).inputValue()).toBe("Half there");
  // The restored changes haven't been saved, so after this kill the copy is still there for the
  // next step.
  await editor!.kill();
  // Both files are cut, so that neither of them can stand in for the other.
  for (const file of await texts()) await truncate(file, 100);

  page = await open();
  await recoveryQuestion(page).getByRole("button", { name: "Restore Changes" }).click();
  await recoveryQuestion(page).getByRole("alert").getByText("The file is damaged").waitFor();
  await page.keyboard.press("Control+s");
  expect(await editor!.close()).toBe(0);
  // Neither the failed restoration nor the save and the normal closing after it may delete the
  // damaged copy.
  expect(await texts()).toHaveLength(2);
});
