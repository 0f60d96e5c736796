/*
 * Checks that the editor brings authors back to where they were, with the same event, page,
 * record, zoom, scroll position or focus, after they visit other tools and maps or close a tab.
 * One editor and one prepared project serve the whole run. The tests depend on their order: they
 * click tabs that earlier tests opened, and added events and pages stay in the project. The setup
 * also breaks some references on purpose, which fills the list of issues that later tests work
 * with. Most tests note a state, go elsewhere, come back and compare.
 */
import type { Locator, Page } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { chooseFromMenu } from "./choose-from-menu";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, meadowCell, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";

/** The number of copied sheets. Each copy causes an issue, so the list of issues has to scroll. */
const COPIES = 30;

/**
 * Assigned once in `beforeAll` and shared by the tests below, which therefore can't run on their
 * own or in parallel.
 */
let editor: Editor;
let page: Page;
let events: Locator;
let pages: Locator;

beforeAll(async () => {
  const project = createMapProject();
  const [elder] = project.maps[1]!.events;
  // Sixty numbered lines make an event that has to scroll, and the numbers tell which command is
  // selected.
  const lines = Array.from({ length: 60 }, (_, line) => ({
    type: "comment" as const,
    text: `Line ${line + 1}.`,
  }));
  // Placed at column 30 and row 20 and appended last, so that `events.last()` finds an event far
  // from the others when the views of the map are tested.
  const chronicle = { ...elder!, id: "event-chronicle", name: "Chronicle", x: 30, y: 20 };
  chronicle.pages = [{ ...elder!.pages[0]!, commands: lines }];
  project.maps[0]!.events = [...project.maps[1]!.events, chronicle];
  const sheet = project.assets.find(({ metadata }) => metadata.role === "sprite-sheet")!;
  project.assets.push({ ...sheet, id: "asset-uncut", name: "Uncut sheet" });
  for (let copy = 1; copy <= COPIES; copy += 1) {
    project.assets.push({ ...sheet, id: `asset-copy-${copy}`, name: `Copy ${copy}` });
  }
  // Skills with their own timing have more fields.
  project.database.skills[0]!.executionMode = "skill";
  // This and the following broken references each belong to a different kind of record. The test
  // of the list of issues opens some of them by name.
  project.database.actors[0]!.skillIds.push("skill-gone");
  project.database.actors[1]!.shadowAssetId = "asset-gone";
  project.database.quests[0]!.rewardItemIds.push("item-gone");
  project.commonEvents.push({
    ...project.commonEvents[0]!,
    id: "common-last",
    name: "Last rites",
    commands: [
      {
        type: "conditional",
        condition: { type: "switch", switchId: "switch-gone", value: true },
        thenCommands: [],
        elseCommands: [],
      },
    ],
  });
  editor = await launchEditor();
  page = editor.page;
  // Locators are looked up anew at each use, so they can be created before the project is open,
  // and they follow whichever map is current.
  events = page.getByRole("complementary", { name: "Map events" }).locator(".event-entry");
  pages = page.getByRole("navigation", { name: "Event pages" }).locator(".event-page-tab");
  // The project is written only now, since changes to the object after this point wouldn't reach
  // the folder.
  await openProjectFolder(editor, await writeMapProject(project));
});
afterAll(() => editor?.kill());

/**
 * Needs a tab that is already open, as it clicks in the tab bar and opens nothing by itself.
 */
const tab = (name: string) => page.getByRole("tab", { name, exact: true }).click();

const addPage = () => page.getByRole("button", { name: "Add event page" }).click();

/** The event and page shown in the event editor. */
const written = async () => [
  await page.getByLabel("Event name").inputValue(),
  await pages.and(page.locator("[aria-current=true]")).textContent(),
];

/**
 * Tests the middle of the control. If another element covers that point, or it lies outside the
 * window, `elementFromPoint` returns something else or null, and `contains` gives false for both.
 */
const isInSight = (control: Locator) =>
  control.evaluate((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  });

