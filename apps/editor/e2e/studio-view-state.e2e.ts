import { mkdtemp, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createContourTileset } from "@halvane/shared/fixtures/contour-tileset";
import { toneWave } from "@halvane/shared/fixtures/small-project-files";
import type { Page } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { isInSight } from "./is-in-sight";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { drawNumberedSheet } from "./numbered-sheet";
import { openTool } from "./open-tool";

/** More records than fit into a list. */
const COPIES = 60;

let editor: Editor;
let page: Page;

beforeAll(async () => {
  const project = createMapProject();
  const { assets, audio, animations, gui, maps } = project;
  const sheet = assets.find(({ metadata }) => metadata.role === "sprite-sheet")!;
  for (const clip of animations.filter(({ action }) => action === "walk")) {
    clip.frames = Array.from({ length: COPIES }, () => structuredClone(clip.frames[0]!));
  }
  for (let copy = 1; copy <= COPIES; copy += 1) {
    assets.push({ ...sheet, id: `asset-copy-${copy}`, name: `Copy ${copy}` });
    audio.push({ ...audio[0]!, id: `audio-copy-${copy}`, name: `Copy ${copy}` });
    maps[0]!.events.push({ ...maps[1]!.events[0]!, id: `event-copy-${copy}`, name: `Copy ${copy}` });
  }
  Object.assign(gui[0]!, { width: 1280, height: 720 });
  editor = await launchEditor({ width: 1280, height: 720 });
  page = editor.page;
  await openProjectFolder(editor, await writeMapProject(project));
});
afterAll(() => editor?.kill());

/** Scrolls all panels, lists and canvases to their middle. */
const scrollToMiddles = () =>
  page.locator(".workspace-content").evaluate(async (tool) => {
    for (const element of tool.querySelectorAll("*")) {
      // Skips fields and labels, because only scripts can scroll their long texts.
      if (element.tagName === "INPUT" || !/auto|scroll/.test(getComputedStyle(element).overflow)) continue;
      const { scrollWidth, clientWidth, scrollHeight, clientHeight } = element;
      element.scrollTo({
        left: Math.floor((scrollWidth - clientWidth) / 2),
        top: Math.floor((scrollHeight - clientHeight) / 2),
        behavior: "instant",
      });
    }
    // Scroll events fire in the next frame.
    for (const _ of "12") await new Promise(requestAnimationFrame);
  });

/** Scroll positions, entries and selections of the open tool. */
const readView = () =>
  page.locator(".workspace-content").evaluate((tool) => {
    const elements = [...tool.querySelectorAll("*")];
    const named = (element: Element) => element.getAttribute("aria-label") ?? element.className;
    return {
      scrolled: elements
        .filter(({ scrollLeft, scrollTop }) => scrollLeft || scrollTop)
        .map((element) => [named(element), Math.round(element.scrollLeft), Math.round(element.scrollTop)]),
      selected: elements
        .filter((element) =>
          element.matches("[aria-selected=true], [aria-current=true], [aria-pressed=true]"),
        )
        .map((element) => element.getAttribute("aria-label") ?? element.textContent),
      fields: elements.flatMap((element) => ("value" in element ? [element.value] : [])),
    };
  });

const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

