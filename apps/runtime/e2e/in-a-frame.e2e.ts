/*
 * Runs the game inside an iframe and checks how it shares keyboard, scrolling, focus, pausing and
 * the screen lock with the page around it. One server delivers the game, a comment page and the
 * example page taken from the guide. The comment page is opened under another host name, so the
 * browser treats the game in it as foreign content, while the example page shares the game's
 * origin. Each test opens its own page, steers it from outside with `page`, and looks into the
 * game through `frame`.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Browser, Frame, Page } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import type { GameScene } from "../src/scenes/game-scene";
import { exportedFiles, openBrowser, passFrames, type ServedGame, serveGame } from "./served-game";

/**
 * Three levels up from this folder is the root of the repository, where `templates` and `docs`
 * lie.
 */
const STARTER_ART = join(import.meta.dirname, "../../../templates/sample-action-rpg");
/** Browsers treat two host names of one computer as two sites. */
const FOREIGN_SITE = "localhost";
const FOREIGN_PAGE = "comments.html";
/** Its example page restarts the game on a public screen. */
const GUIDE = join(import.meta.dirname, "../../../docs/share.md");
const KIOSK_PAGE = "kiosk.html";
/** Only the game's upper edge is visible: browsers don't draw frames outside the view. */
const COMMENTS = `
  <style>body { margin: 0 } textarea { display: block; height: 200px } p { height: 250px }</style>
  <textarea></textarea><p>All comments</p><iframe width="640" height="360"></iframe><p>Imprint</p>`;
const FIGHT: EventCommand = { type: "startBattle", enemyIds: ["enemy-crawler"], battleMode: "on-map" };
const WORDS: EventCommand = { type: "showText", speaker: "", text: "Who is there?" };

let browser: Browser;
let game: ServedGame;

beforeAll(async () => {
  const project = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  // Takes the first HTML block of the guide. The `s` flag lets the dot match line breaks, and the
  // lazy `*?` stops at the first closing fence. Without a match, the defaults prevent an exception
  // here, and the test of the public screen fails for lack of an iframe.
  const [, kioskPage = ""] = /```html\n(.*?)```/s.exec(await readFile(GUIDE, "utf8")) ?? [];
  const pages = { [FOREIGN_PAGE]: COMMENTS, [KIOSK_PAGE]: kioskPage };
  game = await serveGame({ ...exportedFiles(project), ...pages }, STARTER_ART);
  browser = await openBrowser();
});
afterAll(async () => {
  // `beforeAll` may fail before either variable is set, and then the cleanup must not hide the
  // first error with its own.
  await browser?.close();
  await game?.close();
});

/** Types a comment letter by letter until something has happened in the game. */
async function writeUntil(page: Page, hasHappened: () => Promise<boolean>): Promise<void> {
  const comment = page.locator("textarea");
  // The same comment is continued by later calls, so the comparison at the end has to include what
  // already stands there.
  let written = await comment.inputValue();
  // `last` counts the checks that succeed, not the letters. If the event is first seen after the
  // 4th letter, typing goes on to the 13th, so the game gets further keys after the change.
  // Something that a key closes again stops the count below 10, and the test runs into its time
  // limit.
  for (let last = 0; last < 10; last += (await hasHappened()) ? 1 : 0) {
    // Includes the keys for walking, attacking, talking and choosing.
    const letter = "we read a fresh question "[written.length % 25]!;
    // Sends real key events to whatever has the focus, unlike filling in the field directly. If
    // the game took the focus, letters would be missing from the comment.
    await page.keyboard.type(letter);
    written += letter;
  }
  expect(await comment.inputValue()).toBe(written);
  // A space typed outside the text field would scroll the page down, so 0 also shows that the keys
  // stayed in the field.
  expect(await page.evaluate(() => window.scrollY)).toBe(0);
}

/**
 * Scrolls with the wheel and with a finger over the game. Waits until each movement has ended, because a page that
 * still scrolls would move the game out of view.
 */
async function scrollOverGame(page: Page): Promise<void> {
  // The field and the paragraph above the frame take up 200 + 250 pixels plus margins, and the
  // view is 600 high, so a point at 560 lies over the game.
  const place = { x: 300, y: 560 };
  const scrolled = () => page.evaluate(() => window.scrollY);
  await page.mouse.move(place.x, place.y);
  await page.mouse.wheel(0, 100);
  await expect.poll(scrolled).toBe(100);

  // The DevTools protocol can move a finger step by step, which a simple tap can't do.
  const screen = await page.context().newCDPSession(page);
  // Without a place, the list of points is empty, as the protocol requires for `touchEnd`.
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", ...touchPoints: (typeof place)[]) =>
    screen.send("Input.dispatchTouchEvent", { type, touchPoints });
  await touch("touchStart", place);
  // The finger moves up from 560 to 440 in three steps of 40 pixels, which scrolls the page down
  // beyond the 100 pixels of the wheel.
  for (const y of [520, 480, 440]) await touch("touchMove", { ...place, y });
  await expect.poll(scrolled).toBeGreaterThan(100);
  // A finger that rests before it is lifted has no speed left, so the page doesn't glide on.
  await page.waitForTimeout(300);
  await touch("touchEnd");
}

