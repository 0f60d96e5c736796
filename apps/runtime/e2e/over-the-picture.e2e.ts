/*
 * Checks what lies over the game's picture: dialogues, menus, notices and the HUD. The project
 * gets a quest with a long objective, a HUD with widgets in chosen places, and two menu layouts of
 * its own. The browser and the server are shared, but each test gets a new page and a new game.
 * Most steps run event commands through `run` and then poll the DOM, and for the HUD, which is
 * drawn in the canvas, the scene's objects are read through `display`.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createGuiLayoutFromTemplate } from "@halvane/shared/gui/screen-templates";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Quest } from "@halvane/shared/model/quests";
import type { Browser, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import { DEPTH } from "../src/visual/figures/depths";
import {
  beginNewGame,
  exportedFiles,
  noticesOn,
  openBrowser,
  type ServedGame,
  serveGame,
} from "./served-game";

/**
 * The long objective produces a long notice and the short name a short one, so the time that they
 * stay can be compared. Turning on the one required switch completes the quest.
 */
const QUEST: Quest = {
  id: "quest-bell",
  name: "The Bell",
  description: "",
  category: "",
  prerequisiteQuestIds: [],
  objectives: [
    {
      id: "ring",
      description:
        "Climb the tower behind the mill, oil the old bell, and ring it until everyone in the valley has heard it.",
      type: "switch",
      targetId: "switch-rung",
      requiredAmount: 1,
      optional: false,
      hidden: false,
    },
  ],
  rewardExperience: 0,
  rewardCurrency: 0,
  rewardItemIds: [],
  repeatable: false,
};

const SIZE = { width: 640, height: 360 };

let browser: Browser;
let page: Page;
let game: ServedGame;

beforeAll(async () => {
  browser = await openBrowser();
  game = await serveGame(exportedFiles(projectWithQuestAndWideDisplay()));
});
beforeEach(async () => {
  page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await beginNewGame(page, game);
});
afterEach(() => page.close());
afterAll(async () => {
  await browser?.close();
  await game?.close();
});

function projectWithQuestAndWideDisplay(): ProjectBundle {
  const project = createSmallProject();
  const [display] = project.gui;
  const [name, health] = display!.widgets;
  // The first widget runs along the left edge over the full height of 180, and the added copy
  // begins at 160, near the lower edge. The tests about fading and about covered widgets depend on
  // these places.
  Object.assign(name!, { x: 0, y: 0, width: 116, height: 180 });
  display!.widgets.push({ ...health!, id: "widget-low", y: 160 });
  // One menu from the editor's template, and one without room for its list.
  const items = createGuiLayoutFromTemplate("inventory", SIZE)!;
  const skills = createGuiLayoutFromTemplate("skills", SIZE)!;
  // Removes the container that the list of skills would use, so this layout has no place for its
  // entries.
  skills.widgets = skills.widgets.filter(({ type }) => type !== "scroll-container");
  project.gui.push(items, skills);
  return { ...project, database: { ...project.database, quests: [QUEST] } };
}

/**
 * Returns without waiting for the commands, because messages among them stay open until the test
 * presses a key.
 */
const run = (commands: EventCommand[]) =>
  page.evaluate((list) => void window.halvaneGame!.debug!.runCommands(list), commands);

/** The class names of elements over the game that extend beyond its picture. Allows for rounding to whole pixels. */
const beyondPicture = () =>
  page.evaluate(() => {
    // The canvas is the picture. It can be smaller than the window, so an element may be inside
    // the window and still beyond the picture.
    const picture = document.querySelector("canvas")!.getBoundingClientRect();
    const parts = document.querySelectorAll(
      ".runtime-dialogue, .runtime-dialogue__continue, .runtime-toast, .runtime-menu, .runtime-menu-layer, .runtime-layout__content, .runtime-picture-line",
    );
    return Array.from(parts)
      .filter((part) => part.getClientRects().length > 0)
      .filter((part) => {
        const { left, top, right, bottom } = part.getBoundingClientRect();
        return (
          left < picture.left - 2 ||
          top < picture.top - 2 ||
          right > picture.right + 2 ||
          bottom > picture.bottom + 2
        );
      })
      .map(({ className }) => className);
  });

