/*
 * Plays an exported small project in a real browser through a simulated gamepad and checks what
 * has the focus, what the game's state holds and which notices appear. The tests share one page
 * and one served game, and their order matters: the first loads the game, and the later two go on
 * in the running game that it leaves behind. Input goes in through `SimulatedPad`, while results
 * are read from the DOM or from `window.halvaneGame` inside the page.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { Browser, Page } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import {
  complaintsOf,
  exportedFiles,
  noticesOn,
  openBrowser,
  passFrames,
  rememberNotices,
  type ServedGame,
  serveGame,
} from "./served-game";
import { SimulatedPad } from "./simulated-pad";

let browser: Browser;
let page: Page;
let game: ServedGame;

beforeAll(async () => {
  browser = await openBrowser();
  page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  game = await serveGame(exportedFiles(projectWithChestAndPit()));
});
afterAll(async () => {
  await game.close();
  await browser.close();
});

/**
 * `touched` decides two things together: a touched event starts when the player steps on it and
 * has no collision, so the hero can walk into it. Otherwise the event blocks its cell and waits
 * for an interaction. Here the chest is the blocking kind and the pit the walkable one.
 */
function event(id: string, x: number, y: number, commands: EventCommand[], touched = false): MapEvent {
  const page = {
    id: "page-only",
    name: "Only",
    conditions: [],
    trigger: touched ? ("player-touch" as const) : ("interaction" as const),
    priority: "same" as const,
    collision: !touched,
    commands,
  };
  return {
    id,
    name: id,
    x,
    y,
    facing: "down",
    movement: "stationary",
    interactionRange: 1.25,
    pages: [page],
  } as MapEvent;
}

/** A project with a chest next to the hero that contains a sword, and a deadly pit a few steps to the right. */
function projectWithChestAndPit() {
  const project = createSmallProject();
  // Replaces the events of the fixture's first map, so the chest and the pit are the only events
  // there. The pit ends the game on touch, so the test must save before it walks to the right.
  project.maps[0]!.events = [
    event("chest", 5, 6, [
      { type: "giveItem", itemId: "item-sword", amount: 1 },
      { type: "showText", speaker: "", text: "A sword!" },
    ]),
    event("pit", 8, 5, [{ type: "gameOver" }], true),
  ];
  return project;
}

const focused = () => page.evaluate(() => document.activeElement?.textContent ?? "");
const state = () => page.evaluate(() => window.halvaneGame!.state);
const running = () => page.locator("[data-runtime-status=running]").waitFor();

