/*
 * Sends touch, pen and wheel input to one running editor and checks what it paints, selects,
 * scrolls, zooms and records as undo steps. Positions come from bounding boxes or map cells, input
 * goes through a DevTools session, and results are read from the page or from the saved map file.
 * The tests share the page, the project folder and the `now` clock. After a test its edits are
 * undone and the Meadow tab is shown again, but zoom, tool and panel sizes aren't reset there. The
 * last two tests replace browser getters and don't put them back, so a touch test added after them
 * would have its fingers reported as pens.
 */
import type { CDPSession, Locator, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, meadowCell, openProjectFolder, readMap, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { startPlaytest } from "./start-playtest";

type Place = readonly [x: number, y: number];

let editor: Editor;
let page: Page;
/**
 * Playwright's own mouse and touchscreen can't send several fingers, a pen or chosen timestamps,
 * so those events go through this session.
 */
let browser: CDPSession;
let root: string;

beforeAll(async () => {
  const project = createMapProject();
  const [meadow, village] = project.maps;
  // Replaces Meadow's events with one copy of a village event. The double-tap tests below rely on
  // it being in cell (30, 20).
  meadow!.events = [{ ...village!.events[0]!, name: "Ferryman", x: 30, y: 20 }];
  root = await writeMapProject(project);
  editor = await launchEditor();
  page = editor.page;
  browser = await page.context().newCDPSession(page);
  const userAgent = await page.evaluate(() => navigator.userAgent);
  // The command requires a user agent, so the current one is passed back unchanged and just the
  // platform differs. The reload lets code that reads the platform at startup see the new value.
  await browser.send("Emulation.setUserAgentOverride", { userAgent, platform: "Win32" });
  await page.reload();
  await openProjectFolder(editor, root);
});
// If launching fails in `beforeAll`, `editor` is still undefined here.
afterAll(() => editor?.kill());
afterEach(async () => {
  // Undoes one step per click until the button is disabled. Several tests assert that nothing can
  // be undone, which works only if the test before them left an empty history.
  while (await undo().isEnabled()) await undo().click();
  await page.getByRole("tab", { name: "Meadow" }).click();
});

/**
 * The exact match matters for "Save": with unsaved changes the button is called "Save*", so
 * waiting for "Save" means waiting until saving is done.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const undo = () => page.getByRole("toolbar", { name: "Main toolbar" }).getByRole("button", { name: "Undo" });
const lastEdit = () => undo().getAttribute("title");

/** A point at this distance from the element's right edge, at half its height. */
async function rightEndOf(element: Locator, distance: number): Promise<Place> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return [x + width - distance, y + height / 2];
}

const cellPlace = (x: number, y: number) => meadowCell(page, x, y);

/**
 * Time in seconds for touch events. Tests add 2 before a new gesture, to keep it apart from the
 * last one, and small fractions where events should follow quickly.
 */
let now = 0;

/** Sets the fingers on the screen, with their own timestamps, so that the speed of the machine doesn't matter. */
async function fingers(type: "touchStart" | "touchMove" | "touchEnd" | "touchCancel", ...places: Place[]) {
  // A finger's id is its position in the list, so the places must keep their order from call to
  // call. Ending or cancelling a touch takes no places and lifts all fingers at once.
  const touchPoints = places.map(([x, y], id) => ({ x, y, id }));
  await browser.send("Input.dispatchTouchEvent", { type, touchPoints, timestamp: now });
}

/** Taps as fast as a double tap, long after any earlier tap. */
async function tap(...places: Place[]) {
  // The clock doesn't run backwards, even if earlier gestures have pushed it ahead of real time.
  // Within one call, a tap lasts 0.05 s and the next starts 0.1 s later, so two places make a
  // double tap with 0.15 s between the touches.
  now = Math.max(now, Date.now() / 1000) + 2;
  for (const place of places) {
    await fingers("touchStart", place);
    now += 0.05;
    await fingers("touchEnd");
    now += 0.1;
  }
}

/** Moves or presses a pen. */
async function pen(type: "mousePressed" | "mouseMoved" | "mouseReleased", [x, y]: Place) {
  // `buttons` holds what is still pressed after the event: the main button during a press or a
  // drag, and nothing after the release.
  const buttons = type === "mouseReleased" ? 0 : 1;
  const press = { type, x, y, buttons, button: "left", clickCount: 1, pointerType: "pen" } as const;
  await browser.send("Input.dispatchMouseEvent", press);
}

