import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Browser, Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import type { GameScene } from "../src/scenes/game-scene";
import {
  beginNewGame,
  complaintsOf,
  exportedFiles,
  openBrowser,
  passFrames,
  type ServedGame,
  serveGame,
} from "./served-game";

const VIEW = { width: 320, height: 180 };
const CORNERS = [
  [1, 1],
  [318, 1],
  [1, 178],
  [318, 178],
] as const;

let browser: Browser;
let page: Page;
let game: ServedGame;
let complaints: string[];

/** A meadow of one colour, large enough for every zoom. */
beforeAll(async () => {
  const project = createSmallProject();
  const [village] = project.maps;
  const size = 100;
  const cells = <Value>(value: Value) => Array.from({ length: size * size }, () => value);
  project.maps[0] = {
    ...village!,
    width: size,
    height: size,
    events: [],
    collision: cells(false),
    regions: cells(0),
    layers: [{ ...village!.layers[0]!, data: cells(0) }],
  };
  project.manifest.settings.startingPosition = { x: 50, y: 50 };
  game = await serveGame(exportedFiles(project));
  browser = await openBrowser();
});
beforeEach(async () => {
  page = await browser.newPage({ viewport: VIEW });
  complaints = complaintsOf(page);
  await beginNewGame(page, game);
  // The debug text would cover the middle of so small a picture.
  await page.keyboard.press("F3");
});
afterEach(() => page.close());
afterAll(async () => {
  await browser.close();
  await game.close();
});

const untilDrawn = () => passFrames(page, 3);

/** Brightness of the picture at points of the screen, from 0 to 255. */
async function brightnessAt(points: readonly (readonly [number, number])[]): Promise<number[]> {
  await untilDrawn();
  const { data, width } = PNG.sync.read(await page.screenshot());
  return points.map(([x, y]) => Math.max(...data.subarray((y * width + x) * 4, (y * width + x) * 4 + 3)));
}

function change(work: (scene: GameScene) => unknown): Promise<unknown> {
  return page.evaluate(`(${work})(window.halvaneGame.game.scene.scenes[0])`);
}

it.each([0.5, 1, 2.5])("covers the whole screen at camera zoom %d", async (zoom) => {
  await page.evaluate((wanted) => {
    window.halvaneGame!.game.scene.scenes[0]!.cameras.main.setZoom(wanted);
  }, zoom);
  const plain = await brightnessAt(CORNERS);
  expect(Math.min(...plain)).toBeGreaterThan(120);

  await change((scene) => scene.layers.screenEffects.tint("#000000", 1, 0));
  expect(await brightnessAt(CORNERS)).toEqual([0, 0, 0, 0]);
  await change((scene) => scene.layers.screenEffects.tint("#000000", 0, 0));

  const iris = { style: "iris", durationMs: 30, color: "#000000" } as const;
  await page.evaluate((transition) => {
    const scene = window.halvaneGame!.game.scene.scenes[0] as unknown as GameScene;
    return scene.layers.transitions.close(transition);
  }, iris);
  expect(await brightnessAt([...CORNERS, [160, 90]])).toEqual([0, 0, 0, 0, 0]);
  await page.evaluate((transition) => {
    const scene = window.halvaneGame!.game.scene.scenes[0] as unknown as GameScene;
    return scene.layers.transitions.open(transition);
  }, iris);
  expect(await brightnessAt(CORNERS)).toEqual(plain);
});

it("lights the night where the hero carries the lamp", async () => {
  await change((scene) => {
    scene.cameras.main.setZoom(1);
    scene.playerLight = { x: 0, y: 0, radius: 60, intensity: 1, flicker: 0, seed: 0 };
    scene.layers.lighting.setMap({ ...scene.map!.lighting, darkness: 0.9, followTimeOfDay: false });
  });
  await untilDrawn();
  const hero = (await change(({ world, cameras }) => {
    const { x, y } = cameras.main.worldView;
    return [Math.round(world.player!.x - x), Math.round(world.player!.y - y)];
  })) as [number, number];
  const [beside, away] = await brightnessAt([
    [hero[0], hero[1] + 20],
    [300, hero[1] + 20],
  ]);
  expect(away).toBeLessThan(30);
  expect(beside).toBeGreaterThan(90);
  expect(complaints).toEqual([]);
});
