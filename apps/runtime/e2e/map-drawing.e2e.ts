/*
 * Checks the drawn map by its pixels: the test moves the camera, takes a screenshot and compares
 * the color at a cell's center with the color expected for its tile. The map has 600 by 600 cells
 * and a regular pattern, so the right color follows from the coordinates alone. A new page with a
 * new game is opened before each test, so repainted cells don't carry over. The viewport is as
 * large as the game's picture, which makes one screenshot pixel one game pixel.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Browser, Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from "vitest";
import type { GameScene } from "../src/scenes/game-scene";
import {
  beginNewGame,
  exportedFiles,
  openBrowser,
  passFrames,
  type ServedGame,
  serveGame,
} from "./served-game";

const TILE = 16;
const SIZE = 600;
const SHOWN_COLORS = { grass: "#5f9e4b", path: "#c8a46a", wall: "#6d6875", treetop: "#2f6b35" };
const BACKGROUND = "#101018";
const GRASS = 0;
const PATH = 1;
const WALL = 2;
const TREETOP = 7;

let browser: Browser;
let page: Page;
let game: ServedGame;

/** A large map with a path along every tenth column, and a hidden layer full of walls. */
function createField(village: GameMap): GameMap {
  // Fills a list row by row, as the map stores its cells: cell 605 is column 605 % 600 = 5 in row
  // 1.
  const cells = <Value>(valueAt: (x: number, y: number) => Value) =>
    Array.from({ length: SIZE * SIZE }, (_, cell) => valueAt(cell % SIZE, Math.floor(cell / SIZE)));
  const layer = village.layers[0]!;
  // The map has no events that could cover the ground. The hidden layer holds walls everywhere, so
  // a wall color in a screenshot would show that it was drawn by mistake.
  return {
    ...village,
    width: SIZE,
    height: SIZE,
    events: [],
    collision: cells(() => false),
    regions: cells(() => 0),
    layers: [
      { ...layer, id: "ground", data: cells((x) => (x % 10 === 0 ? PATH : GRASS)) },
      { ...layer, id: "hidden", visible: false, data: cells(() => WALL) },
      { ...layer, id: "tops", role: "foreground", data: cells((_, y) => (y === 3 ? TREETOP : -1)) },
    ],
  };
}

beforeAll(async () => {
  const project = createSmallProject();
  project.maps[0] = createField(project.maps[0]!);
  game = await serveGame(exportedFiles(project));
  browser = await openBrowser();
});
beforeEach(async () => {
  // The same size as the game, so that its pixels match the page's.
  page = await browser.newPage({ viewport: { width: 320, height: 180 } });
  await beginNewGame(page, game);
});
afterEach(() => page.close());
afterAll(async () => {
  await browser.close();
  await game.close();
});

async function beginWithoutWebGL() {
  // `beforeEach` has already started a game with WebGL. The init script takes effect with the next
  // page load, so the game is begun a second time. Only requests for a WebGL context get null, and
  // other kinds still work.
  await page.addInitScript(() => {
    const { prototype } = HTMLCanvasElement;
    prototype.getContext = new Proxy(prototype.getContext, {
      apply: (make, canvas, [kind, ...rest]) =>
        kind.includes("webgl") ? null : Reflect.apply(make, canvas, [kind, ...rest]),
    });
  });
  await beginNewGame(page, game);
}

async function lookFrom(left: number, top: number) {
  await page.evaluate(
    ([left, top]) => {
      const camera = window.halvaneGame!.game.scene.scenes[0]!.cameras.main;
      // A camera that follows the hero would undo the new scroll position in the next frame.
      camera.stopFollow();
      camera.setScroll(left, top);
    },
    [left, top] as const,
  );
  await passFrames(page, 3);
}

/** Moves the camera close to a cell and returns the color at its center. */
async function colorOf(x: number, y: number): Promise<string> {
  // Puts the cell two cells away from the left and upper edges. For cells near the border of the
  // map, the camera may stop elsewhere.
  await lookFrom((x - 2) * TILE, (y - 2) * TILE);
  // Reads where the camera really is, because the wanted position may lie outside its limits.
  const view = await page.evaluate(() => {
    const { scrollX, scrollY } = window.halvaneGame!.game.scene.scenes[0]!.cameras.main;
    return { x: scrollX, y: scrollY };
  });
  const shot = PNG.sync.read(await page.screenshot());
  // The index of the pixel at the cell's center. For cell (10, 9) with the camera at (128, 112),
  // the center is at row 152 - 112 = 40 and column 168 - 128 = 40, so the index is 40 * 320 + 40 =
  // 12840.
  const pixel = ((y + 0.5) * TILE - view.y) * shot.width + (x + 0.5) * TILE - view.x;
  // Each pixel has four bytes, and the fourth, for opacity, is left out.
  return `#${shot.data.subarray(pixel * 4, pixel * 4 + 3).toString("hex")}`;
}

const repaint = (layerId: string, x: number, y: number, tileId: number) =>
  page.evaluate(
    (change) => {
      const scene = window.halvaneGame!.game.scene.scenes[0] as GameScene;
      return scene.layers.mapRenderer.setTile(scene.map!, change.layerId, change.x, change.y, change.tileId);
    },
    { layerId, x, y, tileId },
  );

