/*
 * Checks in one running editor how undo and redo by keyboard and by button treat typed text, and
 * which project steps remain afterwards. Most tests type into the inspector's fields, undo, and
 * compare the fields or the title of the Undo button with what they expect. All edits are undone
 * before each test, but the active tool, open panels and the zoom carry over, so tests that change
 * these often set them back at their end. The event Ferryman serves as a probe: it sits near the
 * far corner of the map, so a search for it shows whether cropped parts have come back.
 */
import type { Dialog, Page } from "playwright-core";
import { afterAll, beforeAll, beforeEach, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, meadowCell, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";

let editor: Editor;
let page: Page;

beforeAll(async () => {
  const project = createMapProject(40, 30);
  const [meadow, village] = project.maps;
  // Cell (35, 25) is outside the map as soon as the width drops to 15 or the height to 22, the
  // smaller sizes used below.
  meadow!.events = [{ ...village!.events[0]!, name: "Ferryman", x: 35, y: 25 }];
  editor = await launchEditor();
  page = editor.page;
  await openProjectFolder(editor, await writeMapProject(project));
  // Opens the inspector, which holds the fields for the map's name and size. Most tests expect it
  // to be open.
  await page.getByRole("button", { name: "Toggle inspector" }).click();
});
afterAll(() => editor?.kill());
beforeEach(undoEverything);

/**
 * Without the exact match, "Width" would also find labels that contain the word, such as "Tile
 * width".
 */
const field = (name: string) => page.getByLabel(name, { exact: true });

/**
 * Replaces the old text key by key, so the editor sees the states in between: typing 15 passes
 * through 1.
 */
async function type(name: string, text: string) {
  await field(name).click();
  await field(name).selectText();
  await page.keyboard.type(text);
}

/** Presses each key often enough to use up the browser's own undo history. */
async function press(...keys: string[]) {
  // Repeats a key four times before going on to the next one. The surplus presses are part of the
  // test: once the field has nothing left to undo, they mustn't reach older project steps.
  for (const key of keys.flatMap((key) => [key, key, key, key])) await page.keyboard.press(key);
}

async function undoEverything() {
  const undo = page.getByRole("button", { name: "Undo", exact: true });
  // Uses the button instead of the keyboard, so the result doesn't depend on which field has the
  // focus.
  while (await undo.isEnabled()) await undo.click();
}

const shown = async () => ({
  name: await field("Map name").inputValue(),
  size: [await field("Width").inputValue(), await field("Height").inputValue()].join(" × "),
});

/** Waits until the search finds the event at the far end of the map, or no longer finds it. */
async function expectFerryman(isThere: boolean) {
  await page.keyboard.press("Control+k");
  await page.keyboard.type("ferry");
  const results = page.getByRole("region", { name: "Search results" });
  await results
    .getByText(isThere ? "Ferryman" : "No matches.")
    .first()
    .waitFor();
  await page.keyboard.press("Escape");
}

it("undoes typing only in the field that has the focus", async () => {
  await type("Width", "15");
  await type("Height", "22");
  // The focus is in Height, so all four presses together may undo just that field. The width typed
  // before has to stay 15.
  await press("Control+z");
  expect(await shown()).toEqual({ name: "Meadow", size: "15 × 30" });
  await press("Control+y");
  expect(await shown()).toEqual({ name: "Meadow", size: "15 × 22" });
  await undoEverything();
  expect(await shown()).toEqual({ name: "Meadow", size: "40 × 30" });
  await expectFerryman(true);
});

it("undoes a number typed in full-width digits", async () => {
  await field("Width").click();
  await field("Width").selectText();
  // Inserts the text without key events, and the field has to read it as 15. Afterwards a single
  // undo has to leave no project step behind.
  await page.keyboard.insertText("１５");
  expect((await shown()).size).toBe("15 × 30");
  await press("Control+z");
  expect((await shown()).size).toBe("40 × 30");
  expect(await page.getByRole("button", { name: "Undo", exact: true }).isEnabled()).toBe(false);
});

it("undoes a word typed with an input method in one step", async () => {
  const keyboard = await page.context().newCDPSession(page);
  await field("Map name").click();
  await field("Map name").selectText();
  // Each string is the whole word as composed so far, from the first letter to the converted word,
  // with the caret at its end. These six updates and the final insertion have to count as one
  // step.
  for (const text of ["y", "や", "やk", "やく", "やくそう", "薬草"]) {
    const end = { selectionStart: text.length, selectionEnd: text.length };
    await keyboard.send("Input.imeSetComposition", { text, ...end });
  }
  await keyboard.send("Input.insertText", { text: "薬草" });
  expect((await shown()).name).toBe("薬草");
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  expect((await shown()).name).toBe("Meadow");
});

it("reports events removed by a smaller map size only once the whole number is typed", async () => {
  const lost = page.getByText('The event "Ferryman" was deleted with part of Meadow.');
  // Starts with a larger size, which removes nothing. Clicking the Pencil takes the focus out of
  // the field and so completes the number.
  await type("Width", "45");
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  await type("Width", "15");
  // The 1 and the 15 are both too narrow for the event, but the field still has the focus, so
  // there must be no report yet.
  expect(await lost.count()).toBe(0);
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  await lost.first().waitFor();
});

it("keeps the whole map if a size is left unfinished, and says why", async () => {
  // A width of 1 is below the minimum of 4. Leaving the field has to bring back 40 instead of
  // resizing the map to 1 or 4.
  await type("Width", "1");
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  await page
    .getByText("Maps are at least 4 × 4 cells, so the width of Meadow is still 40.")
    .first()
    .waitFor();
  expect((await shown()).size).toBe("40 × 30");
  await expectFerryman(true);
});

it.each<[string, () => Promise<void>]>([
  ["the same field, later", () => field("Width").click()],
  ["another field", () => type("Map name", "Meadow")],
  [
    "the same field, after it was hidden",
    async () => {
      await page.getByRole("button", { name: "Toggle inspector" }).click();
      await field("Width").waitFor({ state: "detached" });
      await page.getByRole("button", { name: "Toggle inspector" }).click();
      await field("Width").click();
    },
  ],
  ["a dialog", () => page.getByRole("button", { name: "Create Map" }).click()],
])("never resizes a map by undoing in %s", async (_, goThere) => {
  await type("Width", "15");
  // Completes the new width. From now on it is a project step, which undoing inside a field
  // mustn't touch.
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  await goThere();
  await press("Control+z", "Control+y", "Control+Shift+z", "Control+z");
  // Closes the dialog in the case that opens one. In the other cases there is no dialog, and the
  // wait ends at once.
  await page.keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  expect(await shown()).toEqual({ name: "Meadow", size: "15 × 30" });
  await undoEverything();
  expect(await shown()).toEqual({ name: "Meadow", size: "40 × 30" });
  await expectFerryman(true);
});

/**
 * Undoes typing until the field has this name again. Browsers split typing into two undo steps after a longer pause.
 */
async function undoUntil(name: string) {
  // Polling calls this until the name fits, so every further try undoes one more step.
  const undoOnce = async () => {
    await page.keyboard.press("Control+z");
    return field("Map name").inputValue();
  };
  await expect.poll(undoOnce).toBe(name);
}

/**
 * The title names the step that would be undone next, such as "Undo: Rename map", and is just
 * "Undo" if there is none.
 */
const lastStep = () => page.getByRole("button", { name: "Undo", exact: true }).getAttribute("title");

it.each<[string, () => Promise<void>]>([
  ["Tab", () => page.keyboard.press("Tab")],
  ["a click outside", () => page.getByRole("button", { name: "Pencil", exact: true }).click()],
  ["typing in another field", () => type("Height", "31")],
])("removes undone typing from the history when the field is left by %s", async (_, leave) => {
  await type("Width", "41");
  await type("Map name", "Moor");
  await page.keyboard.press("Home");
  await page.keyboard.type("Dark ");
  await undoUntil("Moor");
  // Undoes the rest of the typing in the name field. The rename has to leave the history with it,
  // which makes the resize the newest step, and the redo below has to bring it back.
  await press("Control+z");
  expect(await lastStep()).toBe("Undo: Resize map");
  await page.keyboard.press("Control+y");
  expect(await lastStep()).toBe("Undo: Rename map");
  await press("Control+z");
  await leave();
  // With the rename gone, this click undoes a change of the map's size. If an empty rename were
  // left in the history, the click would be spent on it.
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  expect((await shown()).name).toBe("Meadow");
  await undoEverything();
  expect(await shown()).toEqual({ name: "Meadow", size: "40 × 30" });
});

it("undoes changes made with arrow keys while a field has the focus", async () => {
  await type("Width", "41");
  await page.keyboard.press("ArrowUp");
  await page.keyboard.press("ArrowUp");
  expect((await shown()).size).toBe("43 × 30");
  // One undo has to take back the typed 41 and both arrow steps together, from 43 to 40.
  await page.keyboard.press("Control+z");
  expect((await shown()).size).toBe("40 × 30");

  const combat = page.getByRole("combobox", { name: /^Combat mode/ });
  const before = await combat.inputValue();
  // A select has no undo history of its own in the browser, so Ctrl+Z has to undo the project step
  // even while it has the focus.
  await combat.focus();
  await page.keyboard.press("ArrowDown");
  await expect.poll(() => combat.inputValue()).not.toBe(before);
  await page.keyboard.press("Control+z");
  expect(await combat.inputValue()).toBe(before);
});

it.each<[string, () => Promise<void>]>([
  [
    "a playtest",
    async () => {
      await page.keyboard.press("F6");
      // Waits until the game runs, because only then does F8 end a playtest that has really taken
      // the focus from the field.
      await page.getByRole("dialog").locator("[data-runtime-status=running]").waitFor();
      await page.keyboard.press("F8");
    },
  ],
  ["a search", () => expectFerryman(true)],
  [
    "a menu",
    async () => {
      await page.getByRole("button", { name: "File", exact: true }).click();
      await page.getByRole("menu").waitFor();
      await page.keyboard.press("Escape");
    },
  ],
])("undoes typing and arrow-key changes from before %s", async (_, lookThere) => {
  await type("Width", "41");
  await lookThere();
  // No click comes before this key, so undo has to work with whatever focus the detour has left
  // behind. The second half checks the same for a step from 40 to 41 by arrow key.
  await page.keyboard.press("Control+z");
  expect((await shown()).size).toBe("40 × 30");
  await page.keyboard.press("ArrowUp");
  await lookThere();
  await page.keyboard.press("Control+z");
  expect((await shown()).size).toBe("40 × 30");
});

it("keeps an undo step for each letter that stays in a field", async () => {
  await type("Map name", "Moor");
  await page.keyboard.press("Home");
  await page.keyboard.type("Dark ");
  await undoUntil("Moor");
  await page.keyboard.press("Tab");
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  // The letters of "Moor" are still separate steps, so one undo removes just the last one. The
  // undone "Dark " mustn't come back or take up a step.
  expect((await shown()).name).toBe("Moo");
});

it("undoes all repeats of a held key in one step", async () => {
  await type("Map name", "Moorland");
  // Pressing a key that is already down counts as a repeat. The first press deletes the "d" as a
  // step of its own, and the three repeats form another, so one undo gives "Moorlan" and not
  // "Moorland".
  for (let press = 0; press < 4; press++) await page.keyboard.down("Backspace");
  await page.keyboard.up("Backspace");
  expect((await shown()).name).toBe("Moor");
  await page.keyboard.press("Tab");
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  expect((await shown()).name).toBe("Moorlan");
});

it("undoes one drag of a slider in one step", async () => {
  await page.getByRole("button", { name: "Layers & settings" }).click();
  await page.getByRole("button", { name: "Lighting" }).click();
  // The label contains the value, so this locator finds the slider only at 0 %. Waiting for it
  // after the undo therefore checks that the value is back.
  const slider = page.getByLabel("Darkness (0%)");
  await slider.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await slider.boundingBox())!;
  // Picks a color. The press on the slider closes the picker and applies the color, as a step of its own.
  const color = page.getByLabel("Ambient colour");
  await color.evaluate((input: HTMLInputElement) => {
    input.value = "#123456";
    input.dispatchEvent(new Event("input", { bubbles: true }));
  });
  // Presses near the left end, where the handle is at 0 %, and drags to the middle in five moves.
  // These have to be one step, so a single undo returns to 0 % and leaves the color alone.
  await page.mouse.move(x + height / 2, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + width / 2, y + height / 2, { steps: 5 });
  await page.mouse.up();
  await page.getByLabel("Darkness (50%)").waitFor();
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await slider.waitFor();
  expect(await color.inputValue()).toBe("#123456");
  // Closes the panel again, because later tests open it with the same button.
  await page.getByRole("button", { name: "Layers & settings" }).click();
});

