/*
 * Checks that menus, messages, shops and credits stay readable and hard to misuse in a small
 * Chromium window. The tests share one browser and one served game, but each gets a new page with
 * a new game already running. Tests that need other project data serve their own game and open it
 * in the same page. Most tests prepare a situation through `window.halvaneGame`, act with keys or
 * clicks, and then measure boxes, focus or state.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Browser, Locator, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import {
  beginNewGame,
  exportedFiles,
  noticesOn,
  openBrowser,
  passFrames,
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
  // Several tests below calculate with this height of 360 pixels.
  page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  await beginNewGame(page, game);
});
afterEach(() => page.close());
// If the browser doesn't start, `game` is never set, hence the optional calls.
afterAll(async () => {
  await browser?.close();
  await game?.close();
});

/** The focused control's text up to its first comma, and whether its beginning and its end are visible. */
const seenOfFocused = () =>
  page.evaluate(() => {
    const control = document.activeElement!;
    const { top, bottom } = control.getBoundingClientRect();
    // Starts with the whole window and narrows the range with each ancestor that clips. In a
    // window of 360 pixels with a list from 40 to 300, a control from 280 to 420 begins in sight,
    // but doesn't end there.
    let [from, to] = [0, innerHeight];
    for (let part = control.parentElement; part; part = part.parentElement) {
      // Such an ancestor doesn't clip its content, so its box says nothing about what is visible.
      if (getComputedStyle(part).overflowY === "visible") continue;
      const visible = part.getBoundingClientRect();
      [from, to] = [Math.max(from, visible.top), Math.min(to, visible.bottom)];
    }
    // One pixel of tolerance, because the boxes can have fractions.
    return {
      word: control.textContent!.split(",")[0],
      beginsInSight: top >= from - 1,
      endsInSight: bottom <= to + 1,
    };
  });

/** Reads the focused control, then all after it and back to the first, with the arrow keys alone. */
async function expectReadable(...words: string[]): Promise<void> {
  const press = async (key: string) => {
    await page.keyboard.press(key);
    // Gives the game time to move the focus or to scroll before the next measurement.
    await passFrames(page, 2);
  };
  for (const word of words) {
    if (word !== words[0]) await press("ArrowDown");
    // The end has to be hidden at first. A control that fits the screen would prove nothing about
    // scrolling.
    await expect.poll(seenOfFocused).toEqual({ word, beginsInSight: true, endsInSight: false });
    // While the end is hidden, ArrowDown may only scroll. The check after the loop fails if the
    // focus has moved on too early.
    while (!(await seenOfFocused()).endsInSight) await press("ArrowDown");
    expect(await seenOfFocused()).toMatchObject({ word });
  }
  // The way back starts at the end of the last control, which still has the focus, so no key is
  // needed before the first round.
  for (const word of words.toReversed()) {
    while (!(await seenOfFocused()).beginsInSight) await press("ArrowUp");
    expect(await seenOfFocused()).toMatchObject({ word });
    // Skipped for the first word, so the focus ends where it began.
    if (word !== words[0]) await press("ArrowUp");
  }
}

/**
 * `exact` is needed because a name otherwise also matches every dialog that merely contains it.
 * The locator is looked up anew on each use, so it can also wait for a dialog to disappear.
 */
const menu = (name: string) => page.getByRole("dialog", { name, exact: true });