it("reopens the event and the page that the author was editing", async () => {
  await openTool(page, "Event Editor");
  await events.nth(1).click();
  const name = await page.getByLabel("Event name").inputValue();
  await addPage();
  // The name was read before, so only the page's label is taken here. It identifies the new page
  // in the comparisons below.
  const [, addedPage] = await written();

  await openTool(page, "Database");
  await page.getByRole("option").first().click();
  await tab("Event Editor");
  expect(await written()).toEqual([name, addedPage]);

  await openTool(page, "Database");
  // Undoing from the Database takes back the added page while the Event Editor is hidden. The
  // remembered page no longer exists on return, so another page of the same event has to be shown.
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await tab("Event Editor");
  const [sameName, otherPage] = await written();
  expect(sameName).toBe(name);
  expect(otherPage).not.toBe(addedPage);
});

it("reopens the last event and page of each map", async () => {
  const chooseMap = (name: string) =>
    page.getByRole("complementary", { name: "Project" }).getByRole("button", { name, exact: true }).click();
  await tab("Event Editor");
  await events.nth(1).click();
  // The added page makes the remembered state differ from what a freshly opened event would show.
  await addPage();
  const ofMeadow = await written();
  await chooseMap("Willow Village");
  await tab("Event Editor");
  await events.nth(2).click();
  const ofVillage = await written();
  await chooseMap("Slime Cave");
  await openTool(page, "Event Editor");
  // Selecting an event on a third map ensures that the memory is kept per map. A single memory for
  // the whole project would now hold this event and fail both comparisons below.
  await events.nth(1).click();

  await tab("Meadow");
  await tab("Event Editor");
  expect(await written()).toEqual(ofMeadow);
  await tab("Willow Village");
  await openTool(page, "Event Editor");
  expect(await written()).toEqual(ofVillage);
  // The following tests expect Meadow to be the current map.
  await tab("Meadow");
});

it("keeps the edited event open while Map Properties are shown", async () => {
  await tab("Event Editor");
  await events.nth(1).click();
  await addPage();
  const left = await written();
  await chooseFromMenu(page, "Map", "Map Properties");
  const inspector = page.getByRole("complementary", { name: "Inspector" });
  // Waits until the inspector really shows the map's properties, since the event has to survive
  // exactly this change.
  await expect.poll(() => inspector.getByLabel("Map name").inputValue()).toBe("Meadow");
  await tab("Event Editor");
  expect(await written()).toEqual(left);
});

it("restores the event that was last selected or edited, not one that was only visible", async () => {
  const comeBack = async () => {
    await openTool(page, "Database");
    await tab("Event Editor");
    return (await written())[0];
  };
  const deleteAndUndo = async () => {
    // The handler has to be in place before the click, because Playwright dismisses dialogs that
    // have no listener, and the event would then not be deleted. `once` keeps it from answering
    // later dialogs.
    page.once("dialog", (question) => question.accept());
    await page.getByRole("button", { name: "Delete", exact: true }).click();
    // After the deletion the first event becomes visible without having been selected. The undo
    // then brings the deleted one back.
    await expect.poll(async () => (await written())[0]).toBe(first);
    await page.getByRole("button", { name: "Undo", exact: true }).click();
  };
  await tab("Event Editor");
  await events.nth(0).click();
  const [first] = await written();
  await events.nth(1).click();
  const [second] = await written();
  expect(second).not.toBe(first);

  await deleteAndUndo();
  // The second event was the last one clicked. The first was merely on show in between, so it must
  // not be the one that is reopened.
  expect(await comeBack()).toBe(second);

  await deleteAndUndo();
  // Typing a name counts as editing, so from here on the event in the form is the one to return
  // to.
  await page.getByLabel("Event name").fill("Gatekeeper");
  expect(await comeBack()).toBe("Gatekeeper");
});