it("draws the visible layers in order, wherever the camera is", async () => {
  // Column 10 is a path and column 11 is grass. In row 3 the treetop has to hide the path, and the
  // last two cells lie near the far corner of the map.
  expect(await colorOf(10, 9)).toBe(SHOWN_COLORS.path);
  expect(await colorOf(11, 9)).toBe(SHOWN_COLORS.grass);
  expect(await colorOf(10, 3)).toBe(SHOWN_COLORS.treetop);
  expect(await colorOf(590, 595)).toBe(SHOWN_COLORS.path);
  expect(await colorOf(599, 599)).toBe(SHOWN_COLORS.grass);
});

it.each(["with WebGL", "without"])(
  "shows no gaps between cells at a camera position between two pixels, %s",
  async (kind) => {
    if (kind === "without") await beginWithoutWebGL();
    // Treetops in groups of several sizes, on ground of a different color.
    for (let x = 30; x < 50; x += 1) {
      // Leaves out the cells whose sum is divisible by 5, which breaks the treetops into irregular
      // groups. At (30, 25) the sum is 655, so the cell stays free, while (31, 25) is painted.
      for (let y = 25; y < 31; y += 1) if ((x + y * y) % 5) await repaint("tops", x, y, TREETOP);
    }
    /** The part below the debug text. */
    async function lowerPart() {
      const { data } = PNG.sync.read(await page.screenshot());
      // 60 percent of 180 rows is 108, so the cut falls exactly between two rows.
      return data.subarray(data.length * 0.6);
    }
    // With a camera half a pixel further on, the picture has to be the same byte for byte. A gap
    // between cells would let the ground shine through and change some pixels.
    await lookFrom(30 * TILE, 20 * TILE);
    const whole = await lowerPart();
    await lookFrom(30 * TILE + 0.5, 20 * TILE + 0.5);
    expect(whole.equals(await lowerPart())).toBe(true);
  },
);

it("draws the map at the same position without WebGL", async () => {
  await beginWithoutWebGL();
  expect(await colorOf(590, 595)).toBe(SHOWN_COLORS.path);
  expect(await colorOf(591, 595)).toBe(SHOWN_COLORS.grass);
  expect(await colorOf(30, 3)).toBe(SHOWN_COLORS.treetop);
});

it("keeps only the parts of the map near the camera in memory", async () => {
  // Visits ten places 800 pixels apart. If the parts left behind were kept, objects and textures
  // would pile up beyond the limits below.
  for (let x = 50; x < 550; x += 50) await colorOf(x, 400);
  const kept = await page.evaluate(() => {
    const { children, textures } = window.halvaneGame!.game.scene.scenes[0]!;
    return { objects: children.length, textures: textures.getTextureKeys().length };
  });
  expect(kept.objects).toBeLessThan(60);
  expect(kept.textures).toBeLessThan(60);
});

it("repaints single cells", async () => {
  expect(await repaint("ground", 30, 20, WALL)).toBe(true);
  expect(await colorOf(30, 20)).toBe(SHOWN_COLORS.wall);
  expect(await colorOf(31, 20)).toBe(SHOWN_COLORS.grass);
  // The cell is still changed after the camera was far away.
  await colorOf(500, 500);
  expect(await colorOf(30, 20)).toBe(SHOWN_COLORS.wall);

  // -1 empties a cell, so the background shows. Emptying an empty cell again still counts as a
  // success.
  expect(await repaint("ground", 30, 20, -1)).toBe(true);
  expect(await colorOf(30, 20)).toBe(BACKGROUND);
  expect(await repaint("ground", 30, 20, -1)).toBe(true);
  // Tiles changed during play are visible even on hidden layers.
  expect(await repaint("hidden", 30, 20, WALL)).toBe(true);
  expect(await colorOf(30, 20)).toBe(SHOWN_COLORS.wall);

  // An unknown tile is reported with false, but the cell is emptied all the same. An unknown layer
  // and a column just past the last one, 599, are also refused.
  expect(await repaint("ground", 31, 20, 999)).toBe(false);
  expect(await colorOf(31, 20)).toBe(BACKGROUND);
  expect(await repaint("nowhere", 31, 20, WALL)).toBe(false);
  expect(await repaint("ground", SIZE, 20, WALL)).toBe(false);
});

it("discards repainted cells when the player enters the map again", async () => {
  await repaint("ground", 11, 9, WALL);
  // A transfer to the current map is enough to enter it again.
  await page.evaluate(() => {
    const { debug, state } = window.halvaneGame!;
    debug!.transfer(state.currentMapId, 5, 5);
  });
  expect(await colorOf(11, 9)).toBe(SHOWN_COLORS.grass);
});

it("hides the map during an arena battle", async () => {
  await page.evaluate(() => {
    const scene = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    scene.layers.mapRenderer.showBattleBackground(undefined, 320, 180);
  });
  expect(await colorOf(11, 9)).toBe(BACKGROUND);
});