it("shows the whole pause menu, and closes any screen with one click", async () => {
  // The served game comes from the same fixture, so this item's ID and name are valid there.
  const [item] = createSmallProject().database.items;
  await page.evaluate((id) => {
    window.halvaneGame!.state.inventory[id] = 1;
  }, item!.id);
  await page.keyboard.press("Escape");
  // Ends with false, so the clicks below run without high contrast.
  for (const highContrast of [true, false]) {
    await page.evaluate((on) => {
      window.halvaneGame!.debug!.accessibility.update({ highContrast: on });
    }, highContrast);
    // The number of pixels that can only be reached by scrolling. Both heights are rounded to
    // integers, so 1 is accepted.
    const hidden = await menu("Paused")
      .locator(".runtime-menu__content")
      .evaluate((content) => content.scrollHeight - content.clientHeight);
    expect(hidden).toBeLessThanOrEqual(1);
  }

  await page.getByRole("menuitem", { name: "Items" }).click();
  await menu("Items").getByRole("menuitem", { name: item!.name }).click();
  await menu("Items").getByRole("group").waitFor();
  // The item's details are open at this point, and this one click has to close the whole dialog,
  // not only the details.
  await menu("Items").getByRole("button", { name: "Back" }).click();
  await menu("Items").waitFor({ state: "detached" });
  await menu("Paused").getByRole("button", { name: "Back" }).click();
  await menu("Paused").waitFor({ state: "detached" });
});

it("shows the title screen with all its warnings on phones, upright and sideways", async () => {
  // The game saves to slot 1 on F5, so the title menu below has to fit with one more entry.
  await page.keyboard.press("F5");
  // Simulates Safari, which shows the longest warning, on a phone without a gamepad, which shows a second warning.
  await page.addInitScript(() => {
    Object.defineProperty(navigator, "vendor", { value: "Apple Computer, Inc." });
    // Answers every media query with no. The script only takes effect with the reload that
    // follows.
    window.matchMedia = (query) => ({ matches: false, media: query, addEventListener() {} }) as never;
  });
  await page.reload();
  await page.getByText("Safari deletes saves after a week").waitFor();
  for (const [width, height] of [
    [320, 568],
    [375, 667],
    [568, 320],
    [667, 375],
  ] as const) {
    await page.setViewportSize({ width, height });
    // The elements arrive in document order, so this relies on the menu coming before the
    // warnings.
    const [menu, ...advice] = await page.evaluate(() =>
      Array.from(document.querySelectorAll(".title-menu, .title-warning"), (part) => {
        const { left, top, right, bottom } = part.getBoundingClientRect();
        return { left, top, right, bottom };
      }),
    );
    expect(advice).toHaveLength(2);
    for (const { left, top, right, bottom } of advice) {
      // Soft checks don't stop the test, so one run reports every size that fails.
      expect.soft(bottom, `${width} × ${height}`).toBeLessThanOrEqual(height);
      expect.soft(right, `${width} × ${height}`).toBeLessThanOrEqual(width);
      // A warning may be below the menu or to the right of it. If the menu ends at 200 pixels, a
      // warning that starts at 210 passes, whatever its left edge.
      expect.soft(top >= menu!.bottom || left >= menu!.right, `${width} × ${height}`).toBe(true);
    }
  }
});

it("lists all keys on the title screen in a website's frame, on a small laptop and with large text", async () => {
  // A saved game adds the entry "Continue".
  await page.keyboard.press("F5");
  await page.reload();
  await page.getByRole("button", { name: "Continue" }).waitFor();
  for (const [width, height] of [
    [960, 540],
    [853, 480],
    [800, 450],
    // The same layout as in 1280 × 720 at the largest interface scale.
    [640, 360],
  ] as const) {
    await page.setViewportSize({ width, height });
    for (const keys of ["WASD or arrows / Shift", "Space or Z / Q", "R / hold F", "Esc or M / Tab"]) {
      const box = await page.getByText(keys).boundingBox();
      // A text that isn't visible has no box. Infinity makes it fail the check instead of being
      // passed over.
      const bottom = box ? box.y + box.height : Number.POSITIVE_INFINITY;
      expect.soft(bottom, `${keys} at ${width} × ${height}`).toBeLessThanOrEqual(height);
    }
    const buttons = (await page.locator(".title-menu").boundingBox())!;
    const controls = (await page.locator(".title-controls").boundingBox())!;
    // With buttons from x = 40 and a width of 200, the keys must start at 240 or further right, or
    // else below the buttons.
    const isBeside = controls.x >= buttons.x + buttons.width || controls.y >= buttons.y + buttons.height;
    expect.soft(isBeside, `the keys cover no button at ${width} × ${height}`).toBe(true);
  }
});

