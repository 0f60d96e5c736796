/*
 * Checks that music stays silent until the player presses a key. A script inside the page clicks
 * through the title screen and reports the music's progress to the console, and the test only
 * reads these messages until its key press.
 */
import type { Browser } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { exportedFiles, openBrowser, type ServedGame, serveGame } from "./served-game";

let browser: Browser | undefined;
let game: ServedGame | undefined;

afterAll(async () => {
  await browser?.close();
  await game?.close();
});

/**
 * Starts the game without user input and watches its music. Runs in the page, because browsers treat calls from the
 * test as input.
 */
const WATCH_MUSIC = `
  let waited = 0;
  const look = () => {
    requestAnimationFrame(look);
    const [newGame] = document.querySelectorAll(".title-screen button");
    if (newGame) newGame.click();
    const track = window.halvaneGame?.debug?.snapshot().audio?.mapTrack;
    if (!track) return;
    if (track.seekSeconds > 0) console.log("music plays");
    else if (++waited === 30) console.log("music waits");
  };
  look();
`;

it("starts the music with the player's first key press", async () => {
  game = await serveGame(exportedFiles());
  browser = await openBrowser();
  const page = await browser.newPage();
  const heard: string[] = [];
  page.on("console", (message) => heard.push(message.text()));
  // Must be added before `goto`, since it applies to pages loaded afterwards.
  await page.addInitScript(WATCH_MUSIC);
  await page.goto(game.url);
  await expect.poll(() => heard).toContain("music waits");
  // By now the track has been seen at position 0 in 30 frames, so silence isn't just a slow start.
  expect(heard).not.toContain("music plays");
  await page.keyboard.press("ArrowLeft");
  await expect.poll(() => heard).toContain("music plays");
});