it("restores cropped parts of the map when the author types a larger size again", async () => {
  // Both smaller sizes cut off the event. Typing the old sizes has to bring it back without any
  // undo.
  await type("Width", "15");
  await type("Height", "22");
  await type("Width", "40");
  await type("Height", "30");
  await expectFerryman(true);
});

it("restores a text that was deleted in one step, even if the field was empty before", async () => {
  await page.getByRole("button", { name: "Create Map" }).click();
  const name = page.getByRole("dialog").getByRole("textbox").first();
  // Starts from an empty field and leaves it once, so that "Harbour" is typed in a new visit to
  // the field.
  await name.fill("");
  await page.keyboard.press("Tab");
  await name.click();
  await page.keyboard.type("Harbour");
  await page.keyboard.press("Control+a");
  await page.keyboard.press("Delete");
  expect(await name.inputValue()).toBe("");
  // One press has to restore the whole word. The four presses after it have to end at the empty
  // text, and a single redo has to bring back the word as a whole.
  await page.keyboard.press("Control+z");
  expect(await name.inputValue()).toBe("Harbour");
  await press("Control+z");
  expect(await name.inputValue()).toBe("");
  await page.keyboard.press("Control+y");
  expect(await name.inputValue()).toBe("Harbour");
  await page.keyboard.press("Escape");
});

