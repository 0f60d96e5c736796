import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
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

const PAINTING = "asset-painting";
const LOOK: EventCommand = { type: "showText", speaker: "", text: "Look!", portraitAssetId: PAINTING };
const VIEW = { width: 320, height: 180 };
const CORNERS = [
  [1, 1],
  [318, 1],
  [1, 178],
  [318, 178],
] as const;

/** A white picture with a thin vertical black line in every tenth column. */
function painting(): Uint8Array {
  const picture = new PNG({ width: 5 * VIEW.width, height: 5 * VIEW.height });
  picture.data.fill(255);
  for (let pixel = 0; pixel < picture.width * picture.height; pixel += 10)
    picture.data.fill(0, pixel * 4, pixel * 4 + 3);
  return PNG.sync.write(picture);
}

let browser: Browser;
let page: Page;
let game: ServedGame;
let complaints: string[];

/** Serves a game whose map has only one color and is large enough for every zoom. */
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
  const hero = project.assets.find(({ type }) => type === "image")!;
  const path = "assets/painting.png";
  project.assets.push({ ...hero, id: PAINTING, name: "Painting", path, metadata: {} });
  project.commonEvents.push({ id: "common-look", name: "Look", trigger: "manual", commands: [LOOK] });
  game = await serveGame({ ...exportedFiles(project), [path]: painting() });
  browser = await openBrowser();
});
beforeEach(async () => {
  page = await browser.newPage({ viewport: VIEW });
  complaints = complaintsOf(page);
  await beginNewGame(page, game);
  // Hides the debug text, which would cover the middle of such a small screen.
  await page.keyboard.press("F3");
});
afterEach(() => page.close());
afterAll(async () => {
  await browser.close();
  await game.close();
});

const untilDrawn = () => passFrames(page, 3);

/** The brightness at these points of the screen, from 0 to 255. */
async function brightnessAt(points: readonly (readonly [number, number])[]): Promise<number[]> {
  await untilDrawn();
  const { data, width } = PNG.sync.read(await page.screenshot());
  return points.map(([x, y]) => Math.max(...data.subarray((y * width + x) * 4, (y * width + x) * 4 + 3)));
}

function change(work: (scene: GameScene) => unknown): Promise<unknown> {
  return page.evaluate(`(${work})(window.halvaneGame.game.scene.scenes[0])`);
}

it.each([0.5, 1, 2.5])(
  "covers the whole screen with tints and transitions at camera zoom %d",
  async (zoom) => {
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
  },
);