it("can be played with only a gamepad, including menus and saves", async () => {
  // Listening starts before the first navigation, so problems during loading count too. The list
  // is compared with an empty one at the very end.
  const complaints = complaintsOf(page);
  const pad = new SimulatedPad(page);
  /** Moves down until the control with this text has the focus, and presses it. */
  const choose = async (text: string) => {
    // The focus is read before each press, so a control that already has it is confirmed without
    // moving. After 40 steps the loop gives up, and the next line fails with the text that was
    // focused instead of running until the test's time is over.
    for (let steps = 0; steps < 40 && !(await focused()).includes(text); steps += 1) await pad.press("down");
    expect(await focused()).toContain(text);
    await pad.press("confirm");
  };
  /** Holds a direction until the setting shows this value. */
  const turn = async (name: string, side: "left" | "right", readout: string) => {
    const row = page.locator("label", { hasText: name });
    // Moves down until the input inside this label has the focus. Without such an input the loop
    // ends only with the test's time limit.
    while (!(await row.locator("input:focus").count())) await pad.press("down");
    await pad.hold(side);
    await row.getByText(readout).waitFor();
    await pad.release(side);
  };
  const screensKeptOn = () =>
    page.evaluate(() => Number(document.documentElement.dataset.screensKeptOn ?? 0));
  // An init script runs in each new document before the page's own scripts, so the game finds the
  // replaced `request` from the start. After the reload further down, the count begins again at 0.
  await page.addInitScript(() => {
    const count = (step: number) => {
      const { dataset } = document.documentElement;
      dataset.screensKeptOn = String(Number(dataset.screensKeptOn ?? 0) + step);
    };
    // Each request adds 1 and each release takes 1 away, so a count of 1 means that exactly one
    // lock is held. Two requests without a release would give 2. The count is kept in an attribute
    // of the document, where the test can read it.
    navigator.wakeLock.request = async () => {
      count(1);
      return { release: async () => count(-1) } as WakeLockSentinel;
    };
  });
  await pad.connect();
  await rememberNotices(page);
  await page.goto(game.url);
  await choose("New Game");
  await running();
  expect(await screensKeptOn()).toBe(1);

  await pad.press("confirm");
  const found = page.locator(".runtime-dialogue").getByText("A sword!");
  await found.waitFor();
  // A message may need more than one press, for example one to finish the text and one to close
  // it, so the number of presses isn't fixed.
  while (await found.isVisible()) await pad.press("confirm");

  // Equips the sword.
  await pad.press("start");
  await choose("Equip");
  await choose("Weapon");
  await choose("Sword");
  expect((await state()).actorEquipment).toMatchObject({ "actor-mira": { "slot-weapon": "item-sword" } });
  // Goes back to the menu that lists Options, which the next step looks for.
  await pad.press("cancel");

  // Doubles the interface scale and turns shaking off.
  await choose("Options");
  await turn("Screen shake", "left", "off");
  await turn("Interface scale", "right", "2.00x");
  await pad.press("cancel");

  await choose("Save");
  await choose("Slot 2");
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 2.");

  // Dies in the pit, looks at the other saves, and continues from the last one.
  const place = (await state()).playerPosition;
  // A locator is looked up anew at each use, so this one serves both for waiting until the dialog
  // appears and for waiting until it's gone.
  const lost = page.getByRole("dialog", { name: "Game over" });
  await pad.hold("right");
  await lost.waitFor();
  await pad.release("right");
  // A press at the moment of defeat is ignored, because it was meant for play. So the player waits.
  await page.waitForTimeout(400);
  await choose("Load a different save");
  await page.getByRole("dialog", { name: "Load Game" }).getByText("Slot 2").waitFor();
  // Leaves the list of saves without loading, which has to lead back to the dialog with the
  // "Continue" entry.
  await pad.press("cancel");
  await choose("Continue from slot 2");
  await lost.waitFor({ state: "detached" });
  // The position from before the walk to the pit shows that the save was restored, and the sword
  // shows that it isn't a fresh game.
  expect(await state()).toMatchObject({ playerPosition: place, inventory: { "item-sword": 1 } });
  // Walking left proves that the hero obeys the pad again after loading. It also moves the hero
  // away from `place`, so the later comparison with `place` can only succeed if the save is read.
  await pad.hold("left");
  await expect.poll(async () => (await state()).playerPosition.x).toBeLessThan(place.x);
  await pad.release("left");

  // Returns to the title and continues later.
  await pad.press("start");
  await choose("Return to Title");
  await page.getByRole("button", { name: "New Game" }).waitFor();
  expect(await screensKeptOn()).toBe(1);
  // Clears everything held in memory. The position and the settings checked below must therefore
  // come from the browser's storage.
  await page.reload();
  await choose("Continue");
  await running();
  expect((await state()).playerPosition).toEqual(place);
  const settings = await page.evaluate(() => window.halvaneGame!.debug!.accessibility.settings);
  expect(settings).toMatchObject({ uiScale: 2, screenShake: 0 });
  expect(complaints).toEqual([]);
});

// Walking up and moving up in a list use the same direction. A direction held since before the
// choices appeared must not move the selection.
it("keeps the first choice selected while the player still holds the walking direction", async () => {
  const pad = new SimulatedPad(page);
  await pad.hold("up");
  await page.evaluate(() => {
    const choices = ["First", "Second", "Third"].map((text) => ({ text, commands: [] }));
    // The promise isn't returned, so `evaluate` comes back while the message is still open and the
    // test can press buttons.
    void window.halvaneGame!.debug!.runCommands([
      { type: "showText", speaker: "", text: "Halt!" },
      { type: "showChoices", prompt: "Which way?", choices },
    ]);
  });
  const first = page.getByRole("button", { name: "First" });
  while (!(await first.isVisible())) await pad.press("confirm");
  // Gives the held direction 20 frames in which it could wrongly move the selection.
  await passFrames(page, 20);
  expect(await focused()).toBe("First");
  await pad.release("up");
  await pad.press("up");
  // Only a new press counts, and from the first entry it wraps around to the last: First, then
  // Third.
  expect(await focused()).toBe("Third");
});

it("enters a number with four digits and accepts a name", async () => {
  const pad = new SimulatedPad(page);
  await page.evaluate(() => {
    void window.halvaneGame!.debug!.runCommands([
      { type: "numberInput", variableId: "variable-visits", digits: 4 },
      { type: "nameInput", actorId: "actor-mira", maximumLength: 12 },
    ]);
  });
  // Converts the text to a number, because the digits may have leading zeros: "0042" becomes 42,
  // which can be compared with the variable.
  const entered = () => page.locator(".runtime-prompt__input").inputValue().then(Number);
  await pad.hold("right");
  // The value climbs step by step while the direction is held, so this wait gets a longer limit.
  await expect.poll(entered, { timeout: 15_000 }).toBeGreaterThan(1000);
  await pad.release("right");
  // Read after the release, when the value no longer changes, and before the confirmation closes
  // the prompt.
  const code = await entered();
  await pad.press("confirm");
  await page.getByRole("dialog", { name: "Enter a name" }).waitFor();
  expect((await state()).variables).toMatchObject({ "variable-visits": code });
  await page.waitForTimeout(400);
  await pad.press("confirm");
  await page.locator(".runtime-prompt").waitFor({ state: "detached" });
});