it("doesn't press a row's hidden buttons when the row is tapped", async () => {
  const village = page.locator(".tree-map", { hasText: "Willow Village" });
  // The point lies 40 px from the right end, where the row has a hidden button. The first tap may
  // only select the map and must leave nothing to undo.
  await tap(await rightEndOf(village, 40));
  await page.getByRole("tab", { name: "Willow Village", selected: true }).waitFor();
  expect(await undo().isEnabled()).toBe(false);
  // The same point now hits the button, because the row is selected. `tap` moves the clock by at
  // least 2 s, so this isn't the second half of a double tap.
  await tap(await rightEndOf(village, 40));
  await expect.poll(lastEdit).toBe("Undo: Duplicate map");
  // Removes the copy of the map, since the check of the command list below expects an empty
  // history again.
  await undo().click();

  await button("Meadow").click();
  const tile = page.locator(".tile-entry", { hasText: "Tile 1" }).first();
  const { x, y, width } = (await tile.boundingBox())!;
  // Aims at the upper right corner of the tile, 5 px from both edges. The tile has to become
  // active without its star being pressed.
  await tap([x + width - 5, y + 5]);
  await expect.poll(() => tile.getAttribute("class")).toContain("active");
  expect(await page.locator(".tile-star[aria-pressed=true]").count()).toBe(0);

  // Tapping a row of the command list doesn't press its hidden button either.
  await openTool(page, "Event Editor");
  const command = page.locator(".command-row").nth(1);
  await tap(await rightEndOf(command, 20));
  await expect.poll(() => command.getAttribute("class")).toContain("current");
  expect(await undo().isEnabled()).toBe(false);
  await tap(await rightEndOf(command, 20));
  await expect.poll(lastEdit).toBe("Undo: Delete event command");
});

it("paints with one finger until a second one cancels the stroke, and ignores fingers while the pen paints", async () => {
  await button("Collision").click();
  // The release of this finger gets lost.
  const lost = { pointerId: 99, pointerType: "touch", isPrimary: true };
  // Sends a press that no release follows. The strokes below must still paint, although the page
  // has seen pointer 99 go down and not come up.
  await page.locator(".map-viewport").dispatchEvent("pointerdown", lost);
  now += 2;
  await fingers("touchStart", await cellPlace(1, 0));
  await fingers("touchMove", await cellPlace(3, 0));
  await fingers("touchEnd");
  now += 2;
  await fingers("touchStart", await cellPlace(5, 0));
  await fingers("touchMove", await cellPlace(7, 0));
  // Finger 0 stays in cell 7 while finger 1 lands in cell 20. From here on the gesture is no
  // longer a stroke, so the cells from 5 on that finger 0 crossed must be open again in the saved
  // map.
  await fingers("touchStart", await cellPlace(7, 0), await cellPlace(20, 0));
  await fingers("touchMove", await cellPlace(9, 0), await cellPlace(22, 0));
  await fingers("touchEnd");

  // The system cancels the touch of a palm when the pen comes near.
  await fingers("touchStart", await cellPlace(34, 9));
  await fingers("touchMove", await cellPlace(35, 9));
  await fingers("touchCancel");
  const zoom = await page.getByLabel("Map zoom").inputValue();
  const heel = await cellPlace(38, 9);
  await pen("mousePressed", await cellPlace(30, 0));
  // Two fingers land while the pen is down. One of them moves and the heel rests, which would be a
  // pinch without the pen.
  await fingers("touchStart", await cellPlace(35, 9), heel);
  await pen("mouseMoved", await cellPlace(32, 0));
  await fingers("touchMove", await cellPlace(35, 12), heel);
  await pen("mouseMoved", await cellPlace(33, 0));
  await pen("mouseReleased", await cellPlace(33, 0));
  // The fingers are still down after the pen is lifted. Moving them now mustn't start a zoom
  // either, which the comparison with the earlier zoom value checks.
  await fingers("touchMove", await cellPlace(35, 22), heel);
  await fingers("touchEnd");
  expect(await page.getByLabel("Map zoom").inputValue()).toBe(zoom);
  // Out and back within a frame.
  const [near, far] = [await cellPlace(36, 0), await cellPlace(39, 0)];
  await pen("mousePressed", near);
  // Sends both moves without waiting for the first to be answered, so that the browser can merge
  // them. The stroke ends where it began, yet cells 37 to 39 have to be painted too.
  await Promise.all([pen("mouseMoved", far), pen("mouseMoved", near)]);
  await pen("mouseReleased", near);

  await page.keyboard.press("Control+s");
  await button("Save").waitFor();
  const { collision } = await readMap(root, "Meadow");
  // Turns the flags into the indexes of the closed cells. In the top row an index equals the
  // column: 1 to 3 come from the first finger, 30 to 33 and 36 to 39 from the pen. The cancelled
  // strokes add nothing.
  expect(collision.flatMap((isClosed, cell) => (isClosed ? cell : []))).toEqual([
    1, 2, 3, 30, 31, 32, 33, 36, 37, 38, 39,
  ]);

  await openTool(page, "Sprite & Animation Studio");
  await button("Paint pixels").click();
  const { x, y } = (await page.getByRole("img", { name: "Pixel canvas" }).boundingBox())!;
  const unsaved = page.getByText("Unsaved pixel changes");
  now += 2;
  await fingers("touchStart", [x + 20, y + 20]);
  await fingers("touchMove", [x + 60, y + 20]);
  await unsaved.waitFor();
  // The second finger has to take back the pixels that the first one has painted, so the note
  // about unsaved changes disappears again.
  await fingers("touchStart", [x + 60, y + 20], [x + 90, y + 90]);
  await fingers("touchMove", [x + 90, y + 40], [x + 100, y + 99]);
  await fingers("touchEnd");
  await unsaved.waitFor({ state: "detached" });
  now += 2;
  await fingers("touchStart", [x + 20, y + 20]);
  await unsaved.waitFor();
  await fingers("touchCancel");
  await unsaved.waitFor({ state: "detached" });
  // A cancelled stroke must vanish completely. If it were merely undone, it could be brought back
  // with redo.
  expect(await page.locator("[data-action=paint-redo]").isDisabled()).toBe(true);
  await tap([x + 20, y + 20]);
  await unsaved.waitFor();
  await page.keyboard.press("Control+z");
  await unsaved.waitFor({ state: "detached" });
  await button("Close painting").click();
});