it("lights up a dark map around the hero's lamp", async () => {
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

it("keeps the thin lines of a picture that is scaled down, and sharp pixels when it is scaled up", async () => {
  const row = Array.from({ length: 40 }, (_, column) => [140 + column, 60] as const);
  const shades = async () => [...new Set(await brightnessAt(row))].sort((one, other) => one - other);
  const run = (commands: EventCommand[]) =>
    page.evaluate((list) => window.halvaneGame!.debug!.runCommands(list), commands);
  const shown = { pictureId: "painting", x: 0.5, y: 0.5, opacity: 1 };
  await page.evaluate(() => window.halvaneGame!.debug!.loadAllFiles());
  const anchor = { anchorX: 0.5, anchorY: 0.5 };
  await run([{ type: "showPicture", assetId: PAINTING, ...shown, ...anchor, scale: 0.2 }]);
  const [line] = await shades();
  expect(line).toBeGreaterThan(180);
  expect(line).toBeLessThan(250);
  await run([{ type: "movePicture", ...shown, scale: 2, durationMs: 50, waitForCompletion: true }]);
  expect(await shades()).toEqual([0, 255]);
  await run([{ type: "erasePicture", pictureId: "painting" }]);

  await page.setViewportSize({ width: 960, height: 540 });
  await page.evaluate((look) => void window.halvaneGame!.debug!.runCommands([look]), LOOK);
  const portrait = page.locator(".runtime-dialogue__portrait");
  await expect.poll(() => portrait.evaluate((image) => getComputedStyle(image).imageRendering)).toBe("auto");
});

it("uploads a picture that is scaled down only at its small size", async () => {
  await page.evaluate(() => window.halvaneGame!.debug!.loadAllFiles());
  const widest = await change((scene) => {
    const { gl } = scene.renderer as Phaser.Renderer.WebGL.WebGLRenderer;
    const upload = gl.texImage2D;
    const widths: number[] = [];
    gl.texImage2D = (...values: unknown[]) => {
      const picture = values.at(-1) as { width: number } | null;
      widths.push(picture?.width ?? 0);
      upload.apply(gl, values as never);
    };
    const place = { x: 0.5, y: 0.5, anchorX: 0.5, anchorY: 0.5, scale: 0.2, opacity: 1 };
    scene.layers.pictures.show({ pictureId: "painting", assetId: "asset-painting", ...place });
    gl.texImage2D = upload;
    return Math.max(...widths);
  });
  expect(widest).toBe(VIEW.width);
});

it("keeps the pixels of an enlarged portrait sharp only in pixel-perfect games", async () => {
  const project = createSmallProject();
  const portraitAssetId = project.assets.find(({ type }) => type === "image")!.id;
  project.manifest.settings.display.pixelPerfect = false;
  const smooth = await serveGame(exportedFiles(project));
  const portrait = page.locator(".runtime-dialogue__portrait");
  const rendering = async () => {
    await page.setViewportSize({ width: 1920, height: 1080 });
    await page.evaluate((look) => void window.halvaneGame!.debug!.runCommands([look]), {
      ...LOOK,
      portraitAssetId,
    });
    await portrait.waitFor();
    return portrait.evaluate((image) => getComputedStyle(image).imageRendering);
  };
  expect(await rendering()).toBe("pixelated");
  await beginNewGame(page, smooth);
  expect(await rendering()).toBe("auto");
  await smooth.close();
});

it("redraws the map, the darkness, the pictures and a closed iris after a reset of the graphics card", async () => {
  // Chromium denies WebGL to pages that are opened after a reset, so this browser is only for this test. With
  // this flag, the reset also clears canvases whose pixels are in main memory.
  const ownBrowser = await openBrowser({ args: ["--use-angle=swiftshader-webgl"] });
  page = await ownBrowser.newPage({ viewport: VIEW });
  await beginNewGame(page, game);
  await page.keyboard.press("F3");
  await page.evaluate(() => window.halvaneGame!.debug!.loadAllFiles());
  await change((scene) => {
    scene.playerLight = { x: 0, y: 0, radius: 60, intensity: 1, flicker: 0, seed: 0 };
    scene.layers.lighting.setMap({ ...scene.map!.lighting, darkness: 0.9, followTimeOfDay: false });
    const place = { x: 0.1, y: 0.1, anchorX: 0, anchorY: 0, scale: 0.05, opacity: 1 };
    scene.layers.pictures.show({ pictureId: "painting", assetId: "asset-painting", ...place });
  });
  await untilDrawn();
  const before = await page.screenshot();
  await change(({ layers }) => layers.transitions.close({ style: "iris", durationMs: 30, color: "#000000" }));

  const session = await ownBrowser.newBrowserCDPSession();
  const isLost = () =>
    change(({ renderer }) => (renderer as Phaser.Renderer.WebGL.WebGLRenderer).contextLost);
  // This command never returns.
  void session.send("Browser.crashGpuProcess").catch(() => {});
  await expect.poll(isLost, { interval: 10 }).toBe(true);
  await expect.poll(isLost).toBe(false);
  expect(await brightnessAt([...CORNERS, [160, 90]])).toEqual([0, 0, 0, 0, 0]);
  await change(({ layers }) => layers.transitions.open({ style: "iris", durationMs: 30, color: "#000000" }));
  await expect.poll(async () => (await page.screenshot()).equals(before)).toBe(true);
  await ownBrowser.close();
});

it("rarely redraws a paused game, unless an effect continues behind the menu", async () => {
  const frames = 20;
  const drawnFrames = () =>
    page.evaluate(async (count) => {
      const { events } = window.halvaneGame!.game;
      let drawn = 0;
      const countDrawing = (renderer: unknown) => {
        if (renderer) drawn += 1;
      };
      events.on("postrender", countDrawing);
      for (let frame = 0; frame < count; frame += 1)
        await new Promise((resolve) => events.once("postrender", resolve));
      events.off("postrender", countDrawing);
      return drawn;
    }, frames);
  await page.keyboard.press("Escape");
  await expect.poll(drawnFrames).toBeLessThan(frames / 2);
  await change((scene) => void scene.cameras.main.fadeOut(600_000));
  await expect.poll(drawnFrames).toBe(frames);
  await change((scene) => void scene.cameras.main.resetFX());
  await expect.poll(drawnFrames).toBeLessThan(frames / 2);
  await page.keyboard.press("Escape");
  await expect.poll(drawnFrames).toBe(frames);
});