it("removes notices that would cover the game-over panel", async () => {
  await page.keyboard.press("F5");
  // Reads the recorded notices rather than the screen, so the save is noticed even if its notice
  // is already gone.
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 1.");
  // With `void`, the function returns nothing. Otherwise `evaluate` would wait for a command that
  // itself waits for the click below.
  await page.evaluate(() => void window.halvaneGame!.debug!.runCommands([{ type: "gameOver" }]));
  await menu("Game over").waitFor();
  expect(await page.getByText("Saved to slot 1.").count()).toBe(0);
  await menu("Game over").getByRole("button", { name: "Continue from slot 1" }).click();
  await menu("Game over").waitFor({ state: "detached" });
});

it("keeps messages and the game-over menu within the screen at the largest interface scale", async () => {
  // A part without a box isn't visible and counts as cut off. Only the vertical position is
  // checked.
  const isWhole = (box: { y: number; height: number } | null) =>
    box !== null && box.y >= 0 && box.y + box.height <= 360;
  // A saved game adds the entry "Continue".
  await page.keyboard.press("F5");
  await page.evaluate(() => {
    const { debug } = window.halvaneGame!;
    debug!.accessibility.update({ uiScale: 2 });
    // Both commands belong to one run, so the game-over menu follows as soon as the message has
    // been read.
    void debug!.runCommands([
      { type: "showText", speaker: "Willow", text: "The road is long. ".repeat(20) },
      { type: "gameOver" },
    ]);
  });
  const said = page.locator(".runtime-dialogue").getByText("The road is long.");
  await said.waitFor();
  expect(await page.locator(".runtime-dialogue").boundingBox()).toSatisfy(isWhole);
  // The number of pages depends on the layout, so this presses Enter until the message is gone.
  while (await said.isVisible()) await page.keyboard.press("Enter");
  await menu("Game over").waitFor();
  expect(await menu("Game over").getByRole("button").count()).toBe(3);
  // Measures each direct child by itself, since the panel's own box wouldn't show which part
  // leaves the screen.
  for (const part of await menu("Game over").locator("> *").all()) {
    expect(await part.boundingBox()).toSatisfy(isWhole);
  }
});

it("shows choices that are too long for the screen from their beginning to their end", async () => {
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
  await expectReadable("First", "Second", "Third");
});

it("shows items with long descriptions from their beginning to their end", async () => {
  const bundle = createSmallProject();
  const letters = bundle.database.items.slice(0, 2);
  // The names end with a comma, so `seenOfFocused` returns "Letter 0" without the description that
  // follows.
  for (const [index, letter] of letters.entries()) {
    Object.assign(letter, {
      name: `Letter ${index},`,
      category: "quest",
      consumable: false,
      description: "Dear friend!\n".repeat(60),
    });
  }
  // The files are written from the bundle here, so later changes to it wouldn't reach the game.
  const ownGame = await serveGame(exportedFiles(bundle));
  // The server has to be closed even if a check fails, because `afterAll` only knows the shared
  // one.
  try {
    await beginNewGame(page, ownGame);
    await page.evaluate(
      (ids) => {
        for (const id of ids) window.halvaneGame!.state.inventory[id] = 1;
      },
      letters.map(({ id }) => id),
    );
    await page.keyboard.press("Escape");
    await page.getByRole("menuitem", { name: "Items" }).click();
    await menu("Items").getByRole("tab", { name: "Quest" }).click();
    // Moves the focus from the tab to the first letter, where `expectReadable` has to start.
    await page.keyboard.press("ArrowDown");
    await expectReadable("Letter 0", "Letter 1");
  } finally {
    await ownGame.close();
  }
});

