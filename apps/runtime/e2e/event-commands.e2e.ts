/*
 * Runs event commands in a served game and compares what they leave behind with the expected
 * state. `run` passes commands to the page and `look` collects game state, characters, camera and
 * notices in one object. The table needs only these two, while the later tests also press keys,
 * load saves or stop the page's clock. Server and browser are shared, but each test begins a new
 * game on its own page.
 */
import type { EventCommand } from "@halvane/shared/model/commands";
import type { ActorTarget, MoveTarget } from "@halvane/shared/model/event-values";
import type { Browser, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import type { GameScene } from "../src/scenes/game-scene";
import {
  beginNewGame,
  complaintsOf,
  exportedFiles,
  noticesOn,
  openBrowser,
  passFrames,
  type ServedGame,
  serveGame,
} from "./served-game";

const MIRA = "actor-mira";
const TOREN = "actor-toren";
const leader: ActorTarget = { kind: "leader" };
const player: MoveTarget = { kind: "player" };
const elder: MoveTarget = { kind: "event", eventId: "event-elder" };

let browser: Browser;
let page: Page;
let game: ServedGame;

beforeAll(async () => {
  game = await serveGame(exportedFiles());
  browser = await openBrowser();
});
beforeEach(async () => {
  // `browser.newPage` creates a separate context, so browser storage starts out empty for each
  // test.
  page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  await beginNewGame(page, game);
});
afterEach(() => page.close());
afterAll(async () => {
  await browser.close();
  await game.close();
});

function run(...commands: EventCommand[]): Promise<void> {
  // Runs the commands as those of "event-well", which is therefore the event that `eraseEvent`
  // removes. The promise settles when the commands end. Tests that have to answer a dialog keep
  // it, press their keys and await it afterwards.
  return page.evaluate((list) => window.halvaneGame!.debug!.runCommands(list, "event-well"), commands);
}

/** The state that an author would check after running commands. */
async function look() {
  // Only plain data can leave the page, so values are picked from the game's objects instead of
  // returning these.
  const seen = await page.evaluate(() => {
    const { state, world, cameras, map, cameraDetached } = window.halvaneGame!.game.scene
      .scenes[0] as GameScene;
    // Stays undefined if the event isn't on the map, and then `elder` is undefined as well.
    const elderVisual = world.eventVisuals.find(({ event }) => event.id === "event-elder");
    const place = ({ x, y }: { x: number; y: number }) => ({ x: Math.round(x), y: Math.round(y) });
    // Collision cells are stored row by row, so `wall` is the cell with x 5 and y 3, the one that
    // the `changeMapTile` row of the table blocks. On a map 20 cells wide its index would be 65.
    return {
      state,
      busy: world.busy,
      mapId: map!.id,
      wall: map!.collision[3 * map!.width + 5],
      hero: place(world.player!),
      facing: world.playerDirection,
      controlled: world.controlledActorId,
      followers: world.partyFollowers.map(({ actorId, object }) => ({ actorId, shown: object.visible })),
      events: world.eventVisuals.map(({ event }) => event.id),
      elder: elderVisual && {
        ...place(elderVisual.object),
        facing: elderVisual.direction,
        alpha: elderVisual.object.alpha,
      },
      zoom: cameras.main.zoom,
      cameraDetached,
    };
  });
  return { ...seen, notices: await noticesOn(page) };
}

// Each row has a title, the commands of one event, and the part of `look` to compare. Positions
// are given to commands in cells but seen in pixels: cell (3, 4) becomes (56, 80) and cell (6, 5)
// becomes (104, 96), which is 16 pixels a cell, plus 8 across and 16 down. Some rows add a
// `changeGold` that must not take effect: gold stays 0 because the event has stopped before it.
it.each<[string, EventCommand[], object]>([
  [
    "leaves the hero 1 HP unless a knockout is allowed, and sets MP",
    [
      { type: "changeHp", target: leader, operation: "subtract", amount: 500, allowKnockout: false },
      { type: "changeMp", target: leader, operation: "set", amount: 7 },
    ],
    { state: { actorHp: { [MIRA]: 1 }, actorMp: { [MIRA]: 7 } } },
  ],
  [
    "raises stats up to their maximum",
    [
      { type: "changeStats", target: leader, stat: "attack", operation: "add", amount: 999_999 },
      { type: "changeStats", target: leader, stat: "attack", operation: "add", amount: 999_999 },
      { type: "changeStats", target: leader, stat: "criticalChance", operation: "set", amount: 2 },
    ],
    { state: { actorStatBonuses: { [MIRA]: { attack: 999_999, criticalChance: 1 } } } },
  ],
  [
    "raises levels and experience",
    [
      { type: "changeLevel", target: leader, operation: "set", amount: 3 },
      { type: "changeExperience", target: leader, operation: "add", amount: 1 },
    ],
    { state: { actorLevel: { [MIRA]: 3 } } },
  ],
  [
    "learns and forgets skills",
    [
      { type: "changeSkills", target: leader, skillId: "skill-mend", learn: true },
      { type: "changeSkills", target: leader, skillId: "skill-slash", learn: false },
    ],
    {
      state: {
        actorLearnedSkillIds: { [MIRA]: ["skill-mend"] },
        actorForgottenSkillIds: { [MIRA]: ["skill-slash"] },
      },
    },
  ],
  [
    "poisons, cures with an item, and equips",
    [
      { type: "changeStatusEffect", target: leader, statusEffectId: "status-poison", apply: true },
      { type: "giveItem", itemId: "item-antidote", amount: 1 },
      { type: "useItem", itemId: "item-antidote" },
      { type: "changeEquipment", actorId: MIRA, slotId: "slot-weapon", itemId: "item-sword" },
    ],
    {
      state: {
        actorStatusEffectIds: { [MIRA]: [] },
        inventory: {},
        actorEquipment: { [MIRA]: { "slot-weapon": "item-sword" } },
      },
    },
  ],
  [
    "adds party members and removes the leader, but never the last one",
    [
      { type: "addActor", actorId: TOREN },
      { type: "removeActor", actorId: MIRA },
      { type: "removeActor", actorId: TOREN },
    ],
    { state: { partyActorIds: [TOREN], controlledActorId: TOREN }, controlled: TOREN, followers: [] },
  ],
  [
    "hides followers, including those who join later",
    [
      { type: "changePlayerFollowers", visible: false },
      { type: "addActor", actorId: TOREN },
      { type: "gatherFollowers" },
    ],
    { followers: [{ actorId: TOREN, shown: false }], notices: ["Toren joined the party!"] },
  ],
  [
    "moves characters and makes them jump",
    [
      { type: "setEventLocation", target: elder, x: 3, y: 4, direction: "east" },
      { type: "changeTransparency", target: elder, opacity: 0.5 },
      { type: "setEventLocation", target: player, x: 5, y: 5, direction: "north" },
      { type: "jumpToPosition", target: player, x: 6, y: 5 },
      { type: "eraseEvent" },
    ],
    {
      elder: { x: 56, y: 80, facing: "east", alpha: 0.5 },
      hero: { x: 104, y: 96 },
      facing: "north",
      events: expect.not.arrayContaining(["event-well"]),
    },
  ],
  [
    "blocks a cell, zooms and fades",
    [
      { type: "changeMapTile", layerId: "layer-ground", x: 5, y: 3, tileId: 2, collides: true },
      { type: "setCameraZoom", zoom: 8, durationMs: 50, waitForCompletion: true },
      { type: "fadeOut", durationMs: 0 },
      { type: "fadeIn", durationMs: 30 },
    ],
    { wall: true, zoom: 8 },
  ],
  [
    "returns the camera to the player when the event ends",
    [
      { type: "scrollMap", direction: "east", distance: 2, speed: 60, waitForCompletion: true },
      { type: "setCameraTarget", target: elder },
    ],
    { cameraDetached: false, busy: false },
  ],
  [
    "stays on the map if the destination doesn't exist",
    [
      { type: "transferPlayer", mapId: "map-nowhere", x: 1, y: 1 },
      { type: "changeGold", operation: "set", amount: 5 },
    ],
    {
      mapId: "map-village",
      busy: false,
      state: { currentMapId: "map-village", currency: 0 },
      notices: ['Map "map-nowhere" does not exist.'],
    },
  ],
  [
    "stops the event after a Game Over",
    [{ type: "gameOver" }, { type: "changeGold", operation: "set", amount: 5 }],
    { busy: true, state: { currency: 0 } },
  ],
])("%s", async (_, commands, seen) => {
  // The promise has to settle even when an event stops early, as after `gameOver`, or the test
  // would hang here.
  await run(...commands);
  // Objects are compared only in the fields that a row names, but arrays in full, so `followers:
  // []` demands that nobody follows.
  expect(await look()).toMatchObject(seen);
});

it("pays a quest's reward once, and again after the quest was restarted", async () => {
  const money = async () => (await look()).state.currency;
  const complete: EventCommand = { type: "completeQuest", questId: "quest-slime" };
  const start: EventCommand = { type: "startQuest", questId: "quest-slime" };
  await run(start, complete);
  const reward = await money();
  // With a reward of 0 the comparisons below would hold without proving anything.
  expect(reward).toBeGreaterThan(0);
  // Completes the quest without starting it again, so nothing may be paid.
  await run(complete);
  expect(await money()).toBe(reward);
  // The saved game must remember that the reward was paid, or loading it would allow a second
  // payment.
  await run({ type: "saveGame", slot: 1 });
  await page.evaluate(() => window.halvaneGame!.load(1));
  await run(complete);
  expect(await money()).toBe(reward);
  await run(start, complete);
  // With a reward of 30, the money goes from 30, through two completions that pay nothing, to 60.
  expect(await money()).toBe(2 * reward);
});

it("completes purchases when the player leaves a shop, but not if another game has been loaded by then", async () => {
  // Gold is set before saving, so loading the game brings back 50 and no potion.
  await run({ type: "changeGold", operation: "set", amount: 50 }, { type: "saveGame", slot: 0 });
  const openShop = async () => {
    // The command lasts as long as the shop is open, so it isn't awaited. The empty handler keeps
    // a rejection from failing the test when a loaded game interrupts it.
    void run({ type: "openShop", title: "Goods", itemIds: ["item-potion", "item-gone"] }).catch(() => {});
    await page.getByRole("button", { name: "Buy Potion, 20 currency" }).click();
  };
  await openShop();
  // Two ids were passed, but only the potion gets a row.
  expect(await page.locator(".runtime-shop__row").count()).toBe(1);
  // Loads the saved game while a purchase is pending. That purchase must not reach the loaded
  // game.
  await page.keyboard.press("F9");
  await page.locator(".runtime-shop").waitFor({ state: "detached" });
  expect(await look()).toMatchObject({ busy: false, state: { currency: 50, inventory: {} } });
  await openShop();
  await page.keyboard.press("Escape");
  // Leaving completes the purchase, 50 - 20 = 30. This is polled because nothing here waits for
  // the command's end.
  await expect.poll(look).toMatchObject({
    busy: false,
    state: { currency: 30, inventory: { "item-potion": 1 } },
  });
});

/**
 * Moves the page's clock on and stops it, so that no time passes between two presses, not even on a slow machine.
 */
const stopClock = (laterMs = 0) =>
  page.evaluate((ms) => {
    // If the clock is already stopped, this reads the stopped time, so `stopClock(140)` moves it
    // on by exactly 140 ms.
    const now = performance.now() + ms;
    // An own property hides the method of the prototype. It must be configurable, or neither a
    // second stop nor `restartClock` would work.
    Object.defineProperty(performance, "now", { value: () => now, configurable: true });
  }, laterMs);
/**
 * Without the own property, the prototype's method and with it the real time are back.
 */
const restartClock = () => page.evaluate(() => void Reflect.deleteProperty(performance, "now"));

it("ignores an accidental double press in a message, but no press of a player who skips texts", async () => {
  const message = page.locator(".runtime-dialogue");
  // Stopped before the message opens, so that its opening and the first presses share one time.
  await stopClock();
  const told = run(
    { type: "showText", speaker: "", text: "The bridge is down." },
    { type: "showText", speaker: "", text: "Take the ferry." },
  );
  await message.waitFor();
  for (const text of ["The bridge is down.", "Take the ferry."]) {
    // The first press shows the whole text.
    for (let time = 0; time < 2; time += 1) await page.keyboard.press("Enter");
    // The second press came 0 ms after the first and must be ignored, so the text is still there.
    expect(await message.getByText(text).isVisible()).toBe(true);
    // After 140 ms a press must count again. A longer pause in the game would swallow the presses
    // of a player who skips texts.
    await stopClock(140);
    await page.keyboard.press("Enter");
  }
  await told;
  expect(await message.isVisible()).toBe(false);
});

it("walks once a message closes if the player already holds a key", async () => {
  const { x } = (await look()).hero;
  const message = page.locator(".runtime-dialogue");
  const told = run({ type: "showText", speaker: "", text: "The bridge is down." });
  await message.waitFor();
  // Held down while the message is open and not released, so the game gets no new first press
  // after the message closes.
  await page.keyboard.down("d");
  while (await message.isVisible()) {
    await page.keyboard.press("Enter");
    // Keeps the presses far enough apart that none is ignored as a double press.
    await page.waitForTimeout(200);
  }
  await told;
  // The key "d" walks to the right, so a larger x shows that the held key took effect.
  await expect.poll(async () => (await look()).hero.x, { timeout: 5000 }).toBeGreaterThan(x);
});

it("debounces key presses when a question appears", async () => {
  const ask = () =>
    run(
      { type: "nameInput", actorId: MIRA, maximumLength: 12 },
      { type: "numberInput", variableId: "variable-visits", digits: 2 },
    );
  const question = page.locator(".runtime-prompt__input");
  // Gives an empty list if no prompt is open. The comparison below thus also fails if a key has
  // closed the question.
  const entries = () =>
    question.evaluateAll((inputs: HTMLInputElement[]) => inputs.map(({ value }) => value));
  // For the game, the question has only just appeared, however long the presses below take.
  await stopClock();
  const asked = ask();
  await question.waitFor();
  const proposed = await entries();
  // Enter and Escape could close the question, and the others could change the proposed name.
  for (const key of ["Enter", "e", "z", "m", "Space", "Escape"]) await page.keyboard.press(key);
  expect(await entries()).toEqual(proposed);

  await restartClock();
  // Waits until the question accepts keys. The number prompt starts a pause of its own, hence the
  // same wait there.
  await page.waitForTimeout(400);
  await page.keyboard.type("Mizei");
  await page.keyboard.press("Enter");
  await page.getByRole("dialog", { name: "Enter a number" }).waitFor();
  await page.waitForTimeout(400);
  // Letters are dropped between the digits, so "e1w2" is stored as the number 12.
  await page.keyboard.type("e1w2");
  await page.keyboard.press("Enter");
  await asked;
  expect(await look()).toMatchObject({
    state: { actorNames: { [MIRA]: "Mizei" }, variables: { "variable-visits": 12 } },
  });
});

it("ignores typed digits beyond the length of a number", async () => {
  const asked = run({ type: "numberInput", variableId: "variable-visits", digits: 2 });
  await page.locator(".runtime-prompt__input").waitFor();
  await page.waitForTimeout(400);
  // The field is full after "41", so the 7 is dropped and the first digits stay.
  await page.keyboard.type("417");
  await page.keyboard.press("Enter");
  await asked;
  expect((await look()).state.variables).toMatchObject({ "variable-visits": 41 });
});

it("doesn't continue after the game was closed", async () => {
  // Listens before anything runs, so that complaints during the shutdown are caught too.
  const complaints = complaintsOf(page);
  void run({ type: "wait", durationMs: 200 }, { type: "showText", speaker: "", text: "Too late" }).catch(
    () => {},
  );
  // The event must be inside its wait command when the game is destroyed, or the test would prove
  // nothing.
  await expect.poll(async () => (await look()).busy).toBe(true);
  await page.evaluate(() => window.halvaneGame!.destroy());
  // Longer than the wait command, on any machine.
  await passFrames(page, 40);
  // Neither the message after the wait nor a notice may appear on the page.
  expect(await page.locator(".runtime-dialogue, .runtime-toast").count()).toBe(0);
  expect(complaints).toEqual([]);
});