it("pans and zooms the map and a painting with two fingers, and shows the map as it was before they touched it", async () => {
  const zoom = page.getByLabel("Map zoom");
  const map = page.getByLabel("Meadow tile map");
  const placeOf = async (view: Locator) => (await view.boundingBox())!;
  /** Moves two fingers, one after the other, as browsers report them. */
  async function move([x, y]: Place, spreads: [from: number, to: number], right = 0) {
    now += 2;
    const at = (spread: number, travel: number): Place[] => [
      [x - spread + travel, y],
      [x + spread + travel, y],
    ];
    const [one] = at(spreads[0], 0);
    // The first finger lands alone, which looks like the start of a pencil stroke until the second
    // one follows.
    await fingers("touchStart", one!);
    await fingers("touchStart", ...at(spreads[0], 0));
    for (let step = 1; step <= 10; step += 1) {
      now += 0.02;
      const spread = spreads[0] + ((spreads[1] - spreads[0]) * step) / 10;
      await fingers("touchMove", ...at(spread, (right * step) / 10));
    }
    await fingers("touchEnd");
  }

  await button("Pencil").click();
  await page.locator(".tile-entry", { hasText: "Tile 1" }).first().click();
  await zoom.fill("2");
  const place = await cellPlace(20, 15);
  const before = await placeOf(map);
  const [left, top] = place;
  // The clip reaches 90 px from the cell to each side, so it includes both fingers at a spread of
  // 40. A tile left behind by the first finger would change the picture.
  const picture = () => page.screenshot({ clip: { x: left - 90, y: top - 90, width: 180, height: 180 } });
  const untouched = await picture();
  // With an equal spread at both ends the gesture is a pure pan: the map has to move by exactly 33
  // px and keep its size.
  await move(place, [40, 40], 33);
  expect(await placeOf(map)).toEqual({ ...before, x: before.x + 33 });
  await move(place, [40, 40], -33);
  expect(await placeOf(map)).toEqual(before);
  await expect.poll(async () => (await picture()).equals(untouched)).toBe(true);
  await move(place, [30, 90]);
  expect(Number(await zoom.inputValue())).toBeGreaterThan(3);
  expect(await undo().isEnabled()).toBe(false);
  await zoom.fill("5");
  await move(place, [40, 40], 300);
  expect(await zoom.inputValue()).toBe("5");
  // One finger beside the map scrolls.
  const view = page.locator(".map-viewport");
  await view.evaluate((element) => element.scrollTo(0, 0));
  const edge = await placeOf(view);
  const { y: scrolledFrom } = await placeOf(map);
  now += 2;
  for (const type of ["touchStart", "touchMove"] as const) {
    // The finger moves up by 200 px, 10 px from the left edge of the viewport, so the map has to
    // move up as well. Scrolling to the top first leaves room for that.
    await fingers(type, [edge.x + 10, edge.y + (type === "touchStart" ? 300 : 100)]);
  }
  await fingers("touchEnd");
  await expect.poll(async () => (await placeOf(map)).y).toBeLessThan(scrolledFrom);
  // Zooming isn't an undo step, so `afterEach` wouldn't restore the zoom for the next test.
  await button("Fit map").click();

  await openTool(page, "Sprite & Animation Studio");
  await button("Paint pixels").click();
  const painting = page.getByRole("img", { name: "Pixel canvas" });
  const { x, y, width } = await placeOf(painting);
  // Pinches beside the painting and in the project tree.
  await move([x + width / 2, y + 60], [width / 2 + 10, width / 2 + 90]);
  await move([100, 300], [20, 80]);
  expect(await page.evaluate(() => visualViewport!.scale)).toBe(1);
  await move([x + width / 2, y + 60], [20, 60]);
  expect((await placeOf(painting)).width).toBeGreaterThan(width);
});