it("restores each map's view, layer and selected event", async () => {
  const openMap = (name: string) =>
    page.getByRole("complementary", { name: "Project" }).getByRole("button", { name, exact: true }).click();
  const layers = page.getByRole("complementary", { name: "Layers & settings" });
  const current = layers.locator("[aria-current=true]");
  const place = () => page.getByLabel("Meadow tile map").boundingBox();
  await tab("Meadow");
  await page.getByRole("button", { name: "Layers & settings" }).click();
  // The size before zooming is the reference for the check that the mouse wheel enlarges the map.
  const fitted = (await place())!;
  await page.mouse.move(...(await meadowCell(page, 30, 20)));
  await page.mouse.wheel(0, -100);
  await expect.poll(async () => (await place())!.width).toBeGreaterThan(fitted.width);
  await page.getByLabel("Map zoom").fill("3");
  await layers.getByRole("button", { name: "Details", exact: true }).click();
  const left = await place();

  await openMap("Willow Village");
  await page.getByLabel("Willow Village tile map").waitFor();
  await openMap("Meadow");
  // The box contains position and size, so equality covers both the scroll position and the zoom.
  // Polling allows for a view that is restored only after the map is drawn.
  await expect.poll(place).toEqual(left);
  expect(await current.textContent()).toBe("Details");
  await openTool(page, "Database");
  await tab("Meadow");
  await expect.poll(place).toEqual(left);
  expect(await current.textContent()).toBe("Details");

  await layers.getByRole("button", { name: "Add tile layer" }).click();
  await page.keyboard.type("Ivy");
  await page.keyboard.press("Enter");
  // Enter has ended the naming, so "r" must act as a shortcut. If the name field still had the
  // focus, the layer would be called "Ivyr".
  await page.keyboard.press("r");
  expect(await current.textContent()).toBe("Ivy");
  await page.keyboard.press("b");
  await layers.getByRole("button", { name: "Delete layer" }).click();
  // The deleted layer was the current one, so another layer has to take its place.
  expect(await current.textContent()).toBe("Ground");
  await page.getByRole("button", { name: "Layers & settings" }).click();

  await tab("Event Editor");
  // The far event comes first and the near one second, so the view has to move in both directions.
  for (const event of [events.last(), events.first()]) {
    await event.click();
    await tab("Meadow");
    const outline = page.locator(".map-selection");
    await expect
      .poll(() =>
        outline.evaluate((element) => {
          const { left, top, right, bottom } = element.getBoundingClientRect();
          const inSight = (x: number, y: number) =>
            element.closest(".map-viewport")!.contains(document.elementFromPoint(x, y));
          // Checks two opposite corners, 2 pixels inside the outline. A selection that is cut off
          // on one side fails, which a test of its middle alone wouldn't notice.
          return inSight(left + 2, top + 2) && inSight(right - 2, bottom - 2);
        }),
      )
      .toBe(true);
    await tab("Event Editor");
  }
  // An event that was far away is shown with its surroundings.
  await events.last().click();
  await tab("Meadow");
  const distanceToMiddle = () =>
    page.locator(".map-selection").evaluate((element) => {
      const event = element.getBoundingClientRect();
      const view = element.closest(".map-viewport")!.getBoundingClientRect();
      const middle = ({ left, width }: DOMRect) => left + width / 2;
      // The distance is a share of the view's width, so the limit below fits windows of different
      // sizes. In a view 800 pixels wide, 0.1 allows 80 pixels.
      return Math.abs(middle(event) - middle(view)) / view.width;
    });
  await expect.poll(distanceToMiddle).toBeLessThan(0.1);
  await tab("Event Editor");
  await events.first().click();
  await tab("Meadow");

  // The scroll bars that appear with this map make the view narrower. The map must not scroll to the selected event.
  await page.locator(".map-viewport").evaluate((viewport) => {
    const event = viewport.querySelector(".map-selection")!.getBoundingClientRect();
    // Scrolls until the middle of the event lies on the left edge of the view, so that half of it
    // is hidden. With the event at 500, 40 wide, and the view at 300, the map scrolls by 500 + 20
    // - 300 = 220.
    viewport.scrollLeft += event.left + event.width / 2 - viewport.getBoundingClientRect().left;
  });
  const besideEvent = await place();
  for (const name of ["Willow Village", "Meadow"]) {
    await tab(name);
    await page.getByLabel(`${name} tile map`).waitFor();
    // Two nested animation frames let the page finish a layout and react to it. A comparison right
    // away could miss a scroll that happens one frame later.
    await page.evaluate(
      () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))),
    );
  }
  expect(await place()).toEqual(besideEvent);
  // Brings the whole map back into view, since later tests click on its cells.
  await page.getByRole("button", { name: "Fit map" }).click();
});