it("cancels the word in an input method with Escape, but not the dialog", async () => {
  const inputMethod = await page.context().newCDPSession(page);
  await page.getByRole("button", { name: "Create Map" }).click();
  const dialog = page.getByRole("dialog");
  const name = dialog.getByRole("textbox").first();
  await name.fill("Harbour");
  await inputMethod.send("Input.imeSetComposition", { text: "みな", selectionStart: 2, selectionEnd: 2 });
  // The first Escape belongs to the input method and mustn't close the dialog. The text inserted
  // next has to follow "Harbour", with nothing left of the unfinished word.
  await page.keyboard.press("Escape");
  expect(await dialog.count()).toBe(1);
  await inputMethod.send("Input.insertText", { text: "港" });
  expect(await name.inputValue()).toBe("Harbour港");
  // The author switches to another window and back.
  await page.keyboard.press("Home");
  await name.evaluate((input) => {
    input.blur();
    input.focus();
  });
  await page.keyboard.type("Old ");
  expect(await name.inputValue()).toBe("Old Harbour港");
  // No word is being composed now, so this Escape has to close the dialog. It would fail if the
  // editor still believed in an open composition after the focus had left and returned.
  await page.keyboard.press("Escape");
  await dialog.waitFor({ state: "detached" });
});

it("types a space that an input method has seen and ignored", async () => {
  const keyboard = await page.context().newCDPSession(page);
  await field("Map name").click();
  await page.keyboard.press("End");
  // Key code 229 is what browsers report for a key that an input method handles. The character
  // arrives in a separate event, so the editor mustn't block the space because of the first one.
  await keyboard.send("Input.dispatchKeyEvent", {
    type: "rawKeyDown",
    key: "Process",
    windowsVirtualKeyCode: 229,
  });
  await keyboard.send("Input.dispatchKeyEvent", { type: "char", key: " ", text: " " });
  expect(await field("Map name").inputValue()).toMatch(/\S $/);
});

