import type { Browser } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { exportedFiles, openBrowser, type ServedGame, serveGame } from "./served-game";

let browser: Browser | undefined;
let game: ServedGame | undefined;

afterAll(async () => {
  await browser?.close();
  await game?.close();
});

/** Starts the game without a person, and tells what becomes of its music. Questions from outside count as input. */
const WATCH_MUSIC = `
  let told;
  setInterval(() => {
    const [newGame] = document.querySelectorAll(".title-screen button");
    if (newGame) newGame.click();
    const track = window.halvaneGame?.debug?.snapshot().audio?.mapTrack;
    const news = track && (track.seekSeconds > 0 ? "music plays" : "music waits");
    if (news && news !== told) console.log(news);
    told = news;
  }, 50);
`;

it("begins the music with the player's first key", async () => {
  game = await serveGame(exportedFiles());
  browser = await openBrowser();
  const page = await browser.newPage();
  const heard: string[] = [];
  page.on("console", (message) => heard.push(message.text()));
  await page.addInitScript(WATCH_MUSIC);
  await page.goto(game.url);
  await expect.poll(() => heard).toContain("music waits");
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(heard).not.toContain("music plays");
  await page.keyboard.press("ArrowLeft");
  await expect.poll(() => heard).toContain("music plays");
});