it("keeps the palette's scroll position while other tools are used, and scrolls to a picked tile", async () => {
  const tool = (name: string) =>
    page.getByRole("toolbar", { name: "Map tools" }).getByRole("button", { name, exact: true }).click();
  const tiles = page.locator(".tile-grid");
  const selected = tiles.locator(".tile-button[aria-pressed=true]");
  const scrollTop = () => tiles.evaluate((list) => list.scrollTop);
  await tab("Meadow");
  await tool("Pencil");
  await page.getByLabel("Individual terrain joins").check();
  await tiles.hover();
  await page.mouse.wheel(0, 900);
  // The exact value matters, as the checks below compare against 900. It also shows that the list
  // is long enough to scroll that far.
  await expect.poll(scrollTop).toBe(900);
  for (const other of ["Stamp", "Terrain", "Region"]) {
    await tool(other);
    await tool("Pencil");
    // The tool's name is passed as a message, so a failure tells which of the three tools lost the
    // position.
    expect(await scrollTop(), other).toBe(900);
  }
  // Clicking a tile that is only partly visible doesn't scroll the list.
  const box = (await tiles.boundingBox())!;
  await page.mouse.click(box.x + 40, box.y + box.height - 3);
  expect(await scrollTop()).toBe(900);

  // This search would hide a picked tile that doesn't match it. Picking has to clear the search
  // before it can show the tile.
  await page.getByLabel("Search tiles").fill("Stone");
  await tool("Pick");
  await page.mouse.click(...(await meadowCell(page, 20, 20)));
  expect(await page.getByLabel("Search tiles").inputValue()).toBe("");
  await selected.waitFor();
  const tile = (await selected.boundingBox())!;
  // Top and bottom are both compared with the list's box, so the picked tile has to be completely
  // visible and not just touch the edge.
  expect(tile.y).toBeGreaterThanOrEqual(box.y);
  expect(tile.y + tile.height).toBeLessThanOrEqual(box.y + box.height);

  // The selection has to remain visible when the individual joins are hidden again.
  await page.getByLabel("Individual terrain joins").uncheck();
  await selected.waitFor();

  // A search for a tile without edges doesn't hide the terrain brushes.
  await page.getByLabel("Search tiles").fill("Stone");
  await tool("Terrain");
  await tiles.locator(".tile-button").first().waitFor({ timeout: 10_000 });
  expect(await page.getByLabel("Search tiles").inputValue()).toBe("");
  await tool("Pencil");
});

it("selects the best search result and leaves fields with Enter, after which letter keys select tools again", async () => {
  await tab("Meadow");
  const tools = page.getByRole("toolbar", { name: "Map tools" });
  for (const [tool, search, wanted] of [
    ["Pencil", "Search tiles", "Stone"],
    ["Stamp", "Search stamps", "Tree"],
  ] as const) {
    await tools.getByRole("button", { name: tool, exact: true }).click();
    await page.getByLabel(search).fill(wanted);
    await page.getByLabel(search).press("Enter");
    const chosen = page.locator(".map-side-panel").getByRole("button", { name: wanted, pressed: true });
    await chosen.first().waitFor();
    // In a search field that still had the focus, this would type a letter instead of choosing the
    // Eraser. It also changes the tool, so the next round starts from a different one.
    await page.keyboard.press("e");
    await tools.getByRole("button", { name: "Eraser", pressed: true }).waitFor();
  }
  await page.getByLabel("Search tiles").fill("");
  await chooseFromMenu(page, "Map", "Map Properties");
  await page.getByRole("button", { name: "Layers & settings" }).click();
  for (const [panel, key, tool] of [
    ["Inspector", "b", "Pencil"],
    ["Layers & settings", "e", "Eraser"],
  ] as const) {
    // Takes the first text field of each panel. The two keys differ, so each round has to change
    // the tool and can't pass on the result of the one before.
    await page.getByRole("complementary", { name: panel }).getByRole("textbox").first().press("Enter");
    await page.keyboard.press(key);
    await tools.getByRole("button", { name: tool, pressed: true }).waitFor();
  }
  // The same button opened the panel above and closes it here.
  await page.getByRole("button", { name: "Layers & settings" }).click();
});

it("switches to a tile's recommended layer with one click", async () => {
  await tab("Willow Village");
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  const status = page.locator(".map-status");
  // The order matters: the first tile leaves the map on Foreground, so the second one has a reason
  // to offer Ground.
  for (const [tile, layer] of [
    ["Tree top", "Foreground"],
    ["Path", "Ground"],
  ] as const) {
    await page.getByLabel("Search tiles").fill(tile);
    await page.locator(".tile-button").first().click();
    await status.getByRole("button", { name: `Paint on ${layer}` }).click();
    // `textContent` joins neighbouring elements without a space, so the status ends in
    // "PencilForeground" or "PencilGround".
    await expect.poll(() => status.textContent()).toMatch(new RegExp(`Pencil${layer}$`));
  }
  // An old search would hide tiles from the tests that follow.
  await page.getByLabel("Search tiles").fill("");
  await tab("Meadow");
});

