/*
 * Measures how far the hero walks in the running game when frames are stepped by hand, so the
 * results don't depend on the speed of the test machine. Each test opens its own page on a wide
 * field, through a browser and a served game that the whole run shares. The first test steps the
 * engine's loop directly, while the other two stop the clock and play frames of a chosen length.
 * Distances are in tiles, and places on the screen are in pixels.
 */
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { Browser, Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { stopClock } from "./game-clock";
import { beginNewGame, exportedFiles, openBrowser, type ServedGame, serveGame } from "./served-game";

const SECOND_MS = 1000;

/**
 * Filled by the first test that gets that far, so both may still be undefined when the run ends.
 */
let browser: Browser | undefined;
let game: ServedGame | undefined;

afterAll(async () => {
  await browser?.close();
  await game?.close();
});

/** Returns the number of tiles that the hero walks in one second, at this many frames a second. */
function tilesWalked(page: Page, frames: number): Promise<number> {
  return page.evaluate(
    ([count, frameMs]) => {
      const { game, debug, state } = window.halvaneGame!;
      // With the loop asleep, the browser's own frames add no steps between the calls below.
      game.loop.sleep();
      // Both measurements start from tile 1, which the result subtracts again.
      debug!.transfer(state.currentMapId, 1, 5);
      game.loop.resetDelta();
      // Read after the reset, because the made-up timestamps count from here: at 20 frames, the
      // steps come every 50 ms and the last one is at start + 1000.
      const start = game.loop.lastTime;
      for (let frame = 1; frame <= count; frame += 1) game.loop.step(start + frame * frameMs);
      return state.playerPosition.x - 1;
    },
    [frames, SECOND_MS / frames] as const,
  );
}

async function startOnField(): Promise<Page> {
  const project = createSmallProject();
  const field = createMap("Field", 60, 10, project.tilesets[0]!.id, "map-field");
  project.maps.push(field);
  Object.assign(project.manifest.settings, { startingMapId: field.id, startingPosition: { x: 1, y: 5 } });
  // Later tests reuse the game served first, so their own project isn't exported.
  game ??= await serveGame(exportedFiles(project));
  browser ??= await openBrowser();
  const page = await browser.newPage();
  await beginNewGame(page, game);
  return page;
}

it("walks at the same speed at a low frame rate", async () => {
  const page = await startOnField();
  // The key stays down during both measurements.
  await page.keyboard.down("d");
  const smooth = await tilesWalked(page, 60);
  const halting = await tilesWalked(page, 20);
  expect(smooth).toBeGreaterThan(3);
  // After a change of frame rate, the engine smooths the frame times, so the distances differ a little.
  expect(halting).toBeGreaterThan(smooth * 0.7);
  // If the hero walks 4 tiles at 60 frames, between 2.8 and 4.4 are accepted at 20.
  expect(halting).toBeLessThan(smooth * 1.1);
});

it("turns and walks after a key press that is shorter than a frame", async () => {
  const page = await startOnField();
  await stopClock(page);
  const play = () => page.evaluate(() => window.playFrames(5, 100));
  const hero = () =>
    page.evaluate(() => {
      const { position, direction } = window.halvaneGame!.debug!.snapshot();
      return { x: position.x, direction };
    });
  await play();
  const { x } = await hero();
  // Key down and key up both arrive before the next played frame, so the game has to remember the
  // press.
  await page.keyboard.press("d");
  await play();
  const there = await hero();
  expect(there.direction).toBe("east");
  expect(there.x).toBeGreaterThan(x);
  // Another half second must change nothing, or the key would count as still held.
  await play();
  expect(await hero()).toEqual(there);
});

it("keeps the hero at the same place on the screen while walking, at any frame rate", async () => {
  const page = await startOnField();
  await stopClock(page);
  await page.keyboard.down("d");
  const walked: number[] = [];
  for (const rate of [60, 75, 120, 144, 240]) {
    const { places, tiles } = await page.evaluate(async (frames) => {
      const { game, debug, state } = window.halvaneGame!;
      const { cameras, world } = game.scene.scenes[0] as GameScene;
      debug!.transfer(state.currentMapId, 15, 5);
      // Waits until the camera has caught up with the hero.
      await window.playFrames(2 * frames, 1000 / frames);
      const { x } = state.playerPosition;
      const places: number[] = [];
      for (let frame = 0; frame < frames; frame += 1) {
        await window.playFrames(1, 1000 / frames);
        // The hero's distance from the camera's left edge, which stays constant if both move in
        // step.
        places.push(world.player!.x - cameras.main.scrollX);
      }
      return { places, tiles: state.playerPosition.x - x };
    }, rate);
    // A soft expectation lets the remaining frame rates run after one has failed.
    expect.soft(Math.max(...places) - Math.min(...places), `at ${rate}`).toBeLessThan(0.1);
    walked.push(tiles);
  }
  expect(Math.min(...walked)).toBeGreaterThan(3);
  expect(Math.max(...walked) - Math.min(...walked), `${walked}`).toBeLessThan(0.01);
});
