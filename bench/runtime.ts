import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { chromium } from "playwright-core";
import { build } from "vite";
import type { Bench, Measured } from "./bench";
import type { GamePage } from "./game-page/game-page";

declare const gamePage: GamePage;

const FRAMES = 60;
const WANDERERS = 50;
const LONGEST_FRAME_MS = 16;

/** The game in a real browser, without its waits for the screen. */
async function playMap(size: number): Promise<Measured> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  await build({
    configFile: false,
    logLevel: "silent",
    define: { "process.env.NODE_ENV": '"production"' },
    build: {
      outDir: folder,
      emptyOutDir: false,
      lib: {
        entry: join(import.meta.dirname, "game-page/game-page.ts"),
        formats: ["iife"],
        name: "bench",
        fileName: () => "game-page.js",
      },
    },
  });
  await writeFile(join(folder, "index.html"), '<!doctype html><body><script src="game-page.js"></script>');
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: ["--enable-unsafe-swiftshader", "--ignore-gpu-blocklist"],
  });
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await page.goto(`file://${join(folder, "index.html")}`);
  await page.evaluate((choice) => gamePage.start(...choice), [size, WANDERERS] as const);
  await page.evaluate((frames) => gamePage.play(frames), FRAMES);
  const strayed = await page.evaluate(() => gamePage.strayed());
  if (strayed < WANDERERS / 2) {
    await browser.close();
    throw new Error(`Only ${strayed} of ${WANDERERS} events walk about.`);
  }
  return {
    run: () => page.evaluate((frames) => gamePage.play(frames), FRAMES),
    async close() {
      await browser.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}

export const benches: Bench[] = [64, 2048].map((size) => ({
  name: `play ${FRAMES} frames on a map of ${size} × ${size} cells, ${WANDERERS} wandering events`,
  limitMs: FRAMES * LONGEST_FRAME_MS,
  prepare: () => playMap(size),
}));