it("keeps the scroll position and focus in a long event after a visit to the map", async () => {
  await openTool(page, "Event Editor");
  await events.filter({ hasText: "Chronicle" }).click();
  const rows = page.locator(".command-rows");
  await page.getByRole("tree", { name: "Commands" }).focus();
  for (let presses = 0; presses < 3; presses += 1) await page.keyboard.press("PageDown");
  await rows.hover();
  // A little extra scrolling separates the scroll position from the selected line. Merely
  // scrolling the selection into view again wouldn't restore this exact value.
  await page.mouse.wheel(0, 60);
  const place = async () => [
    await rows.evaluate(({ scrollTop }) => scrollTop),
    await rows.locator(".current strong").textContent(),
  ];
  // Any scroll position will do here, as the exact number is taken by `left` just after. The
  // selected line has to be the expected one first.
  await expect.poll(place).toEqual([expect.any(Number), "Line 37."]);
  const left = await place();
  await tab("Meadow");
  await tab("Event Editor");
  expect(await place()).toEqual(left);
  // Typed without a click, so it works only if the command list got its focus back together with
  // the tab.
  await page.keyboard.type("wait");
  await page.getByRole("dialog").waitFor();
  await page.keyboard.press("Enter");
  await page.keyboard.press("Control+Enter");
  await expect.poll(async () => (await place())[1]).toBe("500 ms");
  await page.keyboard.press("ArrowUp");
  // One line up from the new command is the line that was selected before, so the command was
  // inserted directly after it.
  expect((await place())[1]).toBe("Line 37.");
});

it("focuses the command list of a clicked event page", async () => {
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "Create event" }).click();
  await addPage();
  const commands = page.getByRole("treeitem");
  await pages.first().click();
  // Enter has to reach the command list, although the last click was on the tab of a page.
  await page.keyboard.press("Enter");
  await page.keyboard.type("My key is gone.");
  await page.keyboard.press("Control+Enter");
  await commands.getByText("My key is gone.").waitFor();
  await page.keyboard.press("Control+c");
  await pages.last().click();
  // The second page starts empty, so the count equals the number of pastes. The second round shows
  // that the focus stays in the list after a paste.
  for (const copies of [1, 2]) {
    await page.keyboard.press("Control+v");
    await expect.poll(() => commands.count()).toBe(copies);
  }
  await pages.first().click();
  await page.keyboard.press("Delete");
  // The first page held a single command. A count of 0 shows that Delete went to this page's list
  // and not to the pasted copies.
  await expect.poll(() => commands.count()).toBe(0);
  // A click on an event in the list focuses the list, but Ctrl+V still pastes into the event's commands.
  await page.getByRole("button", { name: "Create event" }).click();
  await events.last().click();
  await page.keyboard.press("Control+v");
  await commands.getByText("My key is gone.").waitFor();
});

it("keeps the tabs of many event pages and the button for another one in sight", async () => {
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "Create event" }).click();
  for (let added = 0; added < 16; added += 1) await addPage();
  // The last tab and the button are checked separately, because scrolling just far enough for the
  // tab could leave the button beside it out of sight.
  expect(await isInSight(pages.last())).toBe(true);
  expect(await isInSight(page.getByRole("button", { name: "Add event page" }))).toBe(true);
});

it("returns from a command inside a loop to the button that opened it", async () => {
  // Combined with another locator through `and`, this waits until that very element has the focus,
  // and not merely until it exists.
  const focused = page.locator(":focus");
  await openTool(page, "Event Editor");
  await page.getByRole("button", { name: "Create event" }).click();
  // From the list of events, Enter moves to the commands.
  await events.last().click();
  await page.keyboard.press("Enter");
  await page.keyboard.type("loop");
  await page.keyboard.press("Enter");
  await page.getByRole("button", { name: "Add command to loop" }).focus();
  // Enough commands to make the list long, so that returning to the last one also has to bring it
  // into sight.
  const lines = 16;
  for (let line = 1; line <= lines; line += 1) {
    // Each round starts with Enter on the button that the previous round returned to. If the focus
    // went elsewhere, the next dialogue would never open.
    await page.keyboard.press("Enter");
    await page.getByLabel("Dialogue text").and(focused).waitFor();
    await page.keyboard.type(`Verse ${line}`);
    await page.keyboard.press("Control+Enter");
    await page.getByRole("button", { name: "Add command to loop" }).and(focused).waitFor();
  }
  const last = page.getByRole("button", { name: `Edit loop command ${lines}` });
  await last.click();
  await page.getByRole("button", { name: "Back to loop" }).click();
  // Here the command was opened through its own edit button, so the focus has to return to that
  // one and not to the button for adding commands.
  await last.and(focused).waitFor();
  expect(await isInSight(last)).toBe(true);
  await page.keyboard.press("Control+Enter");
});