it("saves with Ctrl+S while an input method composes a word, without ending the word", async () => {
  const inputMethod = await page.context().newCDPSession(page);
  await field("Map name").click();
  await page.keyboard.press("Control+a");
  await inputMethod.send("Input.imeSetComposition", { text: "하", selectionStart: 1, selectionEnd: 1 });
  // The asterisk shows that the unfinished syllable already counts as an unsaved change. Saving
  // before that would test nothing.
  await page.getByRole("button", { name: "Save*", exact: true }).waitFor();
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  // Replaces the syllable that is still being composed. If saving had ended the composition, the
  // field would contain both syllables.
  await inputMethod.send("Input.insertText", { text: "한" });
  expect(await field("Map name").inputValue()).toBe("한");
});

it("opens the search once while its keys are held", async () => {
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  await page.keyboard.down("ControlOrMeta");
  // Calling `down` again without `up` sends repeats of the held key, and these mustn't open
  // further dialogs.
  for (let pressed = 0; pressed < 4; pressed += 1) await page.keyboard.down("k");
  await page.keyboard.up("k");
  await page.keyboard.up("ControlOrMeta");
  expect(await page.getByRole("dialog", { name: "Find anything" }).count()).toBe(1);
  await page.keyboard.press("Escape");
});

it("undoes a typed text in a few steps, even with several lines", async () => {
  await page.getByRole("button", { name: "Event Editor", exact: true }).click();
  await page.getByRole("button", { name: "Add Command" }).click();
  const text = page.getByRole("dialog").locator("textarea").first();
  await page.keyboard.type("Mind the step.");
  await page.keyboard.press("Enter");
  await page.keyboard.type("It is loose.");
  // Four presses have to be enough for both lines, so the steps must be larger than single
  // letters. The same number of redos has to restore the text with its line break.
  await press("Control+z");
  expect(await text.inputValue()).toBe("");
  await press("Control+y");
  expect(await text.inputValue()).toBe("Mind the step.\nIt is loose.");
  // The last syllable is still being composed, as usual in Korean.
  const inputMethod = await page.context().newCDPSession(page);
  await inputMethod.send("Input.imeSetComposition", { text: "요", selectionStart: 1, selectionEnd: 1 });
  // Confirms the dialog while the syllable is unfinished. It has to be part of the saved text all
  // the same.
  await page.keyboard.press("Control+Enter");
  await page.getByRole("tree", { name: "Commands" }).getByText("It is loose.요").waitFor();
});

