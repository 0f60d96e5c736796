import type { MenuItemConstructorOptions } from "electron";
import type { CDPSession, Page } from "playwright-core";
import { afterAll, beforeAll, expect, it, vi } from "vitest";
import { EDIT_MENU } from "../src/host/edit-menu";
import { TOOL_TITLES } from "../src/page/store/workspace-tabs";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, meadowCell, openProjectFolder, readMap, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";

/** Mocks the system menu's actions in a text field. */
const inField = vi.hoisted(() => vi.fn());
vi.mock("electron", () => ({
  Menu: { sendActionToFirstResponder: inField },
  BrowserWindow: {
    getFocusedWindow: () => ({ webContents: { executeJavaScript: (code: string) => page.evaluate(code) } }),
  },
}));

let editor: Editor;
let page: Page;
let browser: CDPSession;
let root: string;

beforeAll(async () => {
  const project = createMapProject();
  const [meadow, village] = project.maps;
  meadow!.events = [{ ...village!.events[0]!, x: 30, y: 20 }];
  root = await writeMapProject(project);
  editor = await launchEditor();
  page = editor.page;
  browser = await page.context().newCDPSession(page);
  const userAgent = await page.evaluate(() => navigator.userAgent);
  await browser.send("Emulation.setUserAgentOverride", { userAgent, platform: "MacIntel" });
  await page.reload();
  await openProjectFolder(editor, root);
});
afterAll(() => editor?.kill());

const button = (name: string) => page.getByRole("button", { name, exact: true });
const surface = () => page.getByLabel("Meadow tile map");

const closedCells = async () => {
  await page.keyboard.press("Meta+s");
  await button("Save").waitFor();
  const { collision } = await readMap(root, "Meadow");
  return collision.flatMap((isClosed, cell) => (isClosed ? cell : []));
};

const cellPlace = (x: number, y: number) => meadowCell(page, x, y);

it("paints, saves, undoes and copies with Command; Control is for the right click", async () => {
  await button("Collision").click();
  await page.mouse.click(...(await cellPlace(2, 0)));
  await page.keyboard.down("Control");
  await page.mouse.click(...(await cellPlace(4, 0)));
  await page.keyboard.up("Control");
  expect(await closedCells()).toEqual([2]);
  await page.keyboard.press("ControlLeft+z");
  expect(await button("Undo").isEnabled()).toBe(true);
  await page.keyboard.press("Meta+z");
  expect(await closedCells()).toEqual([]);
  await page.keyboard.press("Shift+Meta+z");
  expect(await closedCells()).toEqual([2]);

  // A Mac doesn't report the release of the space bar while Command is held.
  await page.keyboard.down("Space");
  await page.keyboard.press("Meta");
  await button("Select").click();
  await page.mouse.click(...(await cellPlace(2, 0)));
  await page.keyboard.up("Space");
  await page.keyboard.press("Meta+c");
  await page.mouse.move(...(await cellPlace(9, 0)));
  await page.keyboard.press("Meta+v");
  expect(await closedCells()).toEqual([2, 9]);
});

it("undoes, redoes and copies from the system's menu, which leaves shortcuts to the page", async () => {
  const items = EDIT_MENU.submenu as MenuItemConstructorOptions[];
  const use = async (chosen: string, triggeredByAccelerator = false) => {
    const item = items.find(({ label }) => label === chosen);
    item!.click!({} as never, undefined, { triggeredByAccelerator } as never);
    // Waits until the page has handled the menu item.
    await page.evaluate(() => {});
  };
  await use("Undo");
  expect(await closedCells()).toEqual([2]);
  await use("Redo");
  await use("Copy");
  await page.mouse.move(...(await cellPlace(4, 0)));
  await use("Paste");
  expect(await closedCells()).toEqual([2, 4, 9]);
  expect(inField).not.toHaveBeenCalledWith("paste:");

  inField.mockClear();
  await use("Undo", true);
  expect(inField.mock.calls).toEqual([["undo:"]]);
  await button("Collision").click();
  await page.keyboard.press("Meta+k");
  await use("Select All");
  await expect.poll(() => inField.mock.calls).toEqual([["undo:"], ["selectAll:"]]);
  await page.keyboard.press("Escape");
  expect(await closedCells()).toEqual([2, 4, 9]);
});