it("focuses the name of an event that was just placed on the map", async () => {
  await tab("Meadow");
  await page.keyboard.press("v");
  await page.mouse.click(...(await meadowCell(page, 20, 12)));
  await page.getByLabel("Event name").and(page.locator(":focus")).waitFor();
  // Typed without clicking the field. The new name replaces the suggested one completely, so its
  // text has to be selected as well as focused.
  await page.keyboard.type("Ferryman");
  expect((await written())[0]).toBe("Ferryman");
  await tab("Meadow");
  // Leaves the tool for placing events, so that the map is back on the Pencil for later tests.
  await page.getByRole("button", { name: "Pencil", exact: true }).click();
  await tab("Event Editor");
});

it("reopens the record that the author was editing", async () => {
  const recordName = page.getByLabel("Name", { exact: true });
  await openTool(page, "Database");
  const categories = page.getByRole("navigation", { name: "Database categories" });
  await categories.getByRole("button", { name: /^Actors/ }).click();
  await page.getByRole("listbox", { name: "Actors" }).getByText("Toren", { exact: true }).click();
  await expect.poll(() => recordName.inputValue()).toBe("Toren");
  await categories.getByRole("button", { name: /^Skills/ }).click();
  // Makes sure that the form has really switched to a skill. Otherwise "Toren" could still be
  // showing from before, and the next check would prove nothing.
  await expect.poll(() => recordName.inputValue()).not.toBe("Toren");
  await categories.getByRole("button", { name: /^Actors/ }).click();
  await expect.poll(() => recordName.inputValue()).toBe("Toren");
  await tab("Event Editor");
  await tab("Database");
  // Read without polling, so the record has to be there as soon as the tab is shown.
  expect(await recordName.inputValue()).toBe("Toren");
});

it("keeps the last used field at the same height when the form shows another record", async () => {
  await openTool(page, "Database");
  await page
    .getByRole("navigation", { name: "Database categories" })
    .getByRole("button", { name: /^Skills/ })
    .click();
  const power = page.getByLabel("Base power");
  // The click makes this the last used field, whose height on the screen is the reference for the
  // other skills.
  await power.click();
  const { y } = (await power.boundingBox())!;
  const form = page.locator(".record-form");
  const scrolled = new Set<number>();
  for (const skill of await page.getByRole("listbox", { name: "Skills" }).getByRole("option").all()) {
    await skill.click();
    // Allows less than one pixel of difference, which leaves room for rounding but not for a
    // visible jump.
    expect(Math.abs((await power.boundingBox())!.y - y)).toBeLessThan(1);
    scrolled.add(await form.evaluate(({ scrollTop }) => Math.round(scrollTop)));
  }
  // At least two different scroll positions prove that the forms differ above the field. With
  // equally long forms, the field would stay in place without any correction, and the test would
  // always pass.
  expect(scrolled.size).toBeGreaterThan(1);
});

it("scrolls to an entry added to a form, and focuses its first field", async () => {
  await openTool(page, "Database");
  await page
    .getByRole("navigation", { name: "Database categories" })
    .getByRole("button", { name: /^Enemies/ })
    .click();
  // Repeated so that the form grows, and later rules appear further down than the first.
  for (let rule = 0; rule < 4; rule += 1) {
    await page.getByRole("button", { name: "Add rule" }).click();
    const condition = page.getByRole("group", { name: /^Rule/ }).last().getByLabel("Condition");
    await condition.and(page.locator(":focus")).waitFor();
    // Checked in addition to the focus, because a focused field can still be covered or lie
    // outside the visible part of the form.
    expect(await isInSight(condition)).toBe(true);
  }
});

