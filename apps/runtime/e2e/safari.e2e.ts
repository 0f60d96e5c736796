/*
 * Plays one session of an exported game in a WebKit page: title screen, long message with music,
 * item menu, then a walk. It is a single test whose steps build on each other, and it is skipped
 * where Safari's engine is absent. The helpers read the game through its debug snapshot or the
 * page's elements, and the test polls them, because the game reacts later than the input arrives.
 */
import { setTimeout as pause } from "node:timers/promises";
import { STARTER_VISUAL_THEME } from "@halvane/shared/content/starter/pictures/visual-theme";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { PNG } from "pngjs";
import { afterEach, expect, it } from "vitest";
import { hasSafariEngine } from "../../../scripts/safari-engine";
import { exportedFiles, type ServedGame, serveGame } from "./served-game";
import { WebKitPage } from "./webkit-page";

/**
 * Twenty lines in one message, so that it is still open after the first Enter.
 */
const LINES = Array.from({ length: 20 }, (_, line) => `Line ${line + 1}`);
const SPEECH: EventCommand = { type: "showText", speaker: "Willow", text: LINES.join("\n") };
/** Results in a line height of 28.98 pixels, which Safari rounds. */
const UI_SCALE = 1.15;

const page = new WebKitPage();
let game: ServedGame | undefined;

// `game` stays undefined if the test is skipped or fails before the server runs.
afterEach(() => Promise.all([page.close(), game?.close()]));

/**
 * An element that doesn't exist yet counts as hidden, so polling can start early.
 */
const shows = (selector: string) =>
  page.evaluate((wanted) => document.querySelector(wanted)?.checkVisibility() ?? false, selector);
const column = () => page.evaluate(() => window.halvaneGame!.debug!.snapshot().position.x);
/**
 * Undefined until a map track exists. The poll then fails its comparison and tries again.
 */
const musicSeconds = () =>
  page.evaluate(() => window.halvaneGame!.debug!.snapshot().audio?.mapTrack?.seekSeconds);

async function press(...keys: ("Enter" | "Escape")[]) {
  for (const key of keys) await page.keys(["keyDown", key], ["keyUp", key]);
}

const click = (selector: string) =>
  page.evaluate((wanted) => document.querySelector<HTMLElement>(wanted)!.click(), selector);

/**
 * Repeats the clicks: the bug that ruins the game's picture only occurs if the page and the game repaint at the same
 * moment.
 */
async function chooseAnItemAgainAndAgain() {
  for (let time = 0; time < 5; time += 1) {
    for (const control of ["[data-tab-id=consumable]", "[data-option-id=item-potion]"]) {
      await click(control);
      await pause(50);
    }
  }
}

/** The share of the page that looks unchanged, from 0 to 1. */
async function shareThatLooksLike(before: PNG): Promise<number> {
  const { data, width, height } = await page.picture();
  let same = 0;
  for (let pixel = 0; pixel < data.length; pixel += 4) {
    // Compares the four bytes of a pixel as one number. If 3 of 4 pixels match, the share is 0.75.
    if (data.readUInt32LE(pixel) === before.data.readUInt32LE(pixel)) same += 1;
  }
  return same / (width * height);
}

it.skipIf(!hasSafariEngine())(
  "plays sound, shows messages and menus, and walks in Safari's engine",
  async () => {
    const project = createSmallProject();
    project.visualTheme = STARTER_VISUAL_THEME;
    game = await serveGame(exportedFiles(project));
    await page.open(game.url);
    await expect.poll(() => shows(".title-menu")).toBe(true);
    const warning = await page.evaluate(() => document.querySelector(".title-warning")?.textContent);
    expect(warning).toContain("deletes saves after a week");
    // A scripted click gives the page no user activation, so the sound is blocked until the next key press. The same
    // happens on slow connections, where the activation expires before the game starts.
    await click(".title-menu button");
    await expect.poll(() => shows("[data-runtime-status=running]")).toBe(true);

    await page.evaluate(
      (speech, uiScale) => {
        const { accessibility, runCommands } = window.halvaneGame!.debug!;
        accessibility.update({ uiScale });
        // Not awaited, since the message stays open until the key presses below.
        void runCommands([speech]);
      },
      SPEECH,
      UI_SCALE,
    );
    await expect.poll(() => shows(".runtime-dialogue")).toBe(true);
    await press("Enter");
    await expect.poll(musicSeconds).toBeGreaterThan(0);
    expect(await shows(".runtime-dialogue")).toBe(true);
    while (await shows(".runtime-dialogue")) await press("Enter");

    // The reference has to be taken between the message and the menu, when neither covers the map.
    const picture = await page.picture();
    await page.evaluate(() => {
      window.halvaneGame!.state.inventory["item-potion"] = 1;
    });
    await press("Escape", "Enter");
    await chooseAnItemAgainAndAgain();
    await press("Escape", "Escape", "Escape");
    expect(await shows(".runtime-menu")).toBe(false);
    // Up to a tenth of the pixels may differ.
    await expect.poll(() => shareThatLooksLike(picture)).toBeGreaterThan(0.9);

    const start = await column();
    // The key stays down, so the player keeps walking while the column is polled.
    await page.keys(["keyDown", "ArrowRight"]);
    await expect.poll(column).toBeGreaterThan(start + 1);
  },
);