it("applies a shaky double tap to the element that its first tap has hit", async () => {
  const [x, y] = await cellPlace(30, 20);
  await button("Pencil").click();
  // The second tap is 9 px to the right and 4 px below the first. Together they open the event,
  // and the pencil mustn't leave a tile behind although it is the active tool.
  await tap([x, y], [x + 9, y + 4]);
  await page.getByRole("tab", { name: "Event Editor", selected: true }).waitFor();
  expect(await undo().isEnabled()).toBe(false);

  await page.getByRole("tab", { name: "Meadow" }).click();
  await button("Create Map").click();
  const cancel = (await page.getByRole("dialog").getByRole("button", { name: "Cancel" }).boundingBox())!;
  // The first tap can close the dialog before the second one arrives. The second tap mustn't edit
  // what was underneath.
  await tap([cancel.x + 10, cancel.y + 10], [cancel.x + 18, cancel.y + 14]);
  await page.getByRole("dialog").waitFor({ state: "detached" });
  expect(await undo().isEnabled()).toBe(false);
});

it("resizes a panel with a finger", async () => {
  const edge = page.getByRole("separator").first();
  const { x, y } = (await edge.boundingBox())!;
  now += 2;
  await fingers("touchStart", [x + 1, y + 100]);
  // Out beyond the panel's smallest width, and back.
  for (const travel of [-100, 10, 30, 60]) await fingers("touchMove", [x + 1 + travel, y + 100]);
  await fingers("touchEnd");
  await expect.poll(async () => (await edge.boundingBox())!.x).toBe(x + 60);
});

it("pans and resizes with a pen while the palm touches the map", async () => {
  const map = page.getByLabel("Meadow tile map");
  const edge = page.getByRole("separator").first();
  await page.getByLabel("Map zoom").fill("4");
  const [x, y] = await cellPlace(20, 15);
  await pen("mouseMoved", [x, y]);
  await page.keyboard.down("Space");
  // The map is dragged with Space held and the separator without it, because the key is released
  // at the end of the first round. In both rounds a palm taps between two pen moves, and the
  // element still has to follow the pen for the full 30 px.
  for (const [element, start] of [
    [map, [x, y]],
    [edge, [(await edge.boundingBox())!.x + 1, y]],
  ] as const) {
    const before = (await element.boundingBox())!.x;
    await pen("mousePressed", start);
    await pen("mouseMoved", [start[0] + 10, y]);
    await tap([x + 50, y + 90]);
    await pen("mouseMoved", [start[0] + 30, y]);
    await pen("mouseReleased", [start[0] + 30, y]);
    expect((await element.boundingBox())!.x - before).toBe(30);
    await page.keyboard.up("Space");
  }
  await button("Fit map").click();
});