it("keeps the selected tileset instead of showing the one that the map uses", async () => {
  const tileset = page.getByRole("combobox", { name: "Tileset", exact: true });
  const shown = () => tileset.locator("option:checked").textContent();
  await openTool(page, "Tileset Editor");
  const ofMap = await shown();
  await tileset.selectOption({ index: 0 });
  // Ensures that the choice differs from the map's own tileset. If they were the same, coming back
  // couldn't tell the two apart.
  expect(await shown()).not.toBe(ofMap);
  const chosen = await shown();
  await tab("Event Editor");
  await tab("Tileset Editor");
  expect(await shown()).toBe(chosen);
});

it("keeps the sheet selected in the animation studio, even one without clips", async () => {
  await openTool(page, "Sprite & Animation Studio");
  // The text of a select element includes all its options, so this finds the right one whichever
  // sheet is currently selected.
  const sheet = page.getByRole("combobox").filter({ hasText: "Uncut sheet" });
  await sheet.selectOption("Uncut sheet");
  await tab("Event Editor");
  await tab("Sprite & Animation Studio");
  expect(await sheet.locator("option:checked").textContent()).toBe("Uncut sheet");
});

it("opens records from the list of issues, and removes a reference to a deleted skill", async () => {
  await page.getByRole("button", { name: /^Validation \d/ }).click();
  const issues = page.getByRole("list", { name: "Validation issues" });
  await issues.hover();
  // Scrolls by 30 × 24 = 720 pixels, to get past the issues of the copied sheets to those below.
  await page.mouse.wheel(0, COPIES * 24);
  await issues.getByRole("button", { name: /^Common event: Last rites/ }).click();
  await expect.poll(() => page.getByLabel("Name", { exact: true }).inputValue()).toBe("Last rites");
  await issues.getByRole("button", { name: /^Actor: Toren/ }).click();
  await expect.poll(() => page.getByLabel("Name", { exact: true }).inputValue()).toBe("Toren");

  // No form can show a deleted skill, so the issue has a button that removes the reference.
  const missingSkill = issues.getByRole("button", { name: /^Actor: Mira/ });
  await missingSkill.click();
  // The second click of a double click is ignored. Otherwise, it would press the next issue's button.
  const remove = page.getByRole("button", { name: "Remove reference" });
  await remove.first().dblclick();
  await missingSkill.waitFor({ state: "detached" });
  // One other button of this kind is left. It would be gone too if the second click had gone
  // through.
  expect(await remove.count()).toBe(1);
  await issues.getByRole("button", { name: /^Actor: Toren/ }).click();

  // Shows that a record opened from an issue can be edited and saved like any other.
  await page.getByLabel("Name", { exact: true }).fill("Torben");
  await page.keyboard.press("Control+s");
  await page.getByRole("log", { name: "Latest output" }).getByText(/saved/i).first().waitFor();
});

it("moves the focus to a tool opened by a click elsewhere, and to a new map", async () => {
  const focused = page.locator(":focus");
  const tree = page.getByRole("complementary", { name: "Project" });
  await tree.getByRole("button", { name: "Skills" }).click();
  const skills = page.getByRole("listbox", { name: "Skills" });
  // Waits for the focus on the list itself, so that arrow keys would work there without another
  // click.
  await skills.and(focused).waitFor();
  await tree.getByRole("button", { name: "Actors" }).click();
  const actors = page.getByRole("listbox", { name: "Actors" });
  await actors.and(focused).waitFor();
  // Moves away to a map first, so that the Database has to take the focus again when it is
  // reopened.
  await tree.getByRole("button", { name: "Slime Cave", exact: true }).click();
  // Opened from the search, the Database shows the list that was open last.
  await openTool(page, "Database");
  await actors.and(focused).waitFor();

  // The filter is cleared if it would hide the new map.
  await page.getByLabel("Filter project").fill("cave");
  await page.getByRole("button", { name: "Create Map" }).click();
  await page.keyboard.type("Harbour");
  await page.keyboard.press("Enter");
  await page.getByRole("tab", { name: "Harbour", selected: true }).waitFor();
  // "Harbour" doesn't match the filter "cave", so the map can appear in the tree only if the
  // filter was cleared.
  await tree.getByRole("button", { name: "Harbour", exact: true }).waitFor();
  // A single Tab has to reach the Pencil button, which tells where the focus was after the map was
  // created.
  await page.keyboard.press("Tab");
  await page.getByRole("button", { name: "Pencil", exact: true }).and(focused).waitFor();
});