it("reports undone steps to users and screen readers while another tool is open", async () => {
  const showsMessage = (text: string) =>
    page.getByRole("log", { name: "Latest output" }).getByText(text, { exact: true }).waitFor();
  await page.getByRole("tab", { name: "Meadow" }).click();
  // This test picks no tool itself. The click paints a tile because the Pencil is still active
  // from the search test above.
  await page.getByLabel("Meadow tile map").click();
  await openTool(page, "Sprite & Animation Studio");
  await page.keyboard.press("Control+z");
  await showsMessage("Undone: Paint tile (Meadow)");
  await page.keyboard.press("Control+y");
  await showsMessage("Redone: Paint tile (Meadow)");
});

it("scrolls to an undone edit that is out of sight, but not to one that is visible", async () => {
  const place = async () => {
    const { x, y } = (await page.getByLabel("Meadow tile map").boundingBox())!;
    return { x, y };
  };
  await page.getByRole("tab", { name: "Meadow" }).click();
  await page.getByLabel("Map zoom").fill("3");
  const viewport = page.locator(".map-viewport");
  // The browser limits the position to the scrollable range, so 2000 stands for as far right as
  // possible.
  const scrollTo = (left: number) => viewport.evaluate((view, x) => view.scrollTo(x, 0), left);
  await scrollTo(0);
  await viewport.click({ position: { x: 150, y: 150 } });
  const besideEdit = await place();
  await scrollTo(2000);
  // In the same place on the screen, this could be the second half of a double click.
  await viewport.click({ position: { x: 350, y: 150 } });
  const farAway = await place();
  // Undoes the second edit, which is in view, so the map mustn't move. The first edit is then the
  // next step to undo, far to the left.
  await page.keyboard.press("Control+z");
  expect(await lastStep()).toBe("Undo: Paint tile");
  expect(await place()).toEqual(farAway);
  // While the mouse button is held, the map stays in place.
  await viewport.hover({ position: { x: 250, y: 250 } });
  await page.mouse.down();
  for (const key of ["Control+z", "Control+z"]) await page.keyboard.press(key);
  expect(await lastStep()).toBe("Undo");
  expect(await place()).toEqual(farAway);
  await page.mouse.up();
  // Scrolls away before each key, so the edit is out of sight both times. Redo and undo have to
  // return to the position from which it was painted.
  for (const key of ["Control+y", "Control+z"]) {
    await scrollTo(2000);
    await page.keyboard.press(key);
    await expect.poll(place).toEqual(besideEdit);
  }
  await page.getByRole("button", { name: "Fit map" }).click();
});

