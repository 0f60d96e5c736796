import type { EventCommand } from "@halvane/shared/model/commands";
import { afterEach, expect, it } from "vitest";
import { hasSafariEngine } from "../../../scripts/safari-engine";
import { exportedFiles, type ServedGame, serveGame } from "./served-game";
import { WebKitPage } from "./webkit-page";

const LINES = Array.from({ length: 20 }, (_, line) => `Line ${line + 1}`);
const SPEECH: EventCommand = { type: "showText", speaker: "Willow", text: LINES.join("\n") };
/** Asks for lines of 28.98 pixels, where Safari draws whole ones. */
const UI_SCALE = 1.15;

const page = new WebKitPage();
let game: ServedGame | undefined;

afterEach(() => Promise.all([page.close(), game?.close()]));

const shows = (selector: string) =>
  page.evaluate((wanted) => document.querySelector(wanted)?.checkVisibility() ?? false, selector);
const column = () => page.evaluate(() => window.halvaneGame!.debug!.snapshot().position.x);
const musicSeconds = () =>
  page.evaluate(() => window.halvaneGame!.debug!.snapshot().audio?.mapTrack?.seekSeconds);

it.skipIf(!hasSafariEngine())("is heard, read and walked in Safari's engine", async () => {
  game = await serveGame(exportedFiles());
  await page.open(game.url);
  await expect.poll(() => shows(".title-menu")).toBe(true);
  // Not by a key: on a slow line, the browser has forgotten that one was pressed when the game begins.
  await page.evaluate(() => document.querySelector<HTMLElement>(".title-menu button")!.click());
  await expect.poll(() => shows("[data-runtime-status=running]")).toBe(true);

  await page.evaluate(
    (speech, uiScale) => {
      const { accessibility, runCommands } = window.halvaneGame!.debug!;
      accessibility.update({ uiScale });
      void runCommands([speech]);
    },
    SPEECH,
    UI_SCALE,
  );
  await expect.poll(() => shows(".runtime-dialogue")).toBe(true);
  await page.keys(["keyDown", "Enter"], ["keyUp", "Enter"]);
  await expect.poll(musicSeconds).toBeGreaterThan(0);
  expect(await shows(".runtime-dialogue")).toBe(true);
  for (const _line of LINES) await page.keys(["keyDown", "Enter"], ["keyUp", "Enter"]);
  expect(await shows(".runtime-dialogue")).toBe(false);

  const start = await column();
  await page.keys(["keyDown", "ArrowRight"]);
  await expect.poll(column).toBeGreaterThan(start + 1);
});