/** Resizes the window and waits until the picture has adapted. */
async function reshape(width: number, height: number): Promise<void> {
  await page.setViewportSize({ width, height });
  // The picture keeps the ratio 16:9 and is limited by the narrower side. At 1600 by 500 it is 500
  // * 16 / 9, about 889 pixels wide, and at 500 by 900 it is 500 wide.
  const pictureWidth = Math.min(width, (height * 16) / 9);
  await expect
    .poll(() =>
      page.evaluate(() => {
        const picture = document.querySelector("canvas")!.getBoundingClientRect();
        // The left and right edges add up to the window's width when the picture is centered. In a
        // window 1600 wide, edges at 356 and 1244 give 1600.
        return [innerWidth, innerHeight, picture.width, picture.left + picture.right].map(Math.round);
      }),
    )
    .toEqual([width, height, closeTo(pictureWidth), closeTo(width)]);
}

/** The bars beside the picture are rounded to whole pixels. */
const closeTo = (size: number) => expect.closeTo(size, -0.7);

/**
 * Finds the HUD's container by its drawing depth, and lists the visibility of its parts in the
 * order in which they were added. The depth is passed in because the function runs in the browser.
 */
const display = () =>
  page.evaluate((depth) => {
    const objects = window.halvaneGame!.game.scene.scenes[0]!.children.list as Phaser.GameObjects.Container[];
    const { alpha, list } = objects.find((object) => object.depth === depth)!;
    return { opacity: alpha, shown: (list as Phaser.GameObjects.Image[]).map(({ visible }) => visible) };
  }, DEPTH.hudPanel);

const speaking = () => page.locator(".runtime-dialogue");

it("keeps menus and messages within the game's picture at every window size", async () => {
  // Tries four windows, from very wide to tall and very small, with whatever is open at the
  // moment. Polling allows the layout some time to follow the new size.
  const inEveryShape = async () => {
    for (const [width, height] of [
      [1100, 700],
      [500, 900],
      [1600, 500],
      [320, 240],
    ] as const) {
      await reshape(width, height);
      await expect.poll(beyondPicture).toEqual([]);
    }
  };
  await run([{ type: "showText", speaker: "Willow", text: "The road is long. ".repeat(12) }]);
  await speaking().getByText("The road is long.").waitFor();
  // Saves while the message is open, so that a notice and a dialogue are on the screen together.
  await page.keyboard.press("F5");
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 1.");
  await inEveryShape();
  while (await speaking().isVisible()) await page.keyboard.press("Enter");
  await page.keyboard.press("Escape");
  await page.getByRole("dialog", { name: "Paused" }).waitFor();
  await inEveryShape();
  await page.keyboard.press("Escape");

  // A doubled interface with a long question and nine long choices is the hardest case for the
  // available space.
  await page.evaluate(() => window.halvaneGame!.debug!.accessibility.update({ uiScale: 2 }));
  // Text from word processors contains non-breaking spaces.
  const choices = Array.from({ length: 9 }, (_, way) => ({
    text: `Along\u00a0the\u00a0road\u00a0number\u00a0${way}`.repeat(4),
    commands: [],
  }));
  await run([{ type: "showChoices", prompt: "The road is long. ".repeat(12), choices }]);
  await speaking().waitFor();
  await inEveryShape();
  // Content wider than its box would be cut off at the side. The non-breaking spaces rule out the
  // usual line breaks, so the text has to be broken in another way.
  const isCut = (box: Element) => box.scrollWidth > box.clientWidth;
  expect(await page.locator(".runtime-dialogue__choices").evaluate(isCut)).toBe(false);
});

it("hides the pause menu behind a screen opened from it, and restores the focus afterwards", async () => {
  const focused = page.locator(":focus");
  await page.keyboard.press("Escape");
  for (const name of ["Quests", "Status", "Load"]) {
    await page.getByRole("menuitem", { name }).press("Enter");
    // The dialog has the focus even if there is nothing to choose.
    await page.getByRole("dialog", { name }).and(page.locator(":focus, :has(:focus)")).waitFor();
    // The pause menu comes first in the document and the opened screen second. The screen has to
    // be at least as high, or the menu would stick out behind it.
    const heights = await page
      .locator(".runtime-menu")
      .evaluateAll((menus) => menus.map((menu) => menu.getBoundingClientRect().height));
    expect(heights[1]).toBeGreaterThanOrEqual(heights[0]!);
    await page.keyboard.press("Escape");
    // The focus has to return to the entry that opened the screen, not to the first one.
    await page.getByRole("menuitem", { name }).and(focused).waitFor();
  }
});