it("keeps the scroll position of the list of shortcuts", async () => {
  const text = page.locator(".modal-content");
  const open = async () => {
    await chooseFromMenu(page, "Help", "Keyboard Shortcuts");
  };
  await open();
  await text.evaluate((element) => {
    // Scroll events arrive later than the change that causes them. The listener is added first,
    // and returning the promise makes the test wait for the event, so the position can be noted
    // before Escape closes the list.
    const scrolled = new Promise((resolve) => element.addEventListener("scroll", resolve, { once: true }));
    element.scrollTop = 200;
    return scrolled;
  });
  await page.keyboard.press("Escape");
  await open();
  expect(await text.evaluate(({ scrollTop }) => scrollTop)).toBe(200);
  await page.keyboard.press("Escape");
});

it("restores the views of Validation, Translations and Project Settings, even after their tabs were closed", async () => {
  const close = (name: string) => page.getByRole("button", { name: `Close ${name}`, exact: true }).click();
  await openTool(page, "Validation");
  await page.getByRole("button", { name: /^Warnings/ }).click();
  // Picks "Copy 15", from the middle of the list. The text matches by part, but with 30 copies no
  // other name contains it, whereas "Copy 1" would also match "Copy 10".
  const issue = page.getByRole("article").filter({ hasText: `Copy ${COPIES / 2}` });
  await page.getByRole("article").first().hover();
  await expect
    .poll(async () => {
      // Scrolls a bit further on each attempt, because the issue is found only once the list has
      // come near it.
      await page.mouse.wheel(0, 200);
      return issue.count();
    })
    .toBe(1);
  await issue.scrollIntoViewIfNeeded();
  // Measured before the record is opened, so that the comparison afterwards covers the scroll
  // position of the list.
  const place = await issue.boundingBox();
  await issue.getByRole("button", { name: /^Open/ }).click();
  await tab("Validation");
  expect(await issue.boundingBox()).toEqual(place);
  expect(await issue.getAttribute("aria-current")).toBe("true");

  await openTool(page, "Translations");
  await page.getByPlaceholder("fr", { exact: true }).fill("de");
  await page.getByRole("button", { name: "Add Language" }).click();
  // Adding a language moves the focus to the list of texts, so Tab reaches the first translation.
  await page.keyboard.press("Tab");
  await page
    .getByRole("textbox", { name: / in de$/ })
    .first()
    .and(page.locator(":focus"))
    .waitFor();
  const kind = page.getByRole("combobox", { name: "Show" });
  await kind.selectOption("Names");
  await close("Translations");
  await openTool(page, "Translations");
  // The option is chosen by its label "Names", but the field reports its value, "name".
  expect(await kind.inputValue()).toBe("name");

  await openTool(page, "Project Settings");
  await page.getByRole("button", { name: "Saving" }).click();
  await close("Project Settings");
  await openTool(page, "Project Settings");
  // This field belongs to the Saving section, so it shows that the section was remembered although
  // the tab had been closed.
  await page.getByLabel("Save slots").waitFor();
});

it("closes several tabs without moving the mouse, in a tab bar too narrow for them", async () => {
  const names = async () => (await page.getByRole("tab").allTextContents()).map((name) => name.slice(1));
  await page.setViewportSize({ width: 1100, height: 720 });
  await openTool(page, "Plugins");
  const before = await names();
  await page.getByRole("tablist").hover();
  // Scrolls the tab bar back to its start, so that the first close button is in reach.
  await page.mouse.wheel(0, -2000);
  const first = (await page
    .getByRole("button", { name: /^Close/ })
    .first()
    .boundingBox())!;
  // The position is measured once and used for all clicks. It hits the next close button only if
  // the remaining tabs move up under the mouse.
  const press = () => page.mouse.click(first.x + 10, first.y + 10);
  // Closes three tabs. With 10 at the start, `left` runs through 9, 8 and 7, which is the number
  // of tabs expected after each click.
  for (let left = before.length - 1; left > before.length - 4; left -= 1) {
    await press();
    await expect.poll(names).toHaveLength(left);
    // Waits, so that the next click doesn't count as a double click.
    await page.waitForTimeout(600);
  }
  // The first three tabs are gone and the others keep their order. Plugins, which was opened last,
  // stays selected throughout.
  expect(await names()).toEqual(before.slice(3));
  await page.getByRole("tab", { name: "Plugins", selected: true }).waitFor();
});