it("moves the focus at once if only the space around a list is hidden", async () => {
  await page.evaluate(() => window.halvaneGame!.debug!.accessibility.update({ uiScale: 1.5 }));
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Save" }).click();
  const slot = (number: number) => menu("Save Game").getByRole("menuitem", { name: `Slot ${number}` });
  await slot(3).focus();
  // Below the last slot, there is a line to read before the focus returns to the first one.
  for (const key of ["ArrowDown", "ArrowDown", "ArrowUp"]) await page.keyboard.press(key);
  // The first ArrowDown shows the line, the second goes to slot 1, and ArrowUp has to lead
  // straight back to slot 3. If it first scrolled through the empty space above the list, the
  // focus would still be on slot 1.
  expect(await slot(3).evaluate((row) => row === document.activeElement)).toBe(true);
});

it("covers little of a battle at a very low resolution", async () => {
  const bundle = createSmallProject();
  bundle.manifest.settings.display.resolution = { width: 160, height: 144 };
  const ownGame = await serveGame(exportedFiles(bundle));
  try {
    // Exactly five times the game's resolution of 160 × 144.
    await page.setViewportSize({ width: 800, height: 720 });
    await beginNewGame(page, ownGame);
    await page.evaluate((id) => {
      void window.halvaneGame!.debug!.runCommands([
        { type: "startBattle", enemyIds: [id], battleMode: "on-map" },
      ]);
    }, bundle.database.enemies[0]!.id);
    const prompt = await page.getByText("Hold X to flee").boundingBox();
    // The prompt may take up less than a tenth of the height, which is 72 pixels.
    expect(prompt!.height).toBeLessThan(720 / 10);
  } finally {
    await ownGame.close();
  }
});

it("doesn't overwrite texts that the browser has translated", async () => {
  const enemyId = createSmallProject().database.enemies[0]!.id;
  await page.evaluate((id) => {
    const { debug } = window.halvaneGame!;
    // The whole message has to be there at once. Text that is still being written would change by
    // itself.
    debug!.accessibility.update({ instantText: true });
    void debug!.runCommands([
      { type: "showText", speaker: "Willow", text: "Run!" },
      { type: "startBattle", enemyIds: [id], battleMode: "on-map" },
    ]);
  }, enemyId);
  const translated = "Uciekaj! ".repeat(40);
  for (const [line, words] of [
    [".runtime-dialogue__message", "Run!"],
    [".runtime-battle-prompt", "Hold X to flee"],
  ] as const) {
    const shown = page.locator(line, { hasText: words });
    await shown.waitFor();
    // Keeps the element itself, because the locator searches for the original words and finds
    // nothing once they are replaced.
    const [element] = await shown.elementHandles();
    await element!.evaluate((box, text) => {
      // Changes the existing text node, so the game's own reference to it, if it has one, stays
      // valid.
      box.firstChild!.textContent = text;
    }, translated);
    // Ten frames in which the game could put its own text back.
    await passFrames(page, 10);
    expect(await element!.textContent()).toBe(translated);
    // Closes the message, so that the battle with the second text can start.
    await page.keyboard.press("Enter");
  }
});