it("scrolls to the event after undoing a change of its position, but not while the position is typed", async () => {
  const viewport = page.locator(".map-viewport");
  const scrollTo = (left: number) => viewport.evaluate((view, x) => view.scrollTo(x, 2000), left);
  const place = () => viewport.evaluate((view) => view.scrollLeft);
  await page.getByRole("button", { name: "Inspect", exact: true }).click();
  // Selects the Ferryman, whose position the inspector then shows. The click has to come before
  // zooming in, while the cell is still on the screen.
  await page.mouse.click(...(await meadowCell(page, 35, 25)));
  await page.getByLabel("Map zoom").fill("3");
  await scrollTo(2000);
  // Reads the position back because the browser may have limited the requested 2000.
  const besideEvent = await place();
  // The event jumps to column 1 and then to 12 while the digits are typed. Following it would move
  // the map under the author's hands.
  await type("Tile X", "12");
  expect(await place()).toBe(besideEvent);
  await scrollTo(650);
  // Undoes the second digit: the event is in column 1 again.
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await expect.poll(place).toBe(0);
  await page.getByRole("button", { name: "Fit map" }).click();
  // The test of the tool options below paints with a click and doesn't choose a tool first.
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
});

it("undoes creating an event while its name has the focus", async () => {
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "Create event", exact: true }).click();
  expect(await lastStep()).toBe("Undo: Create event");
  // Nothing has been typed into the name yet, so Ctrl+Z has to go on to the project step and
  // remove the event.
  await page.keyboard.press("Control+z");
  expect(await lastStep()).toBe("Undo");
});

it("deletes a word in the name of a new event, not the event", async () => {
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "Create event", exact: true }).click();
  const questions: string[] = [];
  // Notes any question from the browser and dismisses it, since an open one would block the page.
  // The list must stay empty: a question would mean that the shortcut had reached the event
  // itself.
  const answer = (question: Dialog) => {
    questions.push(question.message());
    void question.dismiss();
  };
  page.on("dialog", answer);
  await page.keyboard.press("Control+Delete");
  expect(await field("Event name").inputValue()).toBe("");
  page.off("dialog", answer);
  expect(questions).toEqual([]);
});

