/*
 * Drives the editor's window as an author would, through menus, dialogs, tabs, panels, the search
 * and the keyboard. The tests share one editor, its page and a temporary folder for the project,
 * which are set up once. Before each test, the project is closed, the editor starts again and the
 * project is reopened, so a test can leave edits, open tabs or a changed layout behind. Many steps
 * wait for an element or poll a value, because the page reacts some time after the input.
 */
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, beforeAll, beforeEach, expect, it } from "vitest";
import { recoveryCopyFiles } from "../src/host/fixtures/recovery-copy-files";
import { chooseFromMenu } from "./choose-from-menu";
import { createProject } from "./create-project";
import { type Editor, launchEditor, startAgain } from "./driver";
import { isInSight } from "./is-in-sight";
import { openTool } from "./open-tool";

let editor: Editor;
let page: Page;
let parent: string;

beforeAll(async () => {
  // The editor gets this folder through its environment and creates the project in it. The last
  // test looks there for recovery copies.
  parent = await mkdtemp(join(tmpdir(), "halvane-frame-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  page = editor.page;
  await createProject(page, { template: "blank" });
});
// `editor` is still undefined if the setup failed before the launch, hence the `?.`.
afterAll(() => editor?.kill());

// Each test begins with the project as it was created, in a window as on the first start.
beforeEach(async () => {
  // Must be registered before the project is closed. Playwright dismisses a dialog that nobody
  // listens for, and the project would then stay open with the last test's changes.
  page.once("dialog", (question) => question.accept());
  await chooseFromMenu(page, "File", "Close Project");
  await page.getByRole("button", { name: /^My Action RPG/ }).waitFor();
  await startAgain(editor);
  await page.getByRole("button", { name: /^My Action RPG/ }).click();
  // The map's fields are in the inspector. Waiting for one of them makes sure that the project is
  // open and the panel is shown before a test begins.
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  await page.getByLabel("Map name", { exact: true }).waitFor();
});

it("names the invalid value that keeps the project from being saved, until it is fixed", async () => {
  await page.getByRole("button", { name: "Layers & settings" }).click();
  await page.getByRole("button", { name: "Encounters" }).click();
  const regions = page.getByLabel("Encounter-free regions");
  // Enters the ids 0 to 64, which are 65 numbers separated by commas. Saving them has to fail with
  // a notice that names the field.
  await regions.fill(Array.from({ length: 65 }, (_, id) => id).join());
  await page.keyboard.press("Control+s");
  const notice = page.getByRole("alert");
  await notice.getByText("encounterFreeRegionIds:").waitFor();
  await regions.fill("4, 5");
  // The notice has to go away through the correction alone, before the project is saved again.
  await notice.waitFor({ state: "detached" });
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
});

it("doesn't change a number when the wheel turns over its field, and lets the author go on typing", async () => {
  const width = page.getByLabel("Width", { exact: true });
  const before = await width.inputValue();
  // The double click selects the whole number, so the first digit typed replaces it. With a width
  // of 20, the test types "2", turns the wheel and types "0". The field only shows 20 again if the
  // wheel changed neither the number nor the focus.
  await width.dblclick();
  await page.keyboard.type(before.slice(0, 1));
  await page.mouse.wheel(0, -200);
  await page.keyboard.type(before.slice(1));
  // Waits two frames. By then, the mouse wheel would have had an effect.
  await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
  expect(await width.inputValue()).toBe(before);
});

it("selects a number on a double click beside its digits, and doesn't select the window's text on Ctrl+A", async () => {
  const width = page.getByLabel("Width", { exact: true });
  // Playwright clicks the middle of the field, which is beside the digits of a short number. If
  // the click selected nothing, "14" would be added to the old number instead of replacing it.
  await width.dblclick();
  await page.keyboard.type("14");
  expect(await width.inputValue()).toBe("14");
  await page.getByLabel("Combat mode").focus();
  await page.keyboard.press("Control+a");
  // A selection turned into a string gives the text it covers, so the labels of the window would
  // show up here if Ctrl+A had selected them.
  expect(await page.evaluate(() => String(getSelection()))).toBe("");
});

it("names the key for playtests on F5, which plays in other engines", async () => {
  await page.keyboard.press("F5");
  await page.getByText("To play, press F6.").waitFor();
});

it("undoes a typed map size in one step, not digit by digit", async () => {
  const width = page.getByLabel("Width", { exact: true });
  const before = await width.inputValue();
  await width.selectText();
  // Sends a key press for each digit, so the field changes twice. `fill` would set the value in
  // one go and couldn't show whether one undo takes back both digits.
  await width.pressSequentially("45");
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  expect(await width.inputValue()).toBe(before);
});

// A number field accepts the letter "e" because of exponents such as 1e3, but "e" alone is no
// number. Both keys therefore leave the field without a usable value.
it.each(["Delete", "e"])("doesn't crop a map whose size field is left without a number (%s)", async (key) => {
  const size = () => page.getByText(/^\d+ × \d+ tiles/).innerText();
  const before = await size();
  const height = page.getByLabel("Height", { exact: true });
  await height.selectText();
  await height.press(key);
  await height.press("Tab");
  expect(await size()).toBe(before);
  // Here the field holds a valid 7 for a moment before it is emptied. The map must not be left 7
  // tiles high, as that would cut off its lower rows.
  await height.selectText();
  await height.pressSequentially("7");
  await height.press("Backspace");
  await height.press("Tab");
  expect(await size()).toBe(before);
});

it("updates the title of a map's tab when the map is renamed", async () => {
  await page.getByLabel("Map name", { exact: true }).fill("Moss Field");
  await page.getByRole("tab", { name: "Moss Field" }).waitFor();
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await page.getByRole("tab", { name: "First Map" }).waitFor();

  // The last of many tabs stays in sight while its title gets longer.
  for (let count = 1; count < 9; count += 1) {
    // `nth` counts from 0, so with a `count` of 1 this waits for the second tab. The loop makes
    // eight duplicates and ends with nine tabs.
    await page.getByTitle("Duplicate map").last().press("Enter");
    await page.getByRole("tab").nth(count).waitFor();
  }
  await page.getByLabel("Map name", { exact: true }).selectText();
  await page.keyboard.type("Moss Field");
  // The button's name contains the map's name, so this also waits until the tab has taken the new
  // title.
  await expect.poll(() => isInSight(page.getByRole("button", { name: "Close Moss Field" }))).toBe(true);
});

it("opens menus on hover, and restores the focus without scrolling after a dialog opened from one", async () => {
  const name = page.getByLabel("Map name", { exact: true });
  // Gives the field the focus and leaves the mouse over its panel, so that the wheel scrolls the
  // field out of sight.
  await name.click();
  await page.mouse.wheel(0, 2000);
  await expect.poll(() => isInSight(name)).toBe(false);
  await page.getByRole("button", { name: "File", exact: true }).click();
  await page.getByRole("button", { name: "Edit", exact: true }).hover();
  await page.getByRole("menu", { name: "Edit" }).waitFor();
  await chooseFromMenu(page, "Help", "About Halvane");
  await page.getByRole("dialog").waitFor();
  await page.keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  // The focus has to return to the field that had it before the menu was opened, not to the menu's
  // button.
  expect(await name.evaluate((field) => field === document.activeElement)).toBe(true);
  // Focusing an element normally scrolls it into view. The field is still out of sight, so the
  // focus came back without scrolling.
  expect(await isInSight(name)).toBe(false);
});

it("creates, duplicates and deletes maps by keyboard, and restores the focus", async () => {
  await page.keyboard.press("Control+k");
  await page.keyboard.type("create map");
  await page.keyboard.press("Enter");
  const dialog = page.getByRole("dialog", { name: "Create Map" });
  // Waits until the name field has the focus, because the keys typed next go to whatever element
  // has it.
  await dialog.getByLabel("Map name").and(page.locator(":focus")).waitFor();
  await page.keyboard.type("  Cellar  ");
  // A width of 3 is below the minimum of 4, so Enter must show the rule and keep the dialog open
  // with what was typed.
  await dialog.getByLabel("Width").fill("3");
  await page.keyboard.press("Enter");
  await dialog.getByText("Enter a name, dimensions of at least 4 × 4, and a tileset.").waitFor();
  await dialog.getByLabel("Width").fill("12");
  await page.keyboard.press("Enter");
  await dialog.waitFor({ state: "detached" });
  await page.getByRole("tab", { name: "Cellar", selected: true }).waitFor();

  // Uses only keys to go from the File menu to the next one and run a command there, which takes
  // the new map away again.
  await page.getByRole("button", { name: "File", exact: true }).press("Enter");
  await page.keyboard.press("ArrowRight");
  await page.keyboard.press("ArrowDown");
  await page.keyboard.press("Enter");
  await page.getByRole("button", { name: "Cellar", exact: true }).waitFor({ state: "detached" });

  // After deleting a map, the focus stays at its position in the list.
  await page.getByTitle("Duplicate map").press("Enter");
  // The listener has to be there before the key press, since the question appears during it. An
  // unanswered question would be dismissed and the map kept.
  page.once("dialog", (question) => void question.accept());
  await page.getByTitle("Delete map").last().press("Enter");
  await page.locator(".tree-map > :focus").waitFor();
});

it("moves the focus into a tool opened from the search", async () => {
  const { keyboard } = page;
  // Doesn't wait for a result. Each use is followed by a wait for the tool that should have
  // opened.
  const search = async (words: string) => {
    await keyboard.press("Control+k");
    await keyboard.type(words);
    await keyboard.press("Enter");
  };
  const focused = page.locator(":focus");
  await search("guide event");
  await page.getByRole("tree", { name: "Commands" }).and(focused).waitFor();
  await search("quick strike");
  await page.getByRole("listbox", { name: "Skills" }).and(focused).waitFor();
  await search("first map");
  await page.getByRole("tab", { name: "First Map", selected: true }).waitFor();
  // For a map, the test checks the focus by its next stop: Tab has to lead to the Pencil button,
  // not to the start of the window.
  await keyboard.press("Tab");
  await page.getByRole("button", { name: "Pencil", exact: true }).and(focused).waitFor();
});

it("scrolls a long dialog by keyboard, even after Tab has cycled through it", async () => {
  await chooseFromMenu(page, "Help", "Keyboard Shortcuts");
  const text = page.locator(".modal-content");
  const scrolled = () => text.evaluate(({ scrollTop }) => scrollTop);
  // Nothing in the dialog was clicked, so this only scrolls if the dialog took the focus when it
  // opened.
  await page.keyboard.press("PageDown");
  await expect.poll(scrolled).toBeGreaterThan(100);
  await page.keyboard.press("Tab");
  await page.getByRole("button", { name: "Close", exact: true }).and(page.locator(":focus")).waitFor();
  // Goes on from the Close button and around to the text. If the focus got stuck on the button or
  // left the dialog, Home wouldn't scroll the text back.
  await page.keyboard.press("Tab");
  await page.keyboard.press("Home");
  await expect.poll(scrolled).toBe(0);
  await page.keyboard.press("Escape");
  await text.waitFor({ state: "detached" });
});

it("keeps a dialog with typed text open when the author clicks outside", async () => {
  const dialog = page.getByRole("dialog");
  for (const typed of ["", "Harbour"]) {
    await page.getByRole("button", { name: "Create Map" }).click();
    await dialog.waitFor();
    await page.keyboard.type(typed);
    // Clicks near the window's top left corner, outside the dialog. The dialog closes if nothing
    // was typed, and stays once it holds "Harbour".
    await page.mouse.click(5, 5);
    expect(await dialog.count()).toBe(typed ? 1 : 0);
  }
  await page.keyboard.press("Escape");
  await dialog.waitFor({ state: "detached" });
});

it("keeps all controls reachable when text is enlarged", async () => {
  // The browser zooms the page with these keys unless the editor handles them.
  const taken = page.evaluate(
    () =>
      new Promise((answer) => {
        const keys: string[] = [];
        // Key events bubble up to `window` last, so `defaultPrevented` tells here whether a
        // handler further down has claimed the key.
        window.addEventListener("keydown", ({ key, defaultPrevented }) => {
          if (defaultPrevented) keys.push(key);
          // Ctrl+0 is pressed last and ends the collection. The list is expected to be empty,
          // which leaves all zoom keys to the browser.
          if (key === "0") answer(keys);
        });
      }),
  );
  for (const key of ["Equal", "Shift+Equal", "NumpadAdd", "Minus", "Digit0"]) {
    await page.keyboard.press(`Control+${key}`);
  }
  expect(await taken).toEqual([]);

  await page.keyboard.press("Control+k");
  await page.keyboard.type("guide event");
  await page.keyboard.press("Enter");
  const commands = page.getByRole("tree", { name: "Commands" });
  await commands.waitFor();
  // The window of a small laptop with text at 200%.
  await page.setViewportSize({ width: 512, height: 340 });
  const isWithinReach = await commands.evaluate((list) => {
    list.scrollIntoView();
    // Scrolls back the elements that only scripts can scroll.
    for (const box of document.querySelectorAll("*")) {
      if (getComputedStyle(box).overflowY === "hidden") box.scrollTop = 0;
    }
    const { left, top } = list.getBoundingClientRect();
    // `elementFromPoint` returns the topmost element, or null outside the window. The check
    // therefore fails if the list is covered as well as if it is out of view.
    return list.contains(document.elementFromPoint(left + 20, top + 20));
  });
  expect(isWithinReach).toBe(true);
  // A new event's name field is visible.
  await page.getByRole("button", { name: "Create event" }).press("Enter");
  const isSeen = await page.getByLabel("Event name").evaluate((field) => {
    const { left, top } = field.getBoundingClientRect();
    return document.activeElement === field && document.elementFromPoint(left + 5, top + 5) === field;
  });
  expect(isSeen).toBe(true);
  await page.keyboard.press("Control+z");

  // The next tool starts at the top, however far the previous one was scrolled. Its tile sheet is wide enough to use.
  await openTool(page, "Tileset Editor");
  const sheet = page.locator(".tile-sheet-column");
  await sheet.waitFor();
  expect(
    await page.getByRole("tabpanel", { name: "Tileset Editor" }).evaluate((tool) => tool.scrollTop),
  ).toBe(0);
  expect((await sheet.boundingBox())?.width).toBeGreaterThan(200);

  await page.getByRole("tab", { name: "First Map" }).click();
  const chosenTile = (await page.locator(".selected-tile").boundingBox())!;
  const statusBar = (await page.locator(".map-status").boundingBox())!;
  // Compares the tile's lower edge with the bar's upper edge, so the tile may touch the bar but
  // not lie behind it.
  expect(chosenTile.y + chosenTile.height).toBeLessThanOrEqual(statusBar.y);

  await chooseFromMenu(page, "Help", "About Halvane");
  // Playwright only clicks a button that it can scroll to and that nothing covers, so this also
  // shows that the dialog can be closed in the small window.
  await page.getByRole("dialog").getByRole("button", { name: "Close", exact: true }).click();
});

it("stores the size of a panel, and resets the layout", async () => {
  const panel = page.getByRole("complementary", { name: "Project" });
  const width = async () => Math.round((await panel.boundingBox())?.width ?? 0);
  const handle = await page.getByRole("separator", { name: "Resize project panel" }).boundingBox();
  // Aims 2 pixels inside the handle's left edge, because the handle is narrow.
  const x = (handle?.x ?? 0) + 2;
  await page.mouse.move(x, 400);
  await page.mouse.down();
  await page.mouse.move(x + 60, 400, { steps: 4 });
  // Moves back by 10 pixels and down by 20 before letting go. Only the final horizontal distance
  // counts: 210 + 50 = 260, not 270.
  await page.mouse.move(x + 50, 420);
  await page.mouse.up();
  expect(await width()).toBe(260);
  expect(await page.evaluate(() => localStorage.getItem("halvane.layout.leftPanelWidth"))).toBe("260");
  await page.setViewportSize({ width: 1024, height: 680 });
  // The narrower window squeezes the panel to 180, although 260 is stored. Resetting in the wide
  // window then gives 210, the width before the drag.
  expect(await width()).toBe(180);
  await page.setViewportSize({ width: 1440, height: 900 });
  await chooseFromMenu(page, "View", "Reset Panel Layout");
  expect(await width()).toBe(210);
});

it("asks before unsaved changes are lost, and opens one project at a time", async () => {
  await page.getByLabel("Map name", { exact: true }).fill("Moss Field");
  const questions: string[] = [];
  // The first question is dismissed, so the project must stay open. Later ones are accepted.
  let answer = false;
  page.on("dialog", (question) => {
    questions.push(question.message());
    return answer ? question.accept() : question.dismiss();
  });
  await chooseFromMenu(page, "File", "Close Project");
  await expect.poll(() => questions).toEqual(["Close this project and discard unsaved changes?"]);
  await page.getByRole("button", { name: "Project guide" }).waitFor();
  answer = true;
  // The recovery copy is written shortly after the last edit.
  const copies = () => recoveryCopyFiles(join(parent, "My-Action-RPG"));
  // Waits until a copy exists. Otherwise, finding none at the end wouldn't show that closing the
  // project removed it.
  await expect.poll(copies).toHaveLength(1);
  await chooseFromMenu(page, "File", "Close Project");
  const recent = page.getByRole("button", { name: /^My Action RPG/ });
  // Clicks twice within one script, before the page can react to the first click. Two clicks by
  // Playwright would leave time for the button to disappear.
  await recent.evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await page.getByRole("button", { name: "Toggle output" }).click();
  // Discarded changes are not offered again.
  expect(await copies()).toEqual([]);
  // A project opened twice would leave more than one entry in the output.
  expect(await page.getByRole("list", { name: "Output" }).getByRole("listitem").count()).toBe(1);
});