it("shows every word of a long text page by page, and the question after it from its beginning", async () => {
  // Every word is different, so a set can tell which ones have been seen.
  const words = Array.from({ length: 90 }, (_, index) => `w${index}`);
  const says = { type: "showText", speaker: "Willow", text: words.join(" ") } as const;
  const choices = Array.from({ length: 9 }, (_, way) => ({
    text: `Along the road number ${way}`,
    commands: [],
  }));
  await page.evaluate(
    (commands) => {
      const { debug } = window.halvaneGame!;
      debug!.accessibility.update({ uiScale: 2, textSpeed: 100, instantText: false });
      // The same message comes twice, which shows that the second one starts again from its first
      // page.
      void debug!.runCommands(commands);
    },
    [says, says, { type: "showChoices", prompt: "Which way?", choices }] as const,
  );
  /** The visible words, or none while the text is still being written. */
  const wordsInSight = () =>
    page.evaluate(async () => {
      const box = document.querySelector(".runtime-dialogue__message")!;
      const before = box.textContent;
      for (let frames = 0; frames < 5; frames += 1) await new Promise(requestAnimationFrame);
      // If the text has changed within five frames, it is still being written. The empty result
      // makes the poll try again.
      if (box.textContent !== before) return [];
      const text = box.firstChild as Text;
      const written = document.createRange();
      const { top, bottom } = box.getBoundingClientRect();
      return [...text.data.matchAll(/\S+/g)].flatMap(({ 0: word, index }) => {
        // Measures each word on its own. "w10" starts at index 30, after ten words of two letters
        // and a space each, so its range goes from 30 to 33. Words that are partly cut off at the
        // top or bottom don't count.
        written.setStart(text, index);
        written.setEnd(text, index + word.length);
        const place = written.getBoundingClientRect();
        return place.top >= top && place.bottom <= bottom ? word : [];
      });
    });
  for (let text = 0; text < 2; text += 1) {
    const read = new Set<string>();
    while (read.size < words.length) {
      // `read` holds the words from the start without a gap, so its size is the index of the first
      // unread one. After a page with w0 to w24, the next page has to show w25. If a page skips
      // it, the poll times out.
      const next = words[read.size];
      await expect.poll(wordsInSight).toContain(next);
      for (const word of await wordsInSight()) read.add(word);
      // Only pressed once the page is completely written and read. On the last page, it leads on
      // to the next message or to the question.
      await page.keyboard.press("Enter");
    }
    // A set keeps the order of insertion, so this also checks the order of the words.
    expect([...read]).toEqual(words);
  }
  await expect.poll(seenOfFocused).toMatchObject({ word: "Along the road number 0", beginsInSight: true });
});

it("ignores an extra press when there is nothing left to heal or to remove", async () => {
  await page.evaluate(() => {
    const { debug, state } = window.halvaneGame!;
    // Two potions, so that one is left for an extra press to use.
    Object.assign(state.inventory, { "item-potion": 2, "item-sword": 1 });
    const target = { kind: "leader" } as const;
    // Returned, so that `evaluate` waits until the damage is done. Without it, there would be
    // nothing to heal.
    return debug!.runCommands([
      { type: "changeHp", target, operation: "subtract", amount: 1, allowKnockout: false },
    ]);
  });
  // An extra press that lands on another control shows up here as a changed hotbar or changed
  // equipment. The number of potions isn't compared.
  const belongings = () =>
    page.evaluate(() => {
      const { hotbarItemIds, actorEquipment } = window.halvaneGame!.state;
      return { hotbarItemIds, worn: actorEquipment["actor-mira"] };
    });
  const pressTwice = async (control: Locator) => {
    await control.press("Enter");
    const after = await belongings();
    // Goes to whatever has the focus after the first press, which needn't be the same control.
    await page.keyboard.press("Enter");
    expect(await belongings()).toEqual(after);
  };
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Items" }).click();
  await menu("Items").getByRole("menuitem", { name: "Potion" }).click();
  await pressTwice(menu("Items").getByRole("button", { name: "Use on" }));
  const healed = await belongings();
  // Pressing slowly must not help either: with nothing left to heal, these presses have to do
  // nothing.
  for (let presses = 0; presses < 4; presses += 1) {
    await page.waitForTimeout(600);
    await page.keyboard.press("Enter");
  }
  expect(await belongings(), "slow presses on a potion").toEqual(healed);
  await menu("Items").getByRole("button", { name: "Back" }).click();

  await page.getByRole("menuitem", { name: "Equip" }).click();
  const button = (name: string) => menu("Equip").getByRole("button", { name });
  await pressTwice(button("Remove All"));
  // Puts equipment on again after "Remove All", so that the weapon slot has something to remove.
  await button("Optimize").click();
  await menu("Equip").getByRole("menuitem", { name: "Weapon" }).click();
  // After the player has moved the focus, the first press counts.
  await page.keyboard.press("ArrowRight");
  await pressTwice(menu("Equip").getByRole("menuitem", { name: "(remove)" }));
  expect((await belongings()).worn).not.toHaveProperty("slot-weapon");
});

