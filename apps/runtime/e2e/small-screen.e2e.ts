import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Browser, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import {
  beginNewGame,
  exportedFiles,
  noticesOn,
  openBrowser,
  type ServedGame,
  serveGame,
} from "./served-game";

let browser: Browser;
let page: Page;
let game: ServedGame;

beforeAll(async () => {
  browser = await openBrowser();
  game = await serveGame(exportedFiles());
});
beforeEach(async () => {
  page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  await beginNewGame(page, game);
});
afterEach(() => page.close());
afterAll(async () => {
  await browser?.close();
  await game?.close();
});

const menu = (name: string) => page.getByRole("dialog", { name, exact: true });

it("shows the whole pause menu, and closes a screen with one click whatever is chosen in it", async () => {
  const [item] = createSmallProject().database.items;
  await page.evaluate((id) => {
    window.halvaneGame!.state.inventory[id] = 1;
  }, item!.id);
  await page.keyboard.press("Escape");
  for (const highContrast of [true, false]) {
    await page.evaluate((on) => {
      window.halvaneGame!.debug!.accessibility.update({ highContrast: on });
    }, highContrast);
    const hidden = await menu("Paused")
      .locator(".runtime-menu__content")
      .evaluate((content) => content.scrollHeight - content.clientHeight);
    expect(hidden).toBeLessThanOrEqual(1);
  }

  await page.getByRole("menuitem", { name: "Items" }).click();
  await menu("Items").getByRole("menuitem", { name: item!.name }).click();
  await menu("Items").getByRole("group").waitFor();
  await menu("Items").getByRole("button", { name: "Back" }).click();
  await menu("Items").waitFor({ state: "detached" });
  await menu("Paused").getByRole("button", { name: "Back" }).click();
  await menu("Paused").waitFor({ state: "detached" });
});

it("leaves no notice of the game over the title of its end", async () => {
  await page.keyboard.press("F5");
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 1.");
  await page.evaluate(() => void window.halvaneGame!.debug!.runCommands([{ type: "gameOver" }]));
  await menu("Game over").waitFor();
  expect(await page.getByText("Saved to slot 1.").count()).toBe(0);
  await menu("Game over").getByRole("button", { name: "Continue from slot 1" }).click();
  await menu("Game over").waitFor({ state: "detached" });
});

it("keeps what is said, and every way on from the end, within the screen in the largest letters", async () => {
  const isWhole = (box: { y: number; height: number } | null) =>
    box !== null && box.y >= 0 && box.y + box.height <= 360;
  // A game that is saved can also be continued.
  await page.keyboard.press("F5");
  await page.evaluate(() => {
    const { debug } = window.halvaneGame!;
    debug!.accessibility.update({ uiScale: 2 });
    void debug!.runCommands([
      { type: "showText", speaker: "Willow", text: "The road is long. ".repeat(20) },
      { type: "gameOver" },
    ]);
  });
  const said = page.getByText("The road is long.");
  await said.waitFor();
  expect(await page.locator(".runtime-dialogue").boundingBox()).toSatisfy(isWhole);
  while (await said.isVisible()) await page.keyboard.press("Enter");
  await menu("Game over").waitFor();
  expect(await menu("Game over").getByRole("button").count()).toBe(3);
  for (const part of await menu("Game over").locator("> *").all()) {
    expect(await part.boundingBox()).toSatisfy(isWhole);
  }
});

it("shows how an answer begins, also one that is longer than the screen has room for", async () => {
  await page.evaluate(() => {
    const { debug } = window.halvaneGame!;
    debug!.accessibility.update({ uiScale: 2 });
    const choices = ["First", "Second", "Third"].map((word) => ({
      text: `${word}, the road is long. `.padEnd(200, "The road is long. "),
      commands: [],
    }));
    void debug!.runCommands([{ type: "showChoices", prompt: "Which way?", choices }]);
  });
  await page.locator(".runtime-dialogue").waitFor();
  const seenOfFocused = () =>
    page.evaluate(() => {
      const choice = document.activeElement!;
      const above = choice.parentElement!.getBoundingClientRect().top - choice.getBoundingClientRect().top;
      return { word: choice.textContent!.split(",")[0], beginsInSight: above <= 1 };
    });
  for (const [key, word] of [
    ["ArrowDown", "Second"],
    ["ArrowDown", "Third"],
    ["ArrowUp", "Second"],
  ] as const) {
    await page.keyboard.press(key);
    await expect.poll(seenOfFocused).toEqual({ word, beginsInSight: true });
  }
});