it("pans the map with two fingers, even when a shortcut is pressed while it is still moving, and zooms on pinch", async () => {
  const place = async () => {
    const { x, y, width } = (await surface().boundingBox())!;
    return { x, y, width };
  };
  const [x, y] = await cellPlace(20, 15);
  let timestamp = Date.now() / 1000;
  const turn = (deltaX: number, deltaY: number, modifiers = 0) => {
    timestamp += 0.016;
    const wheel = { type: "mouseWheel", x, y, deltaX, deltaY, modifiers, timestamp } as const;
    return browser.send("Input.dispatchMouseEvent", wheel);
  };
  const [CONTROL, COMMAND] = [2, 4];
  const before = await place();
  // Spreads the fingers to ten times their distance.
  for (let step = 0; step < 46; step += 1) await turn(0, -5, CONTROL);
  await expect.poll(async () => (await place()).width).toBeGreaterThan(before.width * 3);
  const zoomed = await place();
  for (let step = 0; step < 10; step += 1) await turn(6, 4, step < 5 ? 0 : COMMAND);
  await expect.poll(place).toEqual({ x: zoomed.x - 60, y: zoomed.y - 40, width: zoomed.width });
  timestamp += 1;
  await turn(0, 4, COMMAND);
  await expect.poll(async () => (await place()).width).toBeLessThan(zoomed.width);
});

/** Finds names of Windows keys, such as Ctrl, in all texts and tooltips of the page. */
const keysOfOthers = () =>
  page.evaluate(() => {
    const hints = [...document.querySelectorAll("[title], [placeholder], [aria-label]")].flatMap((element) =>
      ["title", "placeholder", "aria-label"].map((name) => element.getAttribute(name) ?? ""),
    );
    const texts = [...document.body.textContent.split("\n"), ...hints];
    return texts.filter((text) => /Ctrl|Alt\b|wheel|(?<!fn )\bF\d\b/.test(text.replace("⌘ and wheel", "")));
  });

it("names the Mac's own keys in menus, dialogs, tools and help texts", async () => {
  const found: string[] = [];
  const look = async () => found.push(...(await keysOfOthers()));
  const shows = async (text: string) => {
    await page.getByText(text).first().waitFor();
    await look();
  };
  for (const menu of await page.locator(".menu-button").all()) {
    await menu.click();
    await look();
    await page.keyboard.press("Escape");
  }
  await page.keyboard.press("Meta+k");
  await page.keyboard.type("last change");
  await shows("Undo the last change · ⌘Z");
  await page.keyboard.press("Escape");
  await button("Edit").click();
  await shows("⇧⌘Z");
  await page.keyboard.press("Escape");
  await button("Help").click();
  await page.getByRole("menuitem", { name: "Keyboard Shortcuts" }).click();
  await shows("⌘C / X / V");
  await page.keyboard.press("Escape");
  await page.keyboard.press("Escape");
  await page.keyboard.press("Meta+c");
  for (const title of Object.values(TOOL_TITLES)) {
    await openTool(page, title, "Meta");
    await look();
  }
  await openTool(page, "Asset Manager", "Meta");
  await page.getByRole("option", { name: /^Hero sheet/ }).click();
  await button("Reveal in Finder").waitFor();
  await openTool(page, "Event Editor", "Meta");
  await page.keyboard.press("Meta+Enter");
  await shows("⌘Enter applies");
  await page.keyboard.type("Good morning.");
  await page.keyboard.press("Meta+Enter");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await page.keyboard.press("F6");
  await shows("fn F5 / fn F9 save & load");
  await page.keyboard.press("F8");
  expect(found).toEqual([]);
});