it("debounces presses that would discard an item or overwrite a save", async () => {
  // Hides the outer `game`, the server, within this test. The result contains everything that an
  // unwanted load, save or discard would change.
  const game = () =>
    page.evaluate(() => {
      const { state } = window.halvaneGame!;
      const saves = Object.entries(localStorage).filter(([key]) => key.includes("save"));
      return { currency: state.currency, swords: state.inventory["item-sword"], saves };
    });
  await page.keyboard.press("F5");
  await page.evaluate(() => {
    // Set after the save, so the running game differs from it. An accidental load or overwrite
    // therefore shows in the comparison.
    Object.assign(window.halvaneGame!.state, { currency: 77, inventory: { "item-sword": 1 } });
  });
  const before = await game();
  /** Presses Enter several times, faster than anyone could read. */
  const pressInHaste = (control: Locator) =>
    control.evaluate((element: HTMLElement) => {
      // A frozen clock, so that a slow machine adds no pause between the presses.
      const now = performance.now();
      // An own property hides the inherited method until it is deleted below, which only works
      // because it is configurable.
      Object.defineProperty(performance, "now", { value: () => now, configurable: true });
      element.focus();
      for (let presses = 0; presses < 4; presses += 1) {
        for (const type of ["keydown", "keyup"]) {
          const press = { code: "Enter", key: "Enter", bubbles: true, cancelable: true };
          // Uses the element that has the focus at that moment, because the first press may open a
          // screen and move the focus there.
          document.activeElement!.dispatchEvent(new KeyboardEvent(type, press));
        }
      }
      Reflect.deleteProperty(performance, "now");
    });
  await page.keyboard.press("Escape");
  // The first press opens the list. The others must not load the save in it.
  await pressInHaste(page.getByRole("menuitem", { name: "Load" }));
  await menu("Load Game").getByRole("button", { name: "Back" }).click();
  // The extra presses may get as far as the question, but must not answer it.
  await pressInHaste(page.getByRole("menuitem", { name: "Save" }));
  await menu("Save Game").getByText("Overwrite slot 1?").waitFor();
  // Another window of the game saves while the list is open.
  const second = before.saves[0]![0].replace(/0$/, "1");
  await page.evaluate(([key, save]) => localStorage.setItem(key!, save!), [second, before.saves[0]![1]]);
  // The list still calls the slot empty, but the game has to notice the new save and ask first.
  await menu("Save Game").getByRole("menuitem", { name: "Slot 2 Empty" }).click();
  await menu("Save Game").getByText("Overwrite slot 2?").waitFor();
  // Removes the other window's save again, since the comparison below expects the saves from
  // before.
  await page.evaluate((key) => localStorage.removeItem(key), second);
  await menu("Save Game").getByRole("button", { name: "Back" }).click();
  await page.getByRole("menuitem", { name: "Items" }).click();
  await menu("Items").getByRole("tab", { name: "Weapons" }).click();
  await pressInHaste(menu("Items").getByRole("menuitem"));
  expect(await game()).toEqual(before);
  for (let presses = 0; presses < 3; presses += 1) {
    await page.waitForTimeout(400);
    await page.keyboard.press("Enter");
  }
  expect(await game(), "slow presses on a weapon").toEqual(before);

  // After a pause, the press counts.
  await page.keyboard.press("ArrowDown");
  // Repeats the press until the sword is gone. Undefined means that its entry has left the
  // inventory, not that the count is 0.
  await expect
    .poll(async () => {
      await page.keyboard.press("Enter");
      await page.waitForTimeout(400);
      return (await game()).swords;
    })
    .toBeUndefined();
});

