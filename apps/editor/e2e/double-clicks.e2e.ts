/*
 * Drives the real editor through a sequence of tests about hasty input: double clicks, held keys,
 * shaky drags and missed releases. The tests share one editor window, one project and one list of
 * questions, and they run in the order written. The first test goes through the wizard, then
 * writes and opens the project with the Ferryman event that later tests look for at cell 30, 12.
 * After a test, the cleanup undoes its steps and returns to the Meadow map, so the next one starts
 * with an empty undo history. Presses whose timing matters go through `pressInTime`, which sets
 * their timestamps; the others use Playwright's own mouse and keyboard.
 */
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Locator, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, meadowCell, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { FRAME_WIDTH, stroke } from "./paint-stroke";

const LINES = Array.from({ length: 40 }, (_, line) => `Line ${line + 1}.`);

let editor: Editor;
let page: Page;
/**
 * Collects the messages of native dialogs. Tests that expect a question take it out with
 * `splice(0)`, because others later expect this list to be empty.
 */
const questions: string[] = [];

beforeAll(async () => {
  const parent = await mkdtemp(join(tmpdir(), "halvane-hasty-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  page = editor.page;
  // Once a listener exists, Playwright leaves the answer to it, and the page stays blocked until
  // there is one. Dismissing means "no", so the map or event in question survives for the
  // following tests.
  page.on("dialog", (question) => {
    questions.push(question.message());
    void question.dismiss();
  });
});
// `editor` is still undefined if the launch failed.
afterAll(() => editor?.kill());
afterEach(async () => {
  // `count` answers at once, whereas `isEnabled` would wait for a missing button until it times
  // out.
  if ((await undo().count()) === 0) return;
  // Tests that expect the plain title "Undo" rely on this emptied history. It also takes back
  // changes such as a renamed event, which later tests look up by its old name.
  while (await undo().isEnabled()) await undo().click();
  // This name matches as a substring and can fit several buttons, so `first` avoids Playwright's
  // error about ambiguous locators.
  await page.getByRole("button", { name: "Meadow" }).first().click();
});

/**
 * The helpers are functions because `page` is assigned only in `beforeAll`. The exact name keeps
 * "Delete" from also matching "Delete rule".
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const dialog = () => page.getByRole("dialog");
const undo = () => button("Undo");
/**
 * Reads the title once, without waiting for a change: "Undo: Paint tile" after a stroke, plain
 * "Undo" when there is nothing to undo. Wrap it in `expect.poll` where the step may arrive late.
 */
const lastEdit = () => undo().getAttribute("title");
const focused = () => page.locator(":focus");

/** Returns the current center of an element. Call it right before each click, because elements can move. */
async function placeOf(element: Locator) {
  // The box is null for an invisible element, and the next line would then throw. Its coordinates
  // are relative to the viewport, as `page.mouse` expects.
  const box = (await element.boundingBox())!;
  return [box.x + box.width / 2, box.y + box.height / 2] as const;
}

/**
 * Whole numbers are the centers of cells, so row 11 reaches from 10.5 to 11.5. Fractions reach
 * other points of a cell: 11.44 is still in row 11, just above row 12.
 */
const cellPlace = (x: number, y: number) => meadowCell(page, x, y);

/**
 * The time counts from the start of the sequence, not from the press before.
 */
type Press = [x: number, y: number, milliseconds: number];

/**
 * Timestamp of the latest press, in seconds. It can be ahead of the real clock, because presses
 * are sent without waiting. If a sequence sent at second 100 ends with a press at 2640 ms, that
 * press is stamped 103.64, and the next sequence starts at 104.64 or later, even if the clock
 * reads only 100.5.
 */
let lastPressAt = 0;

/** Sends clicks with their own timestamps, so that the speed of the machine doesn't matter. */
async function pressInTime(...presses: Press[]) {
  // Playwright's mouse can't set timestamps, so the events go through the DevTools protocol, which
  // needs a Chromium page.
  const mouse = await page.context().newCDPSession(page);
  // Late enough that these clicks can't form a double click with earlier ones, even on a fast machine.
  const start = Math.max(Date.now() / 1000, lastPressAt) + 1;
  for (const [index, [x, y, milliseconds]] of presses.entries()) {
    // `clickCount` rises through the whole sequence, whatever the distance or the pause between
    // presses. The protocol takes timestamps in seconds, hence the division.
    const press = {
      x,
      y,
      button: "left",
      clickCount: index + 1,
      timestamp: start + milliseconds / 1000,
    } as const;
    lastPressAt = press.timestamp;
    // The properties after the spread override those in `press`, so the pointer arrives without a
    // button. Move, press and release share one timestamp.
    await mouse.send("Input.dispatchMouseEvent", { ...press, type: "mouseMoved", button: "none" });
    // `buttons` is a bit mask of what is held during the event: 1 is the left button, and 0 after
    // the release is none.
    await mouse.send("Input.dispatchMouseEvent", { ...press, type: "mousePressed", buttons: 1 });
    await mouse.send("Input.dispatchMouseEvent", { ...press, type: "mouseReleased", buttons: 0 });
  }
}

/** Undoes all steps with this name and returns their number. */
async function undoAll(step: string) {
  // Stops at the first step with a different name, so earlier work stays. With three "Paint tile"
  // steps above a "Fill map" step it returns 3, and with another step on top it returns 0.
  let steps = 0;
  for (; (await lastEdit()) === `Undo: ${step}`; steps += 1) await undo().click();
  return steps;
}

/**
 * Measures once and sends both clicks to that point. The second one therefore hits whatever is
 * there after the first has closed or moved the element. Unlike a locator's `dblclick`, it doesn't
 * scroll the element into view first.
 */
const doubleClick = async (element: Locator) => page.mouse.dblclick(...(await placeOf(element)));

const commands = () => page.getByRole("tree", { name: "Commands" });

async function openFerryman() {
  // Expects the Ferryman to be the event that the editor shows. Waiting for its first line ensures
  // that the commands are there.
  await openTool(page, "Event Editor");
  await commands().getByText("Line 1.").waitFor();
}

it("moves the wizard by one step on a double click, and returns to the step with an invalid number", async () => {
  await page.getByText("Create New Project").click();
  await button("Browse").click();
  // If both clicks counted, the wizard would be past the "Display" heading that the next line
  // waits for.
  await doubleClick(button("Continue"));
  await dialog().getByRole("heading", { name: "Display" }).waitFor();
  await dialog().getByLabel("Width").fill("12");
  await button("Back").click();
  // The alert has to appear together with the text that was typed before, so the field must have
  // kept "12" while another step was shown.
  await button("Continue").click();
  await dialog().getByRole("alert").waitFor();
  expect(await dialog().getByLabel("Width").inputValue()).toBe("12");
  await button("Back").click();
  // The wizard doesn't ask for the sample's display size, so the invalid width doesn't matter.
  await dialog().getByLabel("Project template").selectOption("tobble-sample");
  await button("Continue").click();
  await button("Continue").click();
  await button("Create Project").waitFor();
  await button("Cancel").click();

  const project = createMapProject();
  const [meadow, village] = project.maps;
  // The Ferryman is a copy of the second map's first event, which supplies the fields that aren't
  // replaced below.
  const elder = village!.events[0]!;
  const lines = LINES.map((text) => ({ type: "showText" as const, speaker: "", text }));
  const pages = [{ ...elder.pages[0]!, commands: lines }];
  // Replaces the events of the Meadow map, so the Ferryman is the only one there. Later tests
  // depend on its cell, and the test that scrolls the command list depends on its forty lines.
  meadow!.events = [{ ...elder, name: "Ferryman", x: 30, y: 12, pages }];
  await openProjectFolder(editor, await writeMapProject(project));
});

it("closes a menu when the map is clicked, without painting there", async () => {
  await button("Edit").click();
  await page.getByRole("menu").waitFor();
  await page.mouse.click(...(await cellPlace(4, 4)));
  await page.getByRole("menu").waitFor({ state: "detached" });
  expect(await undo().isEnabled()).toBe(false);
  // The click that closed the menu must not use up the next one: this click in another cell
  // paints, and exactly one step results.
  await page.mouse.click(...(await cellPlace(12, 8)));
  await expect.poll(() => undoAll("Paint tile")).toBe(1);
});

it("doesn't paint with the second click of a double click that closes a dialog", async () => {
  const chooseAbout = async () => {
    await button("Help").click();
    await page.getByRole("menuitem", { name: "About Halvane" }).click();
  };
  // Choosing a search result closes the dialog too, without a button made for closing.
  const search = async () => {
    await page.keyboard.press("Control+k");
    await page.keyboard.type("meadow");
  };
  const closers: [() => Promise<void>, Locator][] = [
    [() => button("Create Map").click(), dialog().getByRole("button", { name: "Cancel" })],
    [chooseAbout, dialog().getByRole("button", { name: "Close" })],
    [search, dialog().getByRole("button", { name: "Meadow" }).first()],
  ];
  for (const [open, closer] of closers) {
    await open();
    // When the first click has removed the dialog, the second one lands on what was behind it. The
    // title must still be plain "Undo" afterwards.
    await doubleClick(closer);
    await dialog().waitFor({ state: "detached" });
    expect(await lastEdit()).toBe("Undo");
  }
  // Two clicks in two places both count.
  await button("Create Map").click();
  await page.mouse.click(...(await placeOf(dialog().getByRole("button", { name: "Cancel" }))));
  await page.mouse.click(...(await cellPlace(5, 5)));
  expect(await lastEdit()).toBe("Undo: Paint tile");
});

it("paints each of several quick strokes, but places only one stamp and fills only one area with a double click", async () => {
  await page.getByTitle("Tile 1", { exact: true }).click();
  const [left, above] = await cellPlace(10, 5);
  const [right, below] = await cellPlace(11, 6);
  // The middle between cells 10, 5 and 11, 6 is the corner where four cells meet. The three
  // presses are at most 3 pixels apart in each direction, yet they hit the cells 10, 5, then 11,
  // 5, then 10, 6. A pencil has to paint all three, while the same presses with Stamp or Fill
  // count as one hasty click.
  const x = (left + right) / 2;
  const y = (above + below) / 2;
  const strokes: Press[] = [
    [x - 2, y - 2, 0],
    [x + 1, y - 2, 60],
    [x - 2, y + 1, 200],
  ];
  await pressInTime(...strokes);
  expect(await undoAll("Paint tile")).toBe(3);
  await button("Stamp").click();
  await pressInTime(...strokes);
  expect(await undoAll("Place Shrine stamp")).toBe(1);
  await button("Fill").click();
  await pressInTime(...strokes);
  expect(await undoAll("Fill map")).toBe(1);
  // Undoing doesn't bring back the previous tool, so a test that switches tools on the map selects
  // the pencil again for the next one.
  await button("Pencil").click();
});

it("doesn't paint on Alt+click, which picks colors in drawing programs", async () => {
  await page.keyboard.down("Alt");
  await page.mouse.click(...(await cellPlace(10, 5)));
  await page.keyboard.up("Alt");
  // The hint shows that the click has been handled, so the title read afterwards isn't read too
  // early.
  await page.getByText("To pick a tile, press I and click it.").waitFor();
  expect(await lastEdit()).toBe("Undo");
});

it("keeps Tab inside a dialog that has lost the focus, and restores the focus after a click outside", async () => {
  await button("Create Map").click();
  // `and` matches only an element that satisfies both locators, so this waits until the name field
  // has the focus.
  await dialog().getByLabel("Name").and(focused()).waitFor();
  await focused().evaluate((field: HTMLElement) => field.blur());
  await page.keyboard.press("Tab");
  await dialog().locator(":focus").waitFor();
  // A point near the left edge of the window, outside the dialog. The window has to be more than
  // 890 pixels high.
  await page.mouse.click(5, 890);
  await dialog().waitFor({ state: "detached" });
  await button("Create Map").and(focused()).waitFor();
});

it("creates only one map while Enter is held", async () => {
  await button("Create Map").focus();
  // Fast typists press the next key before releasing the last one.
  await page.keyboard.down("Enter");
  await page.keyboard.press("H");
  await page.keyboard.up("Enter");
  await page.keyboard.type("arbour");
  // Repeated `down` calls without an `up` act like a held key: the first is a fresh press, the
  // other five are automatic repeats. The first creates the map, and the repeats must neither
  // reopen the dialog nor create a second "Harbour".
  for (let repeat = 0; repeat < 6; repeat += 1) await page.keyboard.down("Enter");
  await page.keyboard.up("Enter");
  await page.getByRole("tab", { name: "Harbour" }).waitFor();
  expect([await dialog().count(), await button("Harbour").count()]).toEqual([0, 1]);
});

it("asks before deleting a map only once Enter is released, so that the held key can't confirm", async () => {
  await button("Delete Slime Cave").focus();
  for (let repeat = 0; repeat < 3; repeat += 1) await page.keyboard.down("Enter");
  expect(questions).toEqual([]);
  await page.keyboard.up("Enter");
  // `splice(0)` empties the list while reading it. A second question that came later would stay
  // there and fail a later test that expects none.
  await expect.poll(() => questions.splice(0)).toHaveLength(1);
});

it("stops painting even if the editor misses the release of the mouse button", async () => {
  await page.mouse.move(...(await cellPlace(5, 5)));
  await page.mouse.down();
  const mouse = await page.context().newCDPSession(page);
  // These moves report that no button is held, although Playwright's mouse is still down, just as
  // if the release had happened out of the editor's sight.
  for (const column of [10, 15]) {
    const [x, y] = await cellPlace(column, 5);
    await mouse.send("Input.dispatchMouseEvent", { type: "mouseMoved", x, y, buttons: 0 });
  }
  await expect.poll(lastEdit).toBe("Undo: Paint tile");
  // Resets Playwright's own mouse state; otherwise its later moves would still report a held
  // button.
  await page.mouse.up();
});

it.each(["Control+z", "Escape"])(
  "cancels an unfinished rectangle with %s, without undoing earlier steps",
  async (key) => {
    // Puts a step into the history. If Control+Z undid it instead of just cancelling the
    // rectangle, the title would be plain "Undo".
    await page.mouse.click(...(await cellPlace(5, 5)));
    await button("Rectangle").click();
    await page.mouse.move(...(await cellPlace(10, 5)));
    await page.mouse.down();
    await page.mouse.move(...(await cellPlace(14, 8)));
    await page.keyboard.press(key);
    await page.mouse.up();
    expect(await lastEdit()).toBe("Undo: Paint tile");
    await button("Pencil").click();
  },
);

it("doesn't move an event that is selected with a shaky hand while the inspector shifts the map", async () => {
  await button("Inspect").click();
  const [x, y] = await cellPlace(30, 12);
  // The border between the cells 30 and 31. The press is 1 pixel left of it and the release 1
  // pixel right of it, so a movement of 2 pixels changes the cell.
  const border = (x + (await cellPlace(31, 12))[0]) / 2;
  await page.mouse.move(border - 1, y);
  await page.mouse.down();
  await page.mouse.move(border + 1, y);
  await page.mouse.up();
  const name = page.getByRole("complementary", { name: "Inspector" }).getByLabel("Name");
  await expect.poll(() => name.inputValue()).toBe("Ferryman");
  await button("Toggle inspector").click();
  // Waits until the map is back where it was measured. The double click at the old coordinates
  // then opens the event only if it is still in cell 30, 12.
  await expect.poll(() => cellPlace(30, 12)).toEqual([x, y]);
  await page.mouse.dblclick(x, y);
  await commands().getByText("Line 1.").waitFor();
  expect(await lastEdit()).toBe("Undo");
  await page.getByRole("tab", { name: "Meadow" }).click();
  await button("Pencil").click();
});

it("moves an event by its head and opens it with a double click there, without painting", async () => {
  const backToMap = () => page.getByRole("tab", { name: "Meadow" }).click();
  const redo = () => button("Redo").getAttribute("title");
  // Painting and undoing leaves one step to redo. A new edit would discard it, so the title "Redo:
  // Paint tile" below shows that no tool has changed the map.
  await page.mouse.click(...(await cellPlace(5, 5)));
  await undo().click();
  for (const tool of ["Pencil", "Eraser", "Fill", "Stamp", "Select", "Pick", "Inspect"]) {
    await button(tool).click();
    await page.mouse.dblclick(...(await cellPlace(30, 11.44)));
    await commands().getByText("Line 1.").waitFor();
    // The tool's name is part of the comparison so that a failure tells which tool it was.
    expect([tool, await lastEdit(), await redo()]).toEqual([tool, "Undo", "Redo: Paint tile"]);
    await backToMap();
    expect(await button(tool).getAttribute("aria-pressed")).toBe("true");
  }
  await page.keyboard.press("v");
  // Presses at the first place and then visits the whole way, with intermediate moves, before
  // releasing.
  const drag = async (...way: [number, number][]) => {
    await page.mouse.move(...(await cellPlace(...way[0]!)));
    await page.mouse.down();
    for (const place of way) await page.mouse.move(...(await cellPlace(...place)), { steps: 3 });
    await page.mouse.up();
  };
  // The head is grabbed in row 11, one row above the event's own cell, and that distance is kept.
  // Moving the pointer by 6 columns and 4 rows takes the event from 30, 12 to 24, 16, although the
  // pointer ends in row 15.
  await drag([30, 11.44], [25, 15.44], [24, 15.44]);
  expect(await page.locator(".map-status").textContent()).toContain("x 24, y 16");
  // Dragging from an empty cell must add no step: another "Move event" would make the count 2, and
  // a different step on top would make it 0.
  await drag([5, 5], [8, 8]);
  expect(await undoAll("Move event")).toBe(1);
  // A click beside the character's head creates a new event in the cell above the character.
  await page.mouse.click(...(await cellPlace(29.55, 10.55)));
  await page.getByRole("tab", { name: "Event Editor", selected: true }).waitFor();
  expect(await lastEdit()).toBe("Undo: Place map event");
  await backToMap();
  await button("Pencil").click();
});

it("pastes an event behind the head of another character, but beside the copied one", async () => {
  await button("Inspect").click();
  await page.mouse.click(...(await cellPlace(30, 12)));
  const inspector = page.getByRole("complementary", { name: "Inspector" });
  await inspector.getByLabel("Name").waitFor();
  await page.keyboard.press("Control+c");
  // Pastes at the pointer, which has either just moved there or clicked there, and returns the
  // position that the inspector shows, such as "25 15".
  const pasteAt = async (x: number, y: number, point: "move" | "click" = "move") => {
    await page.mouse[point](...(await cellPlace(x, y)));
    await page.keyboard.press("Control+v");
    const place = ["Tile X", "Tile Y"].map((label) => inspector.getByLabel(label).inputValue());
    return (await Promise.all(place)).join(" ");
  };
  expect(await pasteAt(25, 15)).toBe("25 15");
  // This point is on the head of the event just pasted at 25, 15, but it belongs to the free cell
  // 25, 14. The undo afterwards frees that cell, so that the same paste can be tried without a
  // click.
  expect(await pasteAt(25, 14.44, "click")).toBe("25 14");
  await undo().click();
  expect(await pasteAt(25, 14.44)).toBe("25 14");
  // Over the head of the copied event itself, the copy goes to the cell on its right instead of
  // the one above.
  expect(await pasteAt(30, 11.44)).toBe("31 12");
  // Four events were pasted and one was already undone.
  expect(await undoAll("Paste event")).toBe(3);
  await button("Pencil").click();
});

it("keeps an event's new name when a later double click hits no event or pans the map", async () => {
  await page.mouse.click(...(await cellPlace(5, 5)));
  await button("Inspect").click();
  const place = await cellPlace(30, 12);
  await page.mouse.click(...place);
  const name = page.getByRole("complementary", { name: "Inspector" }).getByLabel("Name");
  await name.fill("Boatman");
  await button("Fit map").click();
  const { x, y, width, height } = (await page.locator(".map-viewport").boundingBox())!;
  // A point just above the lower edge of the viewport, away from the event now that the whole map
  // is fitted.
  await page.mouse.dblclick(x + width / 2, y + height - 20);
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.keyboard.down(" ");
  await page.mouse.dblclick(x + width / 2, y + height / 2);
  await page.keyboard.up(" ");
  expect(await name.inputValue()).toBe("Boatman");
  expect(await page.getByRole("tab", { name: "Meadow", selected: true }).count()).toBe(1);
  await button("Pencil").click();
});

it("doesn't press a button in the event editor with the double click that opens it from the map, and names the event", async () => {
  // The event editor replaces the map after the first click, so the second one lands inside it.
  // Different rows try different parts of that screen.
  for (const y of [6, 9, 12, 15, 18]) {
    await page.keyboard.press("v");
    await page.mouse.dblclick(...(await cellPlace(36, y)));
    await page.getByRole("tab", { name: "Event Editor", selected: true }).waitFor();
    expect(await lastEdit()).toBe("Undo: Place map event");
    await page.getByRole("tab", { name: "Meadow" }).click();
  }
  await openTool(page, "Event Editor");
  // Measured in the event editor but pressed on the map, so the second press falls exactly on
  // "Cut" once the editor has opened. The name field must keep the focus nevertheless, since the
  // typed text goes there without a click.
  const disabledButton = await placeOf(button("Cut"));
  await page.getByRole("tab", { name: "Meadow" }).click();
  await page.keyboard.press("v");
  await pressInTime([...disabledButton, 0], [...disabledButton, 200]);
  await page.keyboard.type("Ferry");
  expect(await page.getByLabel("Event name").inputValue()).toBe("Ferry");
  await page.getByRole("tab", { name: "Meadow" }).click();
  await button("Pencil").click();
});

it("deletes one row with a double click, and two with two separate clicks", async () => {
  await openFerryman();
  const rowOf = (line: number) => commands().getByRole("treeitem", { name: `Line ${line}.` });
  const deleteIn = (line: number) => rowOf(line).getByRole("button", { name: "Delete command" });
  const place = await placeOf(deleteIn(3));
  await page.mouse.dblclick(...place);
  await rowOf(3).waitFor({ state: "detached" });
  expect(await rowOf(4).count()).toBe(1);
  await page.mouse.click(...place);
  await page.mouse.click(...place);
  await rowOf(5).waitFor({ state: "detached" });
  expect(await rowOf(4).count()).toBe(0);
});

it("copies and adds one record with a double click, and two with two separate clicks; closes a tab with every fast click", async () => {
  await openTool(page, "Database");
  const copies = page.getByRole("listbox").getByRole("option", { name: / Copy/ });
  const [x, y] = await placeOf(button("Duplicate"));
  await pressInTime([x, y, 0], [x, y, 150]);
  await expect.poll(() => copies.count()).toBe(1);
  // Both sequences carry a `clickCount` of 2, so the time is what tells them apart. Presses 150 ms
  // apart make one copy, presses 400 ms apart make two, which gives 3 in total.
  await pressInTime([x, y, 0], [x, y, 400]);
  await expect.poll(() => copies.count()).toBe(3);
  await doubleClick(button("Create entry"));
  expect(await undoAll("Create database entry")).toBe(1);
  for (const tool of ["Plugins", "Sprite & Animation Studio", "Character Studio"]) await openTool(page, tool);
  const tabs = page.getByRole("tablist", { name: "Open editors" }).getByRole("tab");
  const before = await tabs.allInnerTexts();
  // Closing "Plugins" moves the next tab's close button under the pointer, so the second click
  // closes "Sprite & Animation Studio" as well.
  await doubleClick(button("Close Plugins"));
  expect(await tabs.allInnerTexts()).toEqual(before.filter((title) => !/Plugins|Sprite/.test(title)));
});

it("deletes one frame or rule with a double click, and more with further clicks", async () => {
  const deleteWith = async (deletes: Locator, step: string) => {
    const [x, y] = await placeOf(deletes.first());
    await pressInTime([x, y, 0], [x, y, 150]);
    expect(await undoAll(step)).toBe(1);
    // Three of these five presses, 160 ms apart, have to count. If following another press closely
    // were enough to be ignored, the result would be 1.
    await pressInTime(...[2000, 2160, 2320, 2480, 2640].map((at): Press => [x, y, at]));
    expect(await undoAll(step)).toBe(3);
  };
  await openTool(page, "Sprite & Animation Studio");
  // The buttons are pressed with the keyboard, so these quick repetitions aren't mouse double
  // clicks.
  for (let frame = 0; frame < 6; frame += 1) await button("＋ Frame").press("Enter");
  await deleteWith(button("Delete"), "Delete frame");
  await page.getByRole("button", { name: "Actors" }).first().click();
  for (let rule = 0; rule < 6; rule += 1) await button("Add rule").press("Enter");
  // The presses go to fixed coordinates and don't scroll by themselves.
  await button("Delete rule").first().scrollIntoViewIfNeeded();
  await deleteWith(button("Delete rule"), "Delete party rule");
});

it("fills one area, picks one color and flips a sheet once with a shaky double click", async () => {
  await openTool(page, "Sprite & Animation Studio");
  await button("Paint pixels").click();
  const color = page.getByLabel("Colour", { exact: true });
  await color.fill("#00ff00");
  await stroke(page, [5, 1], [5, 2]);
  await color.fill("#ff0000");
  await button("Fill").click();
  const { x, y, width } = (await page.getByRole("img", { name: "Pixel canvas" }).boundingBox())!;
  const zoom = width / FRAME_WIDTH;
  // The left edge of pixel column 5 and the middle of pixel row 1. One screen pixel to the left is
  // outside the green stroke, and one to the right is on it.
  const [border, row] = [x + 5 * zoom, y + 1.5 * zoom];
  await pressInTime([border - 1, row, 0], [border + 1, row, 120]);
  await button("Pick").click();
  // The first press picks the green of the stroke. The second would pick the red that has just
  // been filled in beside it, and green also shows that the shaky fill spared the stroke.
  await pressInTime([border + 1, row, 0], [border - 1, row, 120]);
  expect(await color.inputValue()).toBe("#00ff00");
  const flip = await placeOf(button("Flip ↔"));
  await pressInTime([...flip, 0], [...flip, 150]);
  const undoPaint = page.locator("[data-action=paint-undo]");
  // Three steps must exist, or a click here would wait in vain for the button to become enabled.
  // The check below rules out a fourth.
  for (const _step of ["flip", "fill", "stroke"]) await undoPaint.click();
  expect(await undoPaint.isDisabled()).toBe(true);

  // Quick clicks on the same place of two frames fill both.
  await page.getByRole("button", { name: /^Walk/ }).click();
  await button("Pencil").click();
  const frameButton = (number: number) => page.getByRole("button", { name: new RegExp(`^Frame ${number},`) });
  for (const frame of [1, 2]) {
    await frameButton(frame).click();
    await stroke(page, [5, 1], [5, 2]);
  }
  await color.fill("#ff0000");
  await button("Fill").click();
  const firstFrame = await placeOf(frameButton(1));
  // The second frame is open after the loop, so the first press fills it. The next one switches to
  // frame 1, and the third fills there at the same point only 300 ms after the first. Two strokes
  // and two fills make the 4 steps.
  await pressInTime([border + 1, row, 0], [...firstFrame, 150], [border + 1, row, 300]);
  let steps = 0;
  for (; await undoPaint.isEnabled(); steps += 1) await undoPaint.click();
  expect(steps).toBe(4);

  // A line ends where the button was released, even if the mouse moves on.
  const canvas = page.getByRole("img", { name: "Pixel canvas" });
  const picture = () => canvas.evaluate((element) => (element as HTMLCanvasElement).toDataURL());
  const before = await picture();
  await button("Line").click();
  const { mouse } = page;
  await mouse.move(x + 5, y + 5);
  await mouse.down();
  // The three calls are sent without waiting for each other, so the last move can follow the
  // release before the editor has finished with it. One undo must then restore the picture
  // exactly.
  await Promise.all([mouse.move(x + 40, y + 5), mouse.up(), mouse.move(x + 60, y + 60)]);
  await undoPaint.click();
  await expect.poll(picture).toBe(before);
  await button("Close painting").click();
});

it("keeps the focus in a list whose buttons are clicked, and the clicked row under the pointer", async () => {
  await openFerryman();
  // Matches only while the list itself has the focus, not one of its rows or buttons. The
  // shortcuts below are sent without clicking the list first.
  const list = commands().and(focused());
  const tickOf = (line: number) => page.getByLabel(`Select command ${line}`, { exact: true });
  await tickOf(2).click();
  await button("Cut").click();
  await list.waitFor();
  await page.keyboard.press("Control+v");
  await commands().getByText("Line 2.").waitFor();
  await tickOf(3).click();
  await page
    .getByRole("toolbar", { name: "Command clipboard" })
    .getByRole("button", { name: "Clear" })
    .click();
  await page.keyboard.press("Delete");
  expect(await lastEdit()).toBe("Undo: Delete event command");

  // Finds the last row that is fully visible, because lower rows may be cut off or covered by the preview.
  const scroller = page.locator(".command-rows");
  await scroller.evaluate((rows) => rows.scrollBy({ top: 100 }));
  const { y, height } = (await scroller.boundingBox())!;
  const lastInSight = async () => {
    const ticks = await page.getByRole("checkbox", { name: /^Select command/ }).all();
    const boxes = await Promise.all(ticks.map(async (tick) => ({ tick, box: (await tick.boundingBox())! })));
    // The ticks come in document order, so this is the lowest one whose bottom edge is above that
    // of the scrolling area.
    return boxes.findLast(({ box }) => box.y + box.height < y + height)!;
  };
  const { tick, box } = await lastInSight();
  // Clicks the lower left part of the checkbox. The double click below reuses the old box, so the
  // rows have to stay in place after the selection.
  await page.mouse.click(box.x + 3, box.y + box.height - 2);
  expect(await tick.isChecked()).toBe(true);
  await page.mouse.dblclick(box.x + 200, box.y + 5);
  await page.getByRole("dialog", { name: "Edit Event Command" }).waitFor();
  await page.keyboard.press("Escape");
  await button("Close Preview").click();
  await list.waitFor();
});

it("ignores Delete while the selected event isn't visible", async () => {
  await openFerryman();
  await openTool(page, "Common Events");
  // Takes the focus out of any field, so that Delete reaches the editor's shortcuts rather than a
  // text.
  await focused().evaluate((element: HTMLElement) => element.blur());
  await page.keyboard.press("Delete");
  await button("Edit").click();
  expect(await page.getByRole("menuitem", { name: "Delete Selected Event" }).isDisabled()).toBe(true);
  await page.keyboard.press("Escape");
  expect(questions).toEqual([]);
});

it("asks before deleting the event that was clicked on the map, and deletes a command only once one is selected", async () => {
  await page.getByTitle("Event (V)").click();
  await page.mouse.click(...(await cellPlace(30, 12)));
  await commands().and(focused()).waitFor();
  // No command is selected yet, so cutting must change nothing; the loop below still finds the
  // plain title "Undo".
  await page.keyboard.press("Control+x");
  for (const key of ["Delete", "Backspace"]) {
    await page.keyboard.press(key);
    // The question is dismissed, so the event still exists when the second key asks again.
    await expect.poll(() => questions.splice(0)).toEqual(['Delete event "Ferryman"?']);
    expect(await lastEdit()).toBe("Undo");
  }
  // Selects a command, after which the same key deletes that command instead of asking about the
  // event.
  await page.keyboard.press("ArrowDown");
  await page.keyboard.press("Backspace");
  expect(await lastEdit()).toBe("Undo: Delete event command");
});

it("undoes dragging a widget, even right after a field was used, and cancels the drag on Escape", async () => {
  await openTool(page, "GUI Editor");
  const widget = page.locator(".gui-canvas").getByRole("button", { name: "Health" });
  await widget.click();
  // Puts the focus into a field, where Control+Z could otherwise be taken as undoing text. The
  // place is measured afterwards, in case selecting the widget has shifted the layout.
  await page.getByLabel("X", { exact: true }).click();
  const before = await placeOf(widget);
  await page.mouse.move(...before);
  await page.mouse.down();
  await page.mouse.move(before[0] + 40, before[1] + 30, { steps: 3 });
  await page.mouse.up();
  expect(await placeOf(widget)).not.toEqual(before);
  await page.keyboard.press("Control+z");
  expect([await placeOf(widget), await lastEdit()]).toEqual([before, "Undo"]);

  await page.mouse.move(...before);
  await page.mouse.down();
  await page.mouse.move(before[0] + 40, before[1] + 30, { steps: 3 });
  await page.keyboard.press("Escape");
  // The button is still held after Escape, so this move checks that the cancelled drag doesn't
  // resume.
  await page.mouse.move(before[0] + 50, before[1] + 40);
  await page.mouse.up();
  expect([await placeOf(widget), await lastEdit()]).toEqual([before, "Undo"]);
});

it("adds a widget that is dragged from the palette, unless Escape cancels the drag", async () => {
  await openTool(page, "GUI Editor");
  const widgets = page.locator(".gui-canvas").getByRole("button");
  const before = await widgets.count();
  const drag = async () => {
    await page.mouse.move(...(await placeOf(button("panel"))));
    await page.mouse.down();
    await page.mouse.move(...(await placeOf(page.locator(".gui-canvas"))), { steps: 4 });
  };
  // The first drag is cancelled and the second is completed, so one widget is added. If the
  // release after Escape still dropped the first, there would be two.
  await drag();
  await page.keyboard.press("Escape");
  await page.mouse.up();
  await drag();
  await page.mouse.up();
  await expect.poll(() => widgets.count()).toBe(before + 1);
});