it.each<[tool: string, scrolled: number, arrange: () => Promise<unknown>]>([
  [
    "Asset Manager",
    2,
    async () => {
      await page.getByLabel("Search assets").fill("copy");
      await page.getByRole("option", { name: "Copy 7 " }).click();
    },
  ],
  [
    "Tileset Editor",
    2,
    async () => {
      await button(/^Tile 40:/).click();
      await page.getByLabel("Zoom").fill("4");
    },
  ],
  [
    "Sprite & Animation Studio",
    2,
    async () => {
      await page.getByLabel("Sprite sheet").selectOption("Hero sheet");
      await button(/^Walk/).click();
      await button(/^Frame 4,/).click();
      await page.getByLabel("Zoom").fill("6");
      await page.getByLabel("Pixel grid").check();
    },
  ],
  [
    "Sprite & Animation Studio",
    3,
    async () => {
      await button("Paint pixels").click();
      await button(/^Frame 5,/).click();
      await button("Eraser").click();
      await page.getByLabel("Zoom").fill("16");
      await page.getByLabel("Onion skin").fill("2");
    },
  ],
  [
    "GUI Editor",
    1,
    async () => {
      await page.getByLabel("Zoom").fill("1.5");
      await button("Health").click();
    },
  ],
  ["Audio Manager", 2, () => page.getByRole("option", { name: "Copy 7 " }).click()],
  [
    "Character Studio",
    1,
    async () => {
      await page
        .getByRole("navigation", { name: "Character collections" })
        .getByRole("button")
        .nth(4)
        .click();
      await button("Face west").click();
      await page.getByLabel("New character name").fill("Rosa");
    },
  ],
])("%s keeps its %i scroll positions, zoom and selection", async (tool, scrolled, arrange) => {
  await openTool(page, tool);
  await arrange();
  await scrollToMiddles();
  const left = await readView();
  expect(left.scrolled.length).toBeGreaterThanOrEqual(scrolled);

  await page.getByRole("tab", { name: "Meadow" }).click();
  await page.getByLabel("Meadow tile map").click();
  await openTool(page, "Database");
  await page.getByRole("option").first().click();
  await page.getByRole("tab", { name: tool }).click();
  await expect.poll(readView, { timeout: 20_000 }).toEqual(left);

  await button(`Close ${tool}`).click();
  await openTool(page, tool);
  await expect.poll(readView, { timeout: 20_000 }).toEqual(left);
});

it("renders only the visible tiles of a large sheet, but the arrow keys reach them all", async () => {
  await openTool(page, "Tileset Editor");
  await button(/^Tile 40:/).click();
  const focused = page.locator(".tile-sheet :focus");
  // The project has an additional tile.
  const last = createContourTileset().tiles.length;
  for (const [key, tileId] of [
    ["End", last],
    ["ArrowLeft", last - 1],
    ["Home", 0],
    ["End", last],
  ] as const) {
    await page.keyboard.press(key);
    await button(new RegExp(`^Tile ${tileId}:`))
      .and(focused)
      .waitFor();
    expect(await isInSight(focused)).toBe(true);
  }
  expect(await button(/^Tile \d+:/).count()).toBeLessThan(last / 2);

  // The focused tile stays reachable after it is scrolled out of view.
  await page.locator(".tile-sheet-scroller").evaluate((view) => view.scrollTo(0, 0));
  await button(/^Tile 1:/).waitFor();
  await page.keyboard.press("ArrowLeft");
  await button(new RegExp(`^Tile ${last - 1}:`))
    .and(focused)
    .waitFor();
  await page.keyboard.press("Enter");
  await button(new RegExp(`^Tile ${last - 1}:`))
    .and(page.locator("[aria-pressed=true]"))
    .waitFor();
});

it.each([
  ["Tileset Editor", ".tile-sheet-scroller", 0.2],
  // The frame is smaller than the view, so only its middle can stay in place.
  ["Sprite & Animation Studio", ".paint-view, .preview-canvas", 0.5],
  ["GUI Editor", ".gui-work", 0.2],
])("%s zooms around the pointer with Ctrl+wheel, not the whole window", async (tool, view, pointed) => {
  await openTool(page, tool);
  const zoom = page.getByLabel("Zoom");
  await zoom.fill((await zoom.getAttribute("max"))!);
  const { x, y, width, height } = (await page.locator(view).first().boundingBox())!;
  const pointerX = x + width * pointed;
  const pointInContent = () =>
    page.locator(view).evaluateAll(([shown], pointerX) => {
      const content = (shown!.firstElementChild ?? shown!).getBoundingClientRect();
      return (pointerX - content.left) / content.width;
    }, pointerX);
  const before = await pointInContent();
  await page.mouse.move(pointerX, y + height / 2);
  await page.keyboard.down("Control");
  await page.mouse.wheel(0, 100);
  await page.keyboard.up("Control");
  await expect.poll(() => zoom.inputValue()).not.toBe(await zoom.getAttribute("max"));
  expect(await pointInContent()).toBeCloseTo(before, 2);
});