/**
 * The command is passed as an argument, because the function runs inside the frame and can't see
 * variables of the test. `void` drops the promise, so the call doesn't wait for a message or
 * battle to end.
 */
const run = (frame: Frame, command: EventCommand) =>
  frame.evaluate((wanted) => void window.halvaneGame!.debug!.runCommands([wanted]), command);

/**
 * The battle's own clock in milliseconds, or undefined while there is no battle.
 */
const fightMs = (frame: Frame) =>
  frame.evaluate(() => {
    const { world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    return world.combat?.timeMs;
  });

/** Opens a page of another site with an empty frame for the game. */
async function openForeignPage(): Promise<{ page: Page; frame: Frame; showGame(): Promise<void> }> {
  // Without `hasTouch`, the page wouldn't behave like one on a touch screen.
  const page = await browser.newPage({ viewport: { width: 800, height: 600 }, hasTouch: true });
  await page.goto(game.url.replace("127.0.0.1", FOREIGN_SITE) + FOREIGN_PAGE);
  const frame = await (await page.locator("iframe").elementHandle())!.contentFrame();
  if (!frame) throw new Error("The page has no frame.");
  // Loading the game is a separate step, so a test can first put the focus into the surrounding
  // page.
  const showGame = () =>
    page.evaluate((url) => {
      document.querySelector("iframe")!.src = url;
    }, game.url);
  return { page, frame, showGame };
}

it("leaves keyboard and scrolling to the surrounding page, and pauses battles while the player types there", async () => {
  const { page, frame, showGame } = await openForeignPage();
  const comment = page.locator("textarea");
  // The player is already typing when the game loads, so a game that grabs the focus on start
  // would be noticed.
  await comment.click();
  await showGame();
  const newGame = frame.getByRole("button", { name: "New Game" });
  await writeUntil(page, () => newGame.isVisible());

  // A click next to the menu moves the focus into the game, to the first menu entry.
  await frame.locator(".title-screen").click({ position: { x: 5, y: 5 } });
  await expect.poll(() => newGame.evaluate((button) => button === document.activeElement)).toBe(true);
  await page.keyboard.press("Enter");
  await frame.locator("[data-runtime-status=running]").waitFor();

  // The click into the frame may have scrolled the page to make the target visible, but
  // `scrollOverGame` expects to start at 0.
  await page.evaluate(() => window.scrollTo(0, 0));
  await scrollOverGame(page);
  const comeBack = async () => {
    await page.evaluate(() => window.scrollTo(0, 0));
    await comment.click();
  };
  await comeBack();
  const words = frame.locator(".runtime-dialogue");
  await run(frame, WORDS);
  await writeUntil(page, () => words.isVisible());
  await frame.locator("canvas").click();
  while (await words.isVisible()) await page.keyboard.press("Enter");

  // A battle that starts while the player is away also waits.
  await comeBack();
  await run(frame, FIGHT);
  // Compares with undefined, because a battle that waits from its beginning may have a clock of 0,
  // which would count as false.
  await writeUntil(page, async () => (await fightMs(frame)) !== undefined);
  // The first round covers a battle that began while the player was away, the second one that was
  // running when the player left.
  for (let fights = 0; fights < 2; fights += 1) {
    await expect.poll(() => frame.evaluate(() => window.halvaneGame!.game.isPaused)).toBe(true);
    const leftAt = (await fightMs(frame))!;
    // An equal clock read at once would prove little. After 30 frames, a battle that still ran
    // would have moved on.
    await passFrames(page, 30);
    expect(await fightMs(frame)).toBe(leftAt);
    await frame.locator("canvas").click();
    await expect.poll(() => fightMs(frame)).toBeGreaterThan(leftAt);
    await comeBack();
  }

  // A battle also waits when the gamepad has switched itself off, until the player uses the keyboard or another gamepad.
  await frame.locator("canvas").click();
  // The battle has to be running before the gamepad disappears, or the standstill measured below
  // could still come from the lost focus.
  await expect.poll(() => frame.evaluate(() => window.halvaneGame!.game.isPaused)).toBe(false);
  const holdOtherPad = (pressed: boolean) =>
    frame.evaluate((pressed) => {
      const pad = { index: 1, id: "Other", connected: true, mapping: "standard", axes: [0, 0] };
      navigator.getGamepads = () => [{ ...pad, buttons: [{ pressed }] } as unknown as Gamepad];
    }, pressed);
  // Two ways to go on, each tried after a new disconnection: a key, and a pressed button on
  // another gamepad.
  for (const goOn of [() => page.keyboard.press("f"), () => holdOtherPad(true)]) {
    // The other gamepad is connected but its button is up. The battle has to stay still in this
    // state, so the mere presence of a second gamepad isn't enough.
    await holdOtherPad(false);
    await frame.evaluate(() => void dispatchEvent(new Event("gamepaddisconnected")));
    const goneAt = (await fightMs(frame))!;
    await passFrames(page, 30);
    expect(await fightMs(frame)).toBe(goneAt);
    await goOn();
    await expect.poll(() => fightMs(frame)).toBeGreaterThan(goneAt);
  }
  await page.close();
});

it("warns on the title that the game can't save in a frame and that the gamepad isn't supported, and keeps the screen on with a supported one", async () => {
  const { page, frame, showGame } = await openForeignPage();
  await showGame();
  // Starts listening before the link is pressed, because the new tab could otherwise open before
  // anyone waits for it.
  const newTab = page.waitForEvent("popup");
  await frame.getByRole("link", { name: "This browser can't save here." }).press("Enter");
  const tab = await newTab;
  await tab.getByRole("button", { name: "New Game" }).waitFor();
  // In its own tab the game has the plain address and no longer shows the warning about saves.
  expect([tab.url(), await tab.getByText("no saves").count()]).toEqual([game.url, 0]);
  await tab.close();

  const tellOfPad = (mapping: string) =>
    frame.evaluate((known) => {
      // The list is replaced before the event is sent, so a listener that asks for the gamepads
      // finds the new one. An empty `mapping` means that the browser doesn't know the button
      // layout.
      navigator.getGamepads = () => [{ connected: true, mapping: known } as Gamepad];
      dispatchEvent(new Event("gamepadconnected"));
    }, mapping);
  const unknown = frame.getByText("This gamepad isn't recognized.");
  await tellOfPad("");
  await unknown.waitFor();

  // The surrounding page doesn't allow a wake lock, so a playing video keeps the screen on.
  const video = frame.locator("video");
  expect(await video.count()).toBe(0);
  await tellOfPad("standard");
  // Browsers let muted videos start without a click, so the video has to be muted as well as
  // playing.
  await expect
    .poll(() => video.evaluate(({ paused, muted }: HTMLVideoElement) => !paused && muted))
    .toBe(true);
  await tellOfPad("");
  await expect.poll(() => video.count()).toBe(0);
  await page.close();
});

it("can be played in full screen, where a key other than Escape opens the menu", async () => {
  const { page, frame, showGame } = await openForeignPage();
  await showGame();
  await page.evaluate(() => document.querySelector("iframe")!.requestFullscreen());
  await frame.getByText("Esc or M / Tab").waitFor();
  await frame.getByRole("button", { name: "New Game" }).click();
  await frame.locator("[data-runtime-status=running]").waitFor();
  const menus = frame.locator(".runtime-menu");
  // The first press opens the pause menu. Choosing Items puts a second menu on top, and two more
  // presses close both, one after the other.
  await page.keyboard.press("m");
  await menus.getByRole("menuitem", { name: "Items" }).press("z");
  await expect.poll(() => menus.count()).toBe(2);
  await page.keyboard.press("m");
  await page.keyboard.press("m");
  await expect.poll(() => menus.count()).toBe(0);
  // The browser itself leaves full screen on Escape, so closing the menus with another key must
  // keep the iframe in full screen.
  expect(await page.evaluate(() => document.fullscreenElement?.tagName)).toBe("IFRAME");
  await page.close();
});

it("restarts on a public screen after visitors have left, with the keyboard ready for the next ones", async () => {
  const page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  const questions: string[] = [];
  // Questions are accepted so that the page can't get stuck on one, and recorded because the
  // restart must happen without asking, as the empty list at the end shows.
  page.on("dialog", (question) => {
    questions.push(question.type());
    void question.accept();
  });
  await page.goto(game.url + KIOSK_PAGE);
  const frame = page.frameLocator("iframe");
  const newGame = frame.getByRole("button", { name: "New Game" });
  const play = async (press: () => Promise<void>) => {
    await newGame.waitFor();
    // The first menu entry has to have the focus before anything is pressed. In the second round
    // nobody has clicked, so Enter only works if the restart has put the focus into the frame
    // itself.
    await expect.poll(() => newGame.evaluate((button) => button === document.activeElement)).toBe(true);
    await press();
    await frame.locator("[data-runtime-status=running]").waitFor();
  };
  await play(() => newGame.click());
  // Leaves a visitor's setting behind and moves the clock of the outer page 121 seconds ahead, so
  // a long absence doesn't have to be waited for. The page and the frame have the same origin and
  // share this storage, and the setting must be gone after the restart.
  await page.evaluate(() => {
    localStorage.setItem("halvane.audio.v1", '{"master":0}');
    const later = Date.now() + 121_000;
    Date.now = () => later;
  });
  await play(() => page.keyboard.press("Enter"));
  expect(await page.evaluate(() => localStorage.getItem("halvane.audio.v1"))).toBeNull();
  expect(questions).toEqual([]);
  await page.close();
});