it("moves on to the next weapon when the last unit of one is discarded", async () => {
  const bundle = createSmallProject();
  const sword = bundle.database.items.find(({ id }) => id === "item-sword")!;
  // Copies of the sword, so they appear under the same tab, with IDs and names of their own.
  const weapons = ["Axe", "Bow", "Club"].map((name) => ({ ...sword, id: `item-${name}`, name }));
  bundle.database.items.push(...weapons);
  const armory = await serveGame(exportedFiles(bundle));
  await beginNewGame(page, armory);
  await page.evaluate(
    (inventory) => Object.assign(window.halvaneGame!.state, { inventory }),
    Object.fromEntries(weapons.map(({ id }) => [id, 1])),
  );
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Items" }).click();
  await menu("Items").getByRole("tab", { name: "Weapons" }).click();
  const discard = async (name: string) => {
    await menu("Items").getByRole("menuitem", { name }).click();
    await menu("Items").getByRole("button", { name: "Discard" }).click();
    // The focus is only read after the row has gone, since it moves because of the removal.
    await menu("Items").getByRole("menuitem", { name }).waitFor({ state: "detached" });
    return (await seenOfFocused()).word;
  };
  // From Axe, Bow and Club, the middle one goes first, and the focus moves down to Club. Without
  // Club there is no next row, so it moves up to Axe. With the list empty, only the tab remains.
  expect(await discard("Bow")).toMatch(/^Club/);
  expect(await discard("Club"), "the last row").toMatch(/^Axe/);
  expect(await discard("Axe"), "the open tab").toMatch(/^Weapons/);
  await armory.close();
});

it("shows a shop's goods to the end, even if the player can only afford the first", async () => {
  const { items } = createSmallProject().database;
  await page.evaluate(
    ([cheap, expensive]) => {
      const { debug, state } = window.halvaneGame!;
      debug!.accessibility.update({ uiScale: 2 });
      // Just enough for the first item.
      state.currency = cheap!.price;
      // Four goods, the last three of them the same expensive one, so that the list is longer than
      // its box.
      const itemIds = [cheap!.id, ...Array<string>(3).fill(expensive!.id)];
      void debug!.runCommands([{ type: "openShop", title: "Shop", itemIds }]);
    },
    ["item-potion", "item-sword"].map((wanted) => items.find(({ id }) => id === wanted)!),
  );
  const goods = page.getByRole("dialog", { name: "Shop" }).locator(".runtime-shop__list");
  await goods.waitFor();
  for (let presses = 0; presses < 4; presses += 1) await page.keyboard.press("ArrowDown");
  // What is still hidden below the visible part. A list of 400 pixels in a box of 250 that is
  // scrolled by 145 leaves 5.
  const hidden = await goods.evaluate((list) => list.scrollHeight - list.clientHeight - list.scrollTop);
  expect(hidden).toBeLessThan(10);
});

it("treats a double click on a menu entry like a single click", async () => {
  await page.keyboard.press("Escape");
  for (const [row, title] of [
    ["Items", "Items"],
    ["Equip", "Equip"],
    ["Save", "Save Game"],
    ["Options", "Options"],
  ] as const) {
    const opened = async (clickCount: number) => {
      await menu("Paused").getByRole("menuitem", { name: row }).click({ clickCount });
      // The markup doesn't contain the current values of inputs, so they are compared separately.
      const shown = await menu(title).evaluate((screen) => [
        screen.innerHTML,
        ...Array.from(screen.querySelectorAll("input"), ({ value, checked }) => `${value} ${checked}`),
      ]);
      // The second click must not close the pause menu underneath, which the next round needs.
      await menu(title).getByRole("button", { name: "Back" }).dblclick();
      return shown;
    };
    expect(await opened(2)).toEqual(await opened(1));
  }
});

it("keeps the interface scale setting visible while the player changes it", async () => {
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Options" }).click();
  const slider = page.getByLabel("Interface scale");
  const readout = page.locator("[data-readout=uiScale]");
  await slider.focus();
  // Checks every step up to the largest scale, because each one changes the layout.
  while ((await slider.inputValue()) !== "2") {
    await page.keyboard.press("ArrowRight");
    // Measured anew in each round, since the list itself changes with the scale.
    const list = (await menu("Options").locator(".runtime-menu__content").boundingBox())!;
    for (const part of [slider, readout]) {
      const { y, height } = (await part.boundingBox())!;
      expect(y).toBeGreaterThanOrEqual(list.y);
      expect(y + height).toBeLessThanOrEqual(list.y + list.height);
    }
  }
});