it("keeps menus with a project's own layout on the screen, with tabs that can be clicked", async () => {
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Items" }).click();
  await page.getByRole("tab", { name: "Weapons" }).click();
  await page.getByRole("tab", { name: "Weapons", selected: true }).waitFor();
  // The content is larger than its box if either scroll size exceeds the visible size, and then
  // scroll bars would appear.
  const scrolls = await page
    .locator(".runtime-layout__content")
    .evaluate((box) => box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight);
  expect(scrolls).toBe(false);
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Skills" }).click();
  // The entries have to appear even though this layout has lost its list container.
  await page.getByRole("dialog", { name: "Skills" }).getByRole("menuitem").first().waitFor();
  expect(await beyondPicture()).toEqual([]);
});

it("shows which choice is selected while the pointer rests on another", async () => {
  const choices = ["Stay", "Go", "Ask"].map((text) => ({ text, commands: [] }));
  await run([{ type: "showChoices", prompt: "What now?", choices }]);
  await speaking().getByRole("button", { name: "Stay" }).and(page.locator(":focus")).waitFor();
  await speaking().getByRole("button", { name: "Go" }).hover();
  const [selected, hovered, other] = await speaking()
    .getByRole("button")
    .evaluateAll((buttons) => {
      // Painting a color on a canvas and reading the pixel turns each CSS notation into four
      // numbers that can be compared. Each button gets its own row, so semitransparent colors
      // don't mix.
      const pen = document.createElement("canvas").getContext("2d")!;
      return buttons.map((button, row) => {
        pen.fillStyle = getComputedStyle(button).backgroundColor;
        pen.fillRect(0, row, 1, 1);
        return [...pen.getImageData(0, row, 1, 1).data];
      });
    });
  // Adds up the differences of the four channels. [10, 20, 30, 255] and [12, 20, 25, 255] differ
  // by 2 + 0 + 5 + 0 = 7.
  const difference = (one: number[], two: number[]) =>
    one.reduce((sum, value, channel) => sum + Math.abs(value - two[channel]!), 0);
  // The hovered choice has to look more like an ordinary one than like the selected one, or the
  // player couldn't tell which choice Enter takes.
  expect(difference(hovered!, other!)).toBeLessThan(difference(hovered!, selected!));
});

it("shows notices after a cutscene has ended, and screen readers announce them", async () => {
  // Screen readers only announce changes in an element that already exists.
  const announcing = await page.evaluateHandle(() => [...document.querySelectorAll("[aria-live=polite]")]);
  // The quest is completed at the start, but a message, a pause and a second message follow. The
  // pause shows that a gap between two messages doesn't count as the end of the cutscene.
  await run([
    { type: "completeQuest", questId: QUEST.id },
    { type: "showText", speaker: "Willow", text: "Listen." },
    { type: "wait", durationMs: 300 },
    { type: "showText", speaker: "Willow", text: "It rings." },
  ]);
  const news = expect.stringContaining("Quest complete: The Bell");
  for (const text of ["Listen.", "It rings."]) {
    const words = speaking().getByText(text);
    await words.waitFor();
    expect(await noticesOn(page)).not.toContainEqual(news);
    while (await words.isVisible()) await page.keyboard.press("Enter");
  }
  await expect.poll(() => noticesOn(page)).toContainEqual(news);
  // The handle still refers to the elements found before the cutscene, so the text must have been
  // put into one of those and not into a newly created element.
  expect(
    await announcing.evaluate((elements) => elements.map(({ textContent }) => textContent)),
  ).toContainEqual(news);
});

it("shows long notices longer than short ones", async () => {
  await run([
    { type: "startQuest", questId: QUEST.id },
    { type: "setSwitch", switchId: "switch-rung", value: true },
  ]);
  // This notice appears after the one about the objective.
  const short = page
    .getByText("Quest complete: The Bell", { exact: true })
    .and(page.locator(".runtime-toast"));
  await short.waitFor();
  await short.waitFor({ state: "detached" });
  // The long notice came first and is still there after the short one has gone, so it was shown
  // for longer.
  expect(await page.locator(".runtime-toast", { hasText: "Climb the tower" }).count()).toBe(1);
});

