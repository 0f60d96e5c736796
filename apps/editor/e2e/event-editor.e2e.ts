/*
 * Drives the Event Editor in a real window with keys and clicks, and checks what the command list,
 * dialogue preview, debugger, played game and saved project files show afterwards. The tests share
 * one window, started once; startAgain brings back the start screen before each, so every test
 * first creates or opens its own project. Many keys are pressed without clicking a field first, so
 * a step often relies on the focus that the step before it left behind, and moving or dropping one
 * can break those that follow. The helpers at the end prepare a project with given commands and
 * read the rows of the command list.
 */
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Page } from "playwright-core";
import { afterAll, beforeAll, beforeEach, expect, it } from "vitest";
import { PROJECT_FILENAME } from "../src/host/project/project-index";
import { readProject } from "../src/host/project/read-project";
import { chooseFromMenu } from "./choose-from-menu";
import { createProject } from "./create-project";
import { type Editor, launchEditor, startAgain } from "./driver";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";

/** Next to the hero of a new project. */
const PLACE = { x: 6, y: 10 };

let editor: Editor;

// Starting the window is slow, so it happens once. Projects created in these tests go to a
// temporary folder of their own.
beforeAll(async () => {
  const parent = await mkdtemp(join(tmpdir(), "halvane-villager-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
});
// If the launch failed, `editor` is still undefined; the `?.` keeps this hook from adding a second
// error to the first.
afterAll(() => editor?.kill());
// startAgain also removes "dialog" listeners from the shared page. Without such a listener,
// Playwright dismisses native dialogs by itself.
beforeEach(() => startAgain(editor));

it("writes a villager's event by keyboard, saves and reopens it, undoes it step by step and plays it", async () => {
  const { page } = editor;
  const { keyboard } = page;
  // Collects uncaught errors of the page. The listener is added before the project is created, so
  // the check at the end of the test covers the whole run.
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  await createProject(page);

  await page.getByRole("button", { name: "Event Editor", exact: true }).click();
  await page.getByRole("button", { name: "Create event" }).click();
  await keyboard.type("Healer");
  await keyboard.press("Enter");

  // The villager speaks with her portrait, asks a question, and sets a switch.
  await keyboard.press("Enter");
  await keyboard.type("You look tired.");
  // Escape asks before discarding the message; the test declines.
  await keyboard.press("Escape");
  // Nothing is clicked after Escape: Tab reaches the field after the message only if the focus is
  // still in the message's text.
  await keyboard.press("Tab");
  await keyboard.type("Healer");
  await page.getByLabel("Speaker name").fill("Healer");
  await keyboard.press("Control+Enter");
  // No search field is clicked: letters typed while the list has the focus open the command
  // search, as "set switch" and "scroll map" do further down.
  await keyboard.type("choices");
  await keyboard.press("Enter");
  await keyboard.type("Will you rest?");
  // While a search selects another command, that command's fields are shown. Afterwards, the typed values are back.
  const search = page.getByPlaceholder("Search commands");
  await search.fill("item");
  await page.getByRole("dialog").getByLabel("Amount").waitFor();
  await search.fill("");
  expect(await page.getByLabel("Prompt").inputValue()).toBe("Will you rest?");
  // A choice added after a save gets commands like the others.
  await page.getByRole("textbox", { name: "Choice 2" }).click();
  // Saves while the prompt is still being written, then replaces choice 2: the first Backspace
  // empties its text, the second removes the empty row, and Enter adds a new row, which receives
  // "No".
  for (const key of ["Control+s", "Control+a", "Backspace", "Backspace", "Enter"]) await keyboard.press(key);
  await keyboard.type("No");
  // After a click beside the fields, the keys still work as before.
  await page.getByRole("heading", { name: "Edit Event Command" }).click();
  await keyboard.press("Control+Enter");
  await keyboard.type("set switch");
  await keyboard.press("Enter");
  await keyboard.press("Tab");
  await keyboard.type("On");
  await keyboard.press("Control+Enter");
  // Three added commands give five rows, because what each of the two choices leads to has a row
  // of its own. The next command added is therefore at index 5.
  await expect
    .poll(() => writtenCommands(page))
    .toEqual([
      "Healer: You look tired.",
      "Will you rest? (2 choices)",
      "Selected: Yes",
      "Selected: No",
      "Spoke to Village Guide = ON",
    ]);

  // The button adds the selected command, or reports missing fields.
  await page.getByRole("button", { name: "＋ Add Command" }).click();
  const dialog = page.getByRole("dialog");
  // `search` was made for an earlier opening of the dialog. It still works because a locator looks
  // up its element each time it is used.
  await search.fill("remove item");
  await dialog.getByRole("combobox", { name: "Item" }).selectOption("");
  // Looks inside the dialog, because a role's name matches in part by default: on the whole page,
  // "＋ Add Command" could match too.
  await dialog.getByRole("button", { name: "Add Command" }).click();
  await dialog.getByRole("alert").waitFor();
  // Selecting another command must also take away the error about the former one.
  await search.fill("item");
  await dialog.getByRole("alert").waitFor({ state: "detached" });
  await dialog.getByRole("button", { name: "Add Command" }).click();
  await expect.poll(async () => (await writtenCommands(page))[5]).toMatch(/ × 1$/);
  await keyboard.press("Control+z");
  await expect.poll(() => writtenCommands(page)).toHaveLength(5);

  // Undoes mistakes step by step.
  await keyboard.press("Home");
  // Makes two undo steps: Delete removes the first of the five rows, then Control+x cuts the
  // remaining four. The two Control+z below must bring back all five.
  await keyboard.press("Delete");
  await keyboard.press("Control+a");
  await keyboard.press("Control+x");
  // Matches the button only while it has the focus, so waiting for it checks where the focus went
  // after the last command was cut.
  const first = page.getByRole("button", { name: "Add the first command" }).and(page.locator(":focus"));
  await first.waitFor();
  // Moves the focus away first; otherwise the second wait would succeed even if the click into the
  // empty list did nothing.
  await page.getByLabel("Event name").focus();
  await page.locator(".command-list-empty").click({ position: { x: 5, y: 5 } });
  await first.waitFor();
  await keyboard.press("Control+z");
  await keyboard.press("Control+z");
  expect(await writtenCommands(page)).toHaveLength(5);

  // Renaming the event also renames the speaker of its messages, in one step.
  await page.getByLabel("Event name").selectText();
  await keyboard.type("Aya");
  await keyboard.press("Enter");
  const said = async () => (await writtenCommands(page))[0];
  expect(await said()).toBe("Aya: You look tired.");
  await keyboard.press("Control+z");
  expect([await said(), await page.getByLabel("Event name").inputValue()]).toEqual([
    "Healer: You look tired.",
    "Healer",
  ]);
  // The redo is also needed further down, where the search and the debugger look for the event as
  // "Aya".
  await keyboard.press("Control+y");
  expect(await said()).toBe("Aya: You look tired.");

  // After the first conversation, the villager sells items.
  await page.getByLabel("Graphic").selectOption({ label: "Healer Aya Sprite Sheet" });
  await page.getByRole("button", { name: "Add event page" }).click();
  await page.getByRole("button", { name: "Add the first command" }).and(page.locator(":focus")).waitFor();
  // The new condition comes preset to the switch that page 1 turns on. Once the first conversation
  // has ended, page 2 with the shop applies.
  await page.getByRole("button", { name: "Add Condition" }).click();
  await page.getByRole("button", { name: "Spoke to Village Guide is ON ×" }).waitFor();
  // A see-through field opens a white list with white text.
  const switches = page.getByRole("list", { name: "Page conditions" }).getByRole("combobox").first();
  // An opaque color is computed as "rgb(…)", a see-through one as "rgba(…)"; "transparent", for
  // instance, gives "rgba(0, 0, 0, 0)".
  expect(await switches.evaluate((field) => getComputedStyle(field).backgroundColor)).toMatch(/^rgb\(/);
  // The "s" that opens the search must also be its first letter. If it were lost, the search would
  // be for "hop" instead of "shop".
  await page.getByRole("button", { name: "Add the first command" }).press("s");
  await keyboard.type("hop");
  await keyboard.press("Enter");
  await keyboard.press("Tab");
  await keyboard.type("Aya's Herbs");
  await keyboard.press("Enter");
  const shop = page.getByRole("tree", { name: "Commands" }).getByText("Aya's Herbs");
  await shop.dblclick();
  await page.getByRole("dialog", { name: "Edit Event Command" }).waitFor();
  await keyboard.press("Escape");
  // The default speed is valid, although it is between two steps of its field.
  await keyboard.type("scroll map");
  await keyboard.press("Enter");
  await page.getByRole("dialog").getByRole("button", { name: "Add Command" }).click();
  await page.getByRole("dialog").waitFor({ state: "detached" });
  // Puts the villager beside the hero, so that the game below can start the conversation without
  // walking.
  await page.getByLabel("Tile X").fill(String(PLACE.x));
  await page.getByLabel("Tile Y").fill(String(PLACE.y));

  // Common events are named like other events.
  await openTool(page, "Common Events");
  await page.getByRole("button", { name: "Add common event" }).click();
  await keyboard.type("Shrine");
  await page.getByRole("option", { name: /^Shrine/ }).waitFor();

  await keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  await chooseFromMenu(page, "File", "Close Project");
  // Reopens the project from the start screen. The debugger and the game below thus work with what
  // was saved.
  await page.getByRole("button", { name: /^My Action RPG/ }).click();

  await page.getByRole("navigation").getByRole("button", { name: "Event", exact: true }).click();
  await page.getByRole("menuitem", { name: "Event Debugger" }).click();
  // The debugger shows an event that the author opens.
  await keyboard.press("Control+k");
  await keyboard.type("Aya");
  await keyboard.press("Enter");
  const stepped = page.getByLabel("Event to step through").locator("option:checked");
  await expect.poll(() => stepped.textContent()).toBe("Starter Field · Aya · page 1");
  const watch = page.getByRole("region", { name: "Touched so far" });
  // Clicks Step four times and checks before each click that the switch hasn't been touched. It
  // may appear only after the fourth click, when the counter reads 5 / 5.
  for (let step = 1; step < 5; step += 1) {
    expect(await watch.textContent()).not.toContain("Spoke");
    await page.getByRole("button", { name: "Step ▶" }).click();
  }
  await watch.getByText("Spoke to Village Guide").waitFor();
  await page.getByText("5 / 5").waitFor();

  await keyboard.press("F6");
  const talk = page.locator(".runtime-dialogue");
  // Presses the key again on each poll, because the game may not react to keys yet when the first
  // press arrives. The presses end as soon as the awaited element is visible.
  const speak = async (answer: ReturnType<Page["locator"]>) => {
    await expect
      .poll(async () => {
        await keyboard.press("e");
        return answer.isVisible();
      })
      .toBe(true);
  };
  await speak(talk);
  await talk.getByRole("img").waitFor();
  await talk.getByText("You look tired.").waitFor();
  const yes = talk.getByRole("button", { name: "Yes" });
  // isVisible answers at once instead of waiting, so Enter advances the dialogue until the choices
  // are there.
  while (!(await yes.isVisible())) await keyboard.press("Enter");
  await yes.click();
  await talk.getByText("Selected: Yes").waitFor();
  // The conversation has to run to its end, since its last command sets the switch. Only then does
  // speaking again open the shop of page 2.
  while (await talk.isVisible()) await keyboard.press("Enter");
  await speak(page.getByRole("dialog", { name: "Aya's Herbs" }));
  expect(complaints).toEqual([]);
});

it("keeps selected commands, the current one and the previewed message while commands move", async () => {
  const { page } = editor;
  const { keyboard } = page;
  // Presses keys one after another: "Control+d Enter" is two presses, Control+d and then Enter.
  const press = async (keys: string) => {
    for (const key of keys.split(" ")) await keyboard.press(key);
  };
  await openProjectFolder(editor, await writeMapProject());
  await page.getByRole("button", { name: "Event Editor", exact: true }).click();
  await page.getByRole("button", { name: "Create event" }).first().click();
  await press("Enter");
  // The first Control+Enter opens the dialog with the message command already selected, so the
  // letter goes straight into its text. The second one adds the message.
  for (const text of ["A", "B", "C", "D", "E"]) {
    await press("Control+Enter");
    await keyboard.type(text);
    await press("Control+Enter");
  }
  await shows(page, "A B C D .E");
  // The exact match makes sure that a row is announced by its number, type and text, without the
  // labels of its buttons.
  await page.getByRole("treeitem", { name: "5 showText E", exact: true }).waitFor();
  // After a visit to another tool, Delete still applies to the current command.
  await openTool(page, "Common Events");
  await page.getByRole("tab", { name: "Event Editor" }).click();
  await press("Delete");
  await shows(page, "A B C .D");
  // Typing replaces the text of a duplicated message.
  await press("Control+d Enter");
  await keyboard.type("E");
  await press("Control+Enter");
  await shows(page, "A B C D .E");
  // hasText matches part of a row's text and ignores case. A click needs exactly one match, so the
  // letter must occur in just one row at that moment.
  const row = (text: string) => page.getByRole("treeitem").filter({ hasText: text });
  const preview = page.getByRole("region", { name: "Dialogue preview" });

  await press("Shift+Home");
  await shows(page, ".a b c d e");
  await press("Escape");
  // Selects A, B and C from the top down, then moves the three together below D.
  await press("Home Shift+ArrowDown Shift+ArrowDown Alt+ArrowDown");
  await shows(page, "D a b .c E");
  // The first move gives "D E a b c". The second can't go further and must not add an undo step:
  // one Control+z then returns to the order before both.
  await press("Alt+ArrowDown Alt+ArrowDown Control+z");
  await shows(page, "D a b .c E");
  // Ticks that were neither moved nor copied stay while the author selects other commands.
  await press("Escape ArrowUp ArrowUp Shift+ArrowDown Shift+ArrowDown");
  // D isn't ticked, so its own button removes D alone, and the ticks on the other three stay.
  await row("D").getByRole("button", { name: "Delete command" }).click();
  await shows(page, ".a b c E");
  await press("Control+z");
  await shows(page, ".D a b c E");

  await row("B").getByRole("button", { name: "B" }).click();
  await press("Enter");
  // The caret is at the end of an ordinary message, so B becomes "BX". Only the text of a fresh
  // copy is replaced by typing.
  await keyboard.type("X");
  await press("Control+Enter");
  await preview.getByText("BX", { exact: true }).waitFor();
  await press("Control+z");
  await preview.getByText("B", { exact: true }).waitFor();
  await shows(page, "D a .b c E");

  // The preview follows the arrow keys, and closes when its message is deleted.
  await press("End");
  await preview.getByText("E", { exact: true }).waitFor();
  await press("ArrowUp");
  await preview.getByText("C", { exact: true }).waitFor();
  // C is the current command, but A, B and C are all still ticked, so Delete removes the three of
  // them.
  await press("Delete");
  await shows(page, "D .E");
  await preview.waitFor({ state: "detached" });
  await press("Control+z");
  await shows(page, "D A B .C E");
  await preview.getByText("C", { exact: true }).waitFor();

  // Ticks stay for another move or copy, until the author selects another command.
  await press("Shift+ArrowUp Alt+ArrowUp");
  // From C, Shift+ArrowUp ticks B and C, and Alt+ArrowUp moves both above A. B stays the current
  // one.
  await shows(page, "D .b c A E");
  await press("End");
  await shows(page, "D B C A .E");
  await press("Delete Home Shift+ArrowDown Control+c");
  await shows(page, "d .b C A");
  // A click on a checkbox adds to the ticks instead of starting anew, so D, B and A are copied
  // without the C between them.
  await row("A").getByRole("checkbox").click();
  await shows(page, "d b C .a");
  await press("Control+c");
  await row("C").getByText("C", { exact: true }).click();
  await shows(page, "D B .C A");
  // Pastes below the current command, C, in the order of the list. The last pasted command becomes
  // the current one.
  await press("Control+v");
  await shows(page, "D B C D B .A A");
  // Typing also replaces the text of a copy that isn't next to its original.
  await press("ArrowUp ArrowUp Enter");
  await keyboard.type("F");
  await press("Control+Enter");
  await shows(page, "D B C .F B A A");
  await press("Control+z Home");
  // Home made the first row current. A click with Shift ticks everything from there to C.
  await row("C")
    .getByRole("checkbox")
    .click({ modifiers: ["Shift"] });
  await shows(page, "d b .c D B A A");

  await page.getByRole("button", { name: "Duplicate", exact: true }).click();
  await keyboard.type("Twin");
  // The exact value shows that the typed word replaced the copy's name instead of being added to
  // it.
  expect(await page.getByLabel("Event name").inputValue()).toBe("Twin");
});

it("pastes commands into another project, where Validation names missing records", async () => {
  const { page } = editor;
  // The item exists only in this first project. The second one is opened without it, so the pasted
  // command refers to a missing record.
  await openCommands(editor, [{ type: "giveItem", itemId: "item-amulet", amount: 1 }], ["item-amulet"]);
  await page.getByLabel("Select command 1").click();
  await page.getByRole("button", { name: "Copy", exact: true }).click();
  await chooseFromMenu(page, "File", "Close Project");
  await openCommands(editor, []);
  await page.getByRole("button", { name: "Paste (1)" }).click();
  await page.getByRole("treeitem").waitFor();
  await page.getByRole("button", { name: /^Validation/ }).click();
  // A click on the issue selects the command. Delete then applies to it, not to the whole event.
  await page
    .getByRole("button", { name: /"item-amulet" does not exist/ })
    .first()
    .click();
  await page.keyboard.press("Delete");
  await page.getByRole("button", { name: "Add the first command" }).waitFor();
});

it("shows a long message in full while it is edited", async () => {
  const { page } = editor;
  await openCommands(editor, [{ type: "showText", speaker: "Willow", text: "The road is long." }]);
  await page.getByRole("treeitem").getByText("Willow").dblclick();
  const text = page.getByLabel("Dialogue text");
  // clientHeight is the visible part of the field and scrollHeight its whole content. When they
  // are equal, nothing has to be scrolled.
  const heights = () => text.evaluate((area) => [area.clientHeight, area.scrollHeight] as const);
  const [short] = await heights();
  await text.fill("The road is long.\n".repeat(12));
  const [visible, whole] = await heights();
  expect(visible).toBe(whole);
  expect(visible).toBeGreaterThan(2 * short);
  // The rest of the form stays visible, however long the text is.
  await text.fill("The road is long.\n".repeat(200));
  const portrait = await page.getByRole("dialog").getByLabel("Portrait").boundingBox();
  // The window is 900 pixels high, so the field starts at least 100 pixels above its lower edge.
  expect(portrait!.y).toBeLessThan(800);
});

it("edits a condition's message that a search has found", async () => {
  const { page } = editor;
  const { keyboard } = page;
  await openCommands(editor, [
    {
      type: "conditional",
      condition: { type: "switch", switchId: "switch-gate", value: true },
      thenCommands: [{ type: "showText", speaker: "", text: "The whole trooth." }],
      elseCommands: [],
    },
  ]);
  await keyboard.press("Control+k");
  await keyboard.type("trooth");
  await page.getByRole("region", { name: "Search results" }).getByText("trooth").waitFor();
  await keyboard.press("Enter");
  // The search has to be gone before the next Enter, which is meant for the command list.
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await keyboard.press("Enter");
  // The message inside the condition has no dialog of its own here; it is a field of the
  // condition's form.
  await page.getByLabel("Then show text").waitFor();
  await keyboard.press("Control+a");
  await keyboard.type("The whole truth.");
  await keyboard.press("Control+Enter");
  await page.getByRole("treeitem").getByText("The whole truth.").waitFor();
});

it("previews a whole scene with its answers, and adds no undo step for an unchanged message", async () => {
  const { page } = editor;
  const { keyboard } = page;
  const says = (text: string): EventCommand => ({ type: "showText", speaker: "Willow", text });
  const choices = [{ text: "Why?", commands: [says("Nobody has walked it.")] }];
  await openCommands(editor, [says("The road is long."), { type: "showChoices", prompt: "Go?", choices }]);
  await page.getByRole("treeitem").getByText("The road is long.").click();
  const preview = page.getByRole("region", { name: "Dialogue preview" });
  await preview.getByText("The road is long.").waitFor();
  // The last row is the message inside the choice, so the preview has to show an answer's commands
  // too.
  await keyboard.press("End");
  await preview.getByText("Nobody has walked it.").waitFor();
  await keyboard.press("Enter");
  await page.getByText("A choice's commands can't be edited yet.").waitFor();
  await keyboard.press("Home");
  await keyboard.press("Enter");
  await page.getByLabel("Dialogue text").waitFor();
  await keyboard.press("Control+Enter");
  // Waits until the preview is back, because isDisabled reads the button's state at once.
  await preview.getByText("The road is long.").waitFor();
  expect(await page.getByRole("button", { name: "Undo", exact: true }).isDisabled()).toBe(true);
});

it("rewrites the choices of a prompt, and keeps the commands of each", async () => {
  const { page } = editor;
  const { keyboard } = page;
  // Each choice gets a comment with its first name, such as "to Mill". It shows which commands
  // belong to a choice after it was renamed or moved.
  const says = (text: string): EventCommand[] => [{ type: "comment", text }];
  const choices = ["Mill", "Inn", "Home"].map((text) => ({ text, commands: says(`to ${text}`) }));
  const root = await openCommands(editor, [{ type: "showChoices", prompt: "Where to?", choices }]);
  await page.getByRole("tree", { name: "Commands" }).getByText("Where to?").dblclick();
  const fields = page.getByRole("group", { name: "Choices" }).getByRole("textbox");
  const shown = () => fields.evaluateAll((all) => all.map((field) => (field as HTMLTextAreaElement).value));
  const press = async (keys: string) => {
    for (const key of keys.split(" ")) await keyboard.press(key);
  };
  const isIn = (row: number) => fields.nth(row).and(page.locator(":focus")).waitFor();

  // Reads the prompt from the project's files, not from the page, so it sees a change only after
  // Control+s. If the first command isn't a prompt, it returns false and the poll goes on.
  const written = async () => {
    const { bundle } = await readProject(join(root, PROJECT_FILENAME));
    const [asked] = bundle.maps.find(({ id }) => id === "map-meadow")!.events[0]!.pages[0]!.commands;
    return asked?.type === "showChoices" && asked.choices.map(({ text, commands }) => [text, commands]);
  };

  await page.getByLabel("Prompt").and(page.locator(":focus")).waitFor();
  // Undo and redo without history don't move the focus.
  await fields.last().click();
  await press("Control+z Control+y");
  await isIn(2);

  // Renames two choices, and undoes adding another one between them.
  await page.getByLabel("Prompt").click();
  // Tab selects the text of the row it enters, so typing replaces "Mill" instead of adding to it.
  await press("Tab");
  await keyboard.type("Old mill");
  await press("Enter");
  await isIn(1);
  await keyboard.type("Nowhere");
  expect(await shown()).toEqual(["Old mill", "Nowhere", "Inn", "Home"]);
  // Typing "Nowhere" and adding its row are two undo steps. After both, the focus is back in the
  // row where Enter was pressed.
  await press("Control+z Control+z");
  await isIn(0);
  await press("Tab");
  await keyboard.type("Tavern");
  expect(await shown()).toEqual(["Old mill", "Tavern", "Home"]);
  // Tab skips the buttons that move and remove choices.
  await press("Tab Tab");
  await page.getByRole("button", { name: "Add choice" }).and(page.locator(":focus")).waitFor();

  // Drags a word into another row.
  await fields.last().selectText();
  // This point lies on the selected word, so the mouse drags the text instead of starting a new
  // selection. The target is at the left edge of the first row, which puts "Home" before "Old
  // mill".
  const start = { x: 14, y: 10 };
  await fields.last().dragTo(fields.first(), { sourcePosition: start, targetPosition: { x: 4, y: 10 } });
  await isIn(0);
  expect(await shown()).toEqual(["HomeOld mill", "Tavern", ""]);
  // Taking the word out of one row and putting it into the other are two undo steps.
  await press("Control+z Control+z");
  expect(await shown()).toEqual(["Old mill", "Tavern", "Home"]);

  // Saves in between, pastes a list from elsewhere, and moves a row up twice.
  await press("Control+s");
  await expect.poll(written).toEqual([
    ["Old mill", says("to Mill")],
    ["Tavern", says("to Inn")],
    ["Home", says("to Home")],
  ]);
  await press("ArrowDown End");
  // insertText enters everything at once, without key presses, much like a paste. Each line break
  // starts a row: after "Home" come "Sea" and "Hills", five rows in all.
  await keyboard.insertText("\nSea\nHills");
  await isIn(4);
  // With too many choices, the error is visible without scrolling.
  await keyboard.insertText("\n6\n7\n8\n9\n10\n11\n12\n13");
  await fields.first().focus();
  await press("Control+Enter");
  const limit = page.getByText("A prompt has at most 12 choices.");
  // elementFromPoint returns the topmost element at a point, or null outside the window. The
  // comparison thus fails if the error is scrolled out of view or covered.
  const isOnTop = (element: Element) => {
    const { left, top } = element.getBoundingClientRect();
    return document.elementFromPoint(left + 5, top + 5) === element;
  };
  await expect.poll(() => limit.evaluate(isOnTop)).toBe(true);
  await press("Control+z");
  await page.getByRole("button", { name: "Move choice 3 up" }).focus();
  // The focus must move along with the row: "Home" goes from third to second to first. If the
  // focus stayed at the third row, the second Enter would move "Tavern" up and restore the old
  // order.
  await press("Enter Enter");
  expect(await shown()).toEqual(["Home", "Old mill", "Tavern", "Sea", "Hills"]);

  // Backspace in an empty row deletes the row, unless its choice has commands, which aren't visible here.
  await fields.last().focus();
  // "Hills" was added in this dialog and has no commands, so the second Backspace removes its row.
  await press("Control+a Backspace Backspace");
  await isIn(3);
  // Escape and "Cancel" ask before discarding the changes; the test declines.
  await press("Escape");
  await page.getByRole("button", { name: "Cancel" }).click();
  await fields.nth(1).focus();
  // "Old mill" still has its commands, so its row stays, empty. Confirming then reports an error
  // until the row is removed with its button.
  await press("Control+a Backspace Backspace");
  expect(await shown()).toEqual(["Home", "", "Tavern", "Sea"]);
  await press("Control+Enter");
  await page.getByRole("alert").waitFor();
  await page.getByRole("button", { name: "Remove choice 2" }).click();
  await isIn(1);
  // After a long text was typed, the field shows its start again.
  await keyboard.insertText(" by the harbor".repeat(9));
  await press("Tab");
  expect(await fields.nth(1).evaluate(({ scrollLeft }) => scrollLeft)).toBe(0);
  // Takes back the long text, so that "Tavern" is what gets saved.
  await press("Control+z");
  await press("Control+Enter");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await press("Control+s");
  // The moved and renamed choices kept their commands. "Sea" was added to an existing prompt and
  // has none.
  await expect.poll(written).toEqual([
    ["Home", says("to Home")],
    ["Tavern", says("to Inn")],
    ["Sea", []],
  ]);
});

/** Opens the Event Editor in a project whose first event has these commands. Returns the project's folder. */
async function openCommands(
  opened: Editor,
  commands: EventCommand[],
  ownItems: string[] = [],
): Promise<string> {
  const project = createMapProject();
  const [meadow, village] = project.maps;
  const elder = village!.events[0]!;
  // Replaces the events of the first map with a single one: a copy of the other map's first event,
  // with just its first page and the given commands.
  meadow!.events = [{ ...elder, pages: [{ ...elder.pages[0]!, commands }] }];
  const [item] = project.database.items;
  // Copies a complete item and changes just its id, so the added records have every field an item
  // needs.
  project.database.items.push(...ownItems.map((id) => ({ ...item!, id })));
  const root = await writeMapProject(project);
  await openProjectFolder(opened, root);
  await opened.page.getByRole("button", { name: "Event Editor", exact: true }).click();
  return root;
}

/**
 * Waits for a list such as "a B .C": lowercase letters are selected commands, and the period precedes the current
 * one.
 */
function shows(page: Page, wanted: string): Promise<void> {
  const rows = page.getByRole("tree", { name: "Commands" }).getByRole("treeitem");
  // Runs inside the page, so it can use only its argument and what the browser provides, no
  // variables of this file.
  const read = (all: Element[]) =>
    all.map((row) => {
      const text = row.querySelector("strong")!.textContent;
      const isTicked = row.getAttribute("aria-selected") === "true";
      // Case stands for the selection, so the texts must be capital letters: a ticked and current
      // "B" becomes ".b".
      return `${row.classList.contains("current") ? "." : ""}${isTicked ? text.toLowerCase() : text}`;
    });
  // Compares the whole line, so a missing, extra or misplaced row fails too. It polls because the
  // list may change a moment after the key press.
  return expect.poll(async () => (await rows.evaluateAll(read)).join(" ")).toBe(wanted);
}

/**
 * Returns the rows as they are now, without waiting, and an empty array if there are none. Poll it
 * after a change that may take a moment to appear.
 */
function writtenCommands(page: Page): Promise<string[]> {
  return page.getByRole("tree", { name: "Commands" }).locator("strong").allTextContents();
}