it("paints every stroke and accepts every double tap of a pen that Windows reports as a finger", async () => {
  await page.evaluate(() => {
    // The original getter has to be fetched before it is replaced, since the new one calls it to
    // learn the real type.
    const { pointerType } = Object.getOwnPropertyDescriptors(PointerEvent.prototype);
    const asPen = (type: string) => (type === "touch" ? "pen" : type);
    Object.defineProperty(PointerEvent.prototype, "pointerType", {
      get(this: PointerEvent) {
        return asPen(pointerType.get!.call(this));
      },
    });
  });
  await button("Collision").click();
  now += 2;
  // The strokes follow each other after 0.1 s, as fast as a double tap, and each one still has to
  // paint. Three rows with columns 4 to 6 make the 9 closed cells expected below.
  for (const y of [5, 6, 7]) {
    await fingers("touchStart", await cellPlace(4, y));
    await fingers("touchMove", await cellPlace(6, y));
    await fingers("touchEnd");
    now += 0.1;
  }
  await page.keyboard.press("Control+s");
  await button("Save").waitFor();
  const { collision } = await readMap(root, "Meadow");
  expect(collision.filter(Boolean)).toHaveLength(9);

  await button("Pencil").click();
  await page.locator(".tile-entry", { hasText: "Tile 1" }).first().click();
  const [x, y] = await cellPlace(30, 20);
  await tap([x, y], [x + 7, y + 4]);
  await page.getByRole("tab", { name: "Event Editor", selected: true }).waitFor();
  // The newest step is still the collision stroke, so the double tap has opened the event without
  // painting a tile.
  expect(await lastEdit()).toBe("Undo: Paint collision");
});

it("paints, pans, zooms and plays a village on a Windows laptop without a mouse", async () => {
  // On Windows, `wheelDelta` is in pixels when two fingers pan, and in wheel notches when they pinch.
  await page.evaluate(() => {
    // Wheel deltas have the opposite sign of `deltaY`. A pinch step of -4 gives one notch, 120,
    // while a pan of 48 gives -48. Browsers report a trackpad pinch as a wheel event with
    // `ctrlKey` set.
    const counted = (delta: number, isPinch: boolean) =>
      -(isPinch ? Math.sign(delta) * 120 : Math.trunc(delta));
    Object.defineProperties(WheelEvent.prototype, {
      wheelDeltaX: { get: () => 0 },
      wheelDeltaY: {
        get(this: WheelEvent) {
          return counted(this.deltaY, this.ctrlKey);
        },
      },
    });
  });
  await button("Create Map").first().click();
  const dialog = page.getByRole("dialog");
  await dialog.getByLabel("Name").fill("Village");
  await dialog.getByLabel("Width").fill("60");
  await dialog.getByLabel("Height").fill("40");
  await dialog.getByLabel("Tileset").selectOption({ label: "Contours" });
  await dialog.getByRole("button", { name: "Create Map" }).click();
  const surface = page.getByLabel("Village tile map");
  await surface.waitFor();

  const place = async () => (await surface.boundingBox())!;
  const { x, y, width, height } = await place();
  const [left, top] = [x + width / 2, y + height / 2];
  const turn = (deltaY: number, modifiers = 0) =>
    browser.send("Input.dispatchMouseEvent", {
      type: "mouseWheel",
      x: left,
      y: top,
      deltaX: 0,
      deltaY,
      modifiers,
    });
  const CONTROL = 2;
  // Drags 60 px to the right from the point where the middle of the map was at first. The point on
  // the screen is the same in both calls, so the second stroke hits another row only if the map
  // has been panned in between.
  const paint = async () => {
    await page.mouse.move(left, top);
    await page.mouse.down();
    await page.mouse.move(left + 60, top);
    await page.mouse.up();
  };
  for (let step = 0; step < 40; step += 1) await turn(-4, CONTROL);
  await expect.poll(async () => (await place()).width).toBeGreaterThan(width * 2);
  const spread = await place();
  await button("Collision").click();
  await paint();
  // These steps add up to 150 px, small and large ones mixed. The map has to move by exactly that
  // much and keep its size.
  for (const pixels of [3, 48, 80, 15, 4]) await turn(pixels);
  await expect.poll(place).toEqual({ ...spread, y: spread.y - 150 });
  await paint();
  for (let step = 0; step < 40; step += 1) await turn(4, CONTROL);
  await expect.poll(async () => (await place()).width).toBeLessThan(spread.width / 2);

  await button("Layers & settings").click();
  await page.getByRole("button", { name: "Map", exact: true, expanded: false }).last().click();
  await page.locator('[data-field="map-width"]').fill("70");
  await button("Resize").click();
  await page.keyboard.press("Control+s");
  await button("Save").waitFor();
  const { collision } = await readMap(root, "Village");
  // The map is 70 cells wide after resizing, so cell 1425 is in row 20. Two rows in the set mean
  // that both strokes are still horizontal after the resize has moved the cells to new indexes.
  const rows = new Set(collision.flatMap((isClosed, cell) => (isClosed ? Math.floor(cell / 70) : [])));
  expect([rows.size, collision.length]).toEqual([2, 70 * 40]);
  const game = await startPlaytest(page);
  await game.getByRole("button", { name: "Close", exact: true }).click();
});