// The last column holds functions because `page` has no value yet while this table is built. They
// read it when the test calls them.
it.each<[string, EventCommand[], () => Promise<unknown>]>([
  [
    "returns to the title",
    [{ type: "returnToTitle" }],
    () => page.getByRole("button", { name: "New Game" }).waitFor(),
  ],
  ["ends the game", [{ type: "gameOver" }], () => page.getByRole("dialog", { name: "Game over" }).waitFor()],
  [
    "defeats the hero",
    [{ type: "changeHp", target: { kind: "party" }, operation: "set", amount: 0, allowKnockout: true }],
    () => page.getByRole("dialog", { name: "Game over" }).waitFor(),
  ],
])("shows notices before a cutscene %s", async (_what, end, isOver) => {
  // The end follows in the same list of commands, so no later moment remains in which a held-back
  // notice could appear.
  await run([{ type: "completeQuest", questId: QUEST.id }, ...end]);
  await isOver();
  const news = "Quest complete: The Bell";
  // The recorded notices must contain the news, while the page must no longer show it once the
  // ending is on the screen.
  expect(await noticesOn(page)).toContainEqual(expect.stringContaining(news));
  expect(await page.getByText(news).count()).toBe(0);
});

it("fades the HUD while the hero is behind it", async () => {
  const goTo = (x: number) =>
    page.evaluate((column) => window.halvaneGame!.debug!.transfer("map-village", column, 4), x);
  const opacity = async () => (await display()).opacity;
  const ONLY_ONE_SIDE = 3;
  // Goes back to column 9 after each place, so the second round starts with a HUD at full opacity
  // and has to fade it again.
  for (const beneath of [1, ONLY_ONE_SIDE]) {
    await goTo(beneath);
    await expect.poll(opacity).toBeLessThan(0.5);
    await goTo(9);
    await expect.poll(opacity).toBe(1);
  }
});

it("fades a notice while the hero is behind it, except during a dialogue", async () => {
  const goTo = (row: number) =>
    page.evaluate((y) => window.halvaneGame!.debug!.transfer("map-village", 5, y), row);
  const notice = page.getByText("Saved to slot 1.");
  const groundsOpacity = async (selector = ".runtime-toast") => {
    // The notice disappears after some seconds, and a newer one pushes it down to the hero's head.
    if (!(await notice.count())) {
      await page.keyboard.press("F5");
      await run([{ type: "giveItem", itemId: "item-sword", amount: 1 }]);
    }
    // Looks for the toast by its text, because the newer one about the item has the same class.
    return page.evaluate((selected) => {
      const saved = [...document.querySelectorAll<HTMLElement>(selected)].find((toast) =>
        toast.textContent?.startsWith("Saved"),
      );
      // Without a matching toast the result is undefined, which equals none of the expected
      // values, so the poll tries again.
      if (!saved) return undefined;
      // Returns the final color during a fade.
      saved.style.transition = "none";
      // Takes the last number before the closing bracket: "rgba(16, 16, 24, 0.92)" gives 0.92.
      return Number(/[\d.]+(?=\)$)/.exec(getComputedStyle(saved).backgroundColor)?.[0]);
    }, selector);
  };
  await goTo(6);
  // In row 6 the hero is clear of the notice and its ground is almost opaque. In row 1 the hero is
  // behind it, and the ground falls to 0.25.
  await expect.poll(() => groundsOpacity()).toBe(0.92);
  await goTo(1);
  await expect.poll(() => groundsOpacity()).toBe(0.25);
  await run([{ type: "showText", speaker: "Willow", text: "Listen." }]);
  await speaking().waitFor();
  // The selector finds the notice only while it is marked as covering the hero. The full opacity
  // therefore comes from the dialogue and not from a hero who stands elsewhere.
  await expect.poll(() => groundsOpacity(".runtime-toast--covers-hero")).toBe(0.92);
});

it("hides widgets that a message would partly cover, and shows them afterwards", async () => {
  const shown = async () => (await display()).shown;
  // The first widget covers the full height, the last is at the lower edge.
  expect(await shown()).toEqual([true, true, true]);
  await run([{ type: "showText", speaker: "Willow", text: "Listen." }]);
  // Only the added widget at the lower edge disappears. The tall first one stays, although the
  // message reaches over its lower end too.
  await expect.poll(shown).toEqual([true, true, false]);
  while (await speaking().isVisible()) await page.keyboard.press("Enter");
  await expect.poll(shown).toEqual([true, true, true]);
});