it("doesn't undo project changes while the field of a tool option has the focus", async () => {
  await page.getByRole("tab", { name: "Meadow" }).click();
  await page.getByLabel("Meadow tile map").click();
  await page.getByRole("button", { name: "Fill", exact: true }).click();
  await page.getByRole("button", { name: "Layers & settings" }).click();
  await page.getByRole("button", { name: "Tool options", expanded: false }).click();
  await field("Fill tolerance").focus();
  await page.keyboard.press("ArrowUp");
  // The tolerance belongs to the tool and isn't a project change. The painted tile therefore has
  // to remain the newest step.
  await page.keyboard.press("Control+z");
  expect(await lastStep()).toBe("Undo: Paint tile");
  await page.getByRole("button", { name: "Layers & settings" }).click();
});

it("resizes a map only to a size that was typed for it", async () => {
  await page.getByRole("tab", { name: "Meadow" }).click();
  await page.getByRole("button", { name: "Layers & settings" }).click();
  await page.getByRole("button", { name: "Map", exact: true, expanded: false }).last().click();
  const typed = (side: string) => page.locator(`[data-field="map-${side}"]`);
  const resize = page.getByRole("button", { name: "Resize", exact: true });
  await typed("width").fill("30");
  await resize.click();
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  // The field has to follow the undone map and show 40, not keep the 30 that was typed before.
  expect(await typed("width").inputValue()).toBe("40");
  // This width is typed for Meadow but not applied. After switching to the village and changing
  // just the height, the result has to be the village's own 12 × 11 and not 30 × 11.
  await typed("width").fill("30");
  await page.getByRole("button", { name: "Willow Village" }).first().click();
  await page.getByLabel("Willow Village tile map").waitFor();
  await typed("height").fill("11");
  await page.keyboard.press("Enter");
  await page.getByText("12 × 11 tiles").waitFor();
});

it("sets a typed value for several tiles, even if the first one already has it, and restores each on undo", async () => {
  await openTool(page, "Tileset Editor");
  const names = () =>
    page
      .getByRole("button", { name: /^Tile [01]:/ })
      .evaluateAll((tiles) => tiles.map((tile) => tile.getAttribute("aria-label")));
  // Waits until both tiles are listed. Their labels differ at least in the number, so the set then
  // has two entries.
  await expect.poll(async () => new Set(await names()).size).toBe(2);
  const own = await names();
  const [first] = own;
  await page.getByRole("button", { name: /^Tile 0:/ }).click();
  await page.getByRole("button", { name: /^Tile 1:/ }).click({ modifiers: ["ControlOrMeta"] });

  await type("Name", "Moss");
  expect(await names()).toEqual(["Tile 0: Moss", "Tile 1: Moss"]);
  // Undoing one typed name has to give each tile its own old name back, not the first tile's name
  // to both.
  await press("Control+z");
  expect(await names()).toEqual(own);
  await press("Control+y");
  expect(await names()).toEqual(["Tile 0: Moss", "Tile 1: Moss"]);
  await press("Control+z");
  expect(await lastStep()).toBe("Undo");

  await field("Name").selectText();
  // Cuts off the prefix and inserts the first tile's own name. Nothing changes for that tile, but
  // the second one still has to receive the name.
  await page.keyboard.insertText(first!.slice("Tile 0: ".length));
  expect(await names()).toEqual([first, first?.replace("Tile 0", "Tile 1")]);
  await press("Control+z");
  expect(await names()).toEqual(own);
});

it("undoes a typed tile width in one step, not digit by digit", async () => {
  await openTool(page, "Tileset Editor");
  const before = await field("Tile width").inputValue();
  await type("Tile width", "48");
  await page.keyboard.press("Tab");
  expect(await field("Tile width").inputValue()).toBe("48");
  const undo = page.getByRole("button", { name: "Undo", exact: true });
  // Typing 48 passes through 4, which mustn't become a step. One click has to restore the old
  // width and leave nothing more to undo.
  await undo.click();
  expect(await field("Tile width").inputValue()).toBe(before);
  expect(await undo.isDisabled()).toBe(true);
});