it("lets the player read credits to the end with reduced motion", async () => {
  await page.emulateMedia({ reducedMotion: "reduce" });
  await page.evaluate(() => {
    const lines = Array.from({ length: 60 }, (_, line) => `Line ${line}`);
    void window.halvaneGame!.debug!.runCommands([{ type: "scrollingText", lines, speed: 0.1 }]);
  });
  const credits = menu("Scrolling text");
  await credits.getByText("Line 0", { exact: true }).waitFor();
  const last = credits.getByText("Line 59");
  // Seen means that the line starts at least 20 pixels above the lower edge. Without a box, 360
  // stands for a line below the screen.
  const isSeen = async () => ((await last.boundingBox())?.y ?? 360) < 340;
  expect(await isSeen()).toBe(false);
  // The limit ends the loop if the keys don't scroll, and the check below then fails.
  for (let steps = 0; steps < 60 && !(await isSeen()); steps += 1) await page.keyboard.press("ArrowDown");
  expect(await isSeen()).toBe(true);
});

it("scrolls credits at the author's speed, even if they are short", async () => {
  await page.evaluate(() => {
    void window.halvaneGame!.debug!.runCommands([
      { type: "scrollingText", lines: ["The", "end"], speed: 0.5 },
    ]);
  });
  const first = page.getByText("The", { exact: true });
  await first.waitFor();
  const linesInFourSeconds = await first.evaluate((line) => {
    const [roll] = line.parentElement!.getAnimations();
    roll!.pause();
    const [from, to] = [0, 4000].map((time) => {
      // Sets the time of the paused animation directly, so the result doesn't depend on how fast
      // the machine is.
      roll!.currentTime = time;
      return line.getBoundingClientRect();
    });
    // The distance in line heights. With lines of 20 pixels, 40 pixels in four seconds are 2
    // lines, which is 0.5 lines per second.
    return (from!.y - to!.y) / from!.height;
  });
  expect(linesInFourSeconds).toBeCloseTo(2);
  await page.keyboard.press("Escape");
});

it("keeps the indentation and the blank lines of a poem", async () => {
  await page.evaluate(() => {
    const lines = ["moon", "        moon", " "];
    void window.halvaneGame!.debug!.runCommands([{ type: "scrollingText", lines, speed: 0.1 }]);
  });
  const credits = menu("Scrolling text");
  await credits.waitFor();
  const [flush, indented, blank] = await credits.locator("p").evaluateAll((lines) =>
    lines.map((line) => {
      // A range measures the text itself, whereas the paragraph's box can be wider than its text.
      const text = document.createRange();
      text.selectNodeContents(line);
      return { width: text.getBoundingClientRect().width, height: line.clientHeight };
    }),
  );
  // Fails if the eight leading spaces collapse, as both lines would then be equally wide.
  expect(indented!.width).toBeGreaterThan(flush!.width * 1.5);
  expect(blank!.height).toBe(flush!.height);
  await page.keyboard.press("Escape");
});

it("doesn't skip credits with a press that was meant for the previous message", async () => {
  const credits = menu("Scrolling text");
  const pressAt = async (milliseconds: number) => {
    await page.evaluate((now) => {
      performance.now = () => now;
    }, milliseconds);
    await page.keyboard.press("e");
  };
  await page.evaluate(() => {
    // The clock has to stand still before the credits open, so that their start counts as 0.
    performance.now = () => 0;
    void window.halvaneGame!.debug!.runCommands([{ type: "scrollingText", lines: ["The end"], speed: 0.1 }]);
  });
  await credits.waitFor();
  // These presses are 1100 milliseconds apart, and none of them may close the credits. The one at
  // 8000 comes 1800 after the last and has to.
  for (const milliseconds of [4000, 5100, 6200]) await pressAt(milliseconds);
  expect(await credits.count()).toBe(1);
  await pressAt(8000);
  await credits.waitFor({ state: "detached" });
});
