/*
 * Plays the sample game from title screen to ending, as a web build made moments earlier. The
 * editor is driven to open the sample project and export it into a temporary folder, which is then
 * served under a subpath and opened in a browser. Play runs in two halves on one page: New Game up
 * to the save event, then a fresh load with Continue, so the second half rests on what the first
 * one saved. Editor, browser and server live in module variables, where the cleanup finds them
 * even if the test stops halfway.
 */
import { mkdir, mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser, Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { complaintsOf, openBrowser, type ServedGame, serveFolder } from "../../runtime/e2e/served-game";
import { type Editor, launchEditor } from "./driver";
import { progress } from "./pack-game";
import { createScriptedPlayer, type ScriptedPlayer } from "./scripted-player/scripted-player";

let editor: Editor | undefined;
let browser: Browser | undefined;
let game: ServedGame | undefined;

// A failure early in the test leaves the later ones undefined, hence the optional calls.
afterAll(() => Promise.all([editor?.kill(), browser?.close(), game?.close()]));

/**
 * Builds the sample game for the web as players get it, except for the debug interface that the scripted player
 * needs.
 */
async function buildSample(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-sample-"));
  const site = join(folder, "site");
  await mkdir(site);
  editor = await launchEditor();
  const { page, answerDialog } = editor;
  // The folder is given before the click that asks for it, and likewise for the site folder below.
  await answerDialog([folder]);
  await page.getByText("Open Sample Project").click();
  await page.getByRole("button", { name: "Build Game" }).first().click();
  const dialog = page.getByRole("dialog", { name: "Build Game" });
  await dialog.getByRole("button", { name: /^Web/ }).click();
  await answerDialog([site]);
  await dialog.getByRole("button", { name: "Browse", exact: true }).click();
  await dialog.getByLabel("Development build").check();
  await dialog.getByLabel("Include runtime debug tools").check();
  await dialog.getByRole("button", { name: "Build Web Game" }).click();
  // Returning earlier would let the caller serve a folder that is still being filled.
  await dialog.getByText("Build completed").waitFor();
  return site;
}

/**
 * Loading the page drops the game's memory, so each call needs a new player, and the one from
 * before must not be used again.
 */
async function start(page: Page, button: "New Game" | "Continue"): Promise<ScriptedPlayer> {
  await page.goto(game!.url);
  await page.getByRole("button", { name: button }).click();
  await page.locator("[data-runtime-status=running]").waitFor();
  const player = await createScriptedPlayer(page);
  await player.goOn();
  return player;
}

it("plays from the title screen to the end, with a save and a restart in between", async () => {
  game = await serveFolder(await buildSample(), "/tobble/");
  browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  // Listens before the first load, so the check at the end covers both halves.
  const complaints = complaintsOf(page);

  const evening = await start(page, "New Game");
  for (const event of [
    "event-elder",
    "event-guard",
    "event-recruit-lyra",
    "event-farm-chest",
    "event-forest-road",
    "event-recruit-orin",
    "event-forest-hidden-chest",
    "event-forest-hidden-chest",
    "event-forest-hidden-chest",
    "event-graveyard-road",
    "event-crypt-door",
    "event-recruit-nadia",
    "event-catacomb-lever",
    "event-catacomb-chest",
    "event-catacomb-save",
  ]) {
    await evening.use(event);
  }

  const morning = await start(page, "Continue");
  expect(await progress(page)).toMatchObject({ mapId: "map-catacombs" });
  await morning.use("event-boss-door");
  expect(await progress(page)).toMatchObject({
    mapId: "map-ending",
    items: expect.arrayContaining(["item-warden-sigil"]),
  });
  // The Warden drops the sigil, and it's also the quest's reward.
  expect(await page.evaluate(() => window.halvaneGame!.state.inventory["item-warden-sigil"])).toBe(1);
  expect(complaints).toEqual([]);
  expect(game.missing).toEqual([]);
});