it("doesn't drag an asset's picture, because dropping it on the Asset Manager would import a copy", async () => {
  await openTool(page, "Asset Manager");
  await button(/^tilesets/).click();
  const isDragged = page.evaluate(
    () =>
      new Promise((resolve) => {
        addEventListener("dragstart", () => resolve(true), { once: true });
        addEventListener("mouseup", () => resolve(false), { once: true });
      }),
  );
  await page.locator(".asset-image").first().dragTo(page.getByLabel("Asset details"));
  expect(await isDragged).toBe(false);
  await button(/^sprites/).click();
});

it("selects the first matching asset with Enter", async () => {
  await openTool(page, "Asset Manager");
  await page.getByLabel("Search assets").fill("copy 4");
  await page.keyboard.press("Enter");
  await page.getByRole("option", { name: /^Copy 4/, selected: true }).waitFor();
  await page.keyboard.press("ArrowRight");
  await page.getByRole("option", { name: /^Copy 40/, selected: true }).waitFor();
});

it("scrolls to an added frame, while the current one stays selected", async () => {
  await openTool(page, "Sprite & Animation Studio");
  await page.getByLabel("Sprite sheet").selectOption("Hero sheet");
  await button(/^Walk/).click();
  await button(/^Frame 2,/).click();
  await button("＋ Frame").click();
  const added = button(new RegExp(`^Frame ${COPIES + 1},`));
  await expect.poll(() => isInSight(added)).toBe(true);
  expect(await button(/^Frame 2,/).getAttribute("aria-current")).toBe("true");
});

it.each([
  ["Event Editor", "Events"],
  ["Asset Manager", "Assets"],
  ["Audio Manager", "Audio entries"],
])("%s keeps the selected entry visible when the window gets lower", async (tool, list) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  await openTool(page, tool);
  const entries = page.getByRole("listbox", { name: list });
  // The first press selects an entry if none is selected.
  for (const _ of "12") await entries.press("End");
  const last = entries.getByRole("option", { selected: true });
  await expect.poll(() => isInSight(last)).toBe(true);
  await page.setViewportSize({ width: 1440, height: 720 });
  await expect.poll(() => isInSight(last)).toBe(true);
});

it("returns to the last assets in a window where the scroll bar takes the place of a column", async () => {
  await page.setViewportSize({ width: 1366, height: 680 });
  await openTool(page, "Asset Manager");
  await page.getByLabel("Search assets").fill("");
  const entries = page.getByRole("listbox", { name: "Assets" });
  for (const key of ["Home", "End"]) await entries.press(key);
  const last = entries.getByRole("option", { selected: true });
  await expect.poll(() => isInSight(last)).toBe(true);
  await openTool(page, "Audio Manager");
  await openTool(page, "Asset Manager");
  await expect.poll(() => isInSight(last)).toBe(true);
});

it.each([
  ["Asset Manager", "Import Asset", "png", (number: number) => drawNumberedSheet(number, 1)],
  ["Audio Manager", "Import Sound Effect", "wav", (number: number) => toneWave(100 * number, 0.1)],
])("%s shows all imported files", async (tool, importFiles, type, contentOf) => {
  const desk = await mkdtemp(join(tmpdir(), "halvane-desk-"));
  const paths = Array.from({ length: 8 }, (_, index) => join(desk, `new-${index + 1}.${type}`));
  await Promise.all(paths.map((path, index) => writeFile(path, contentOf(index + 1))));
  await openTool(page, tool);
  await page.getByRole("listbox").press("Home");
  await editor.answerDialog(paths);
  await button(importFiles).click();
  for (const name of [/^new-1/, /^new-8/]) {
    await expect.poll(() => isInSight(page.getByRole("option", { name }))).toBe(true);
  }
});
