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
const MANY_EVENTS = 200;
const EVENTS_SHARE_MS = 2;
const LONGEST_FRAME_MS = 16;
const LONGEST_STORMY_FRAME_MS = 8;

interface PlayedMap {
  size: number;
  wanderers?: number;
  stormy?: boolean;
  measured?: "play" | "runEvents";
}

/** The game in a real browser, without its waits for the screen. */
async function playMap({
  size,
  wanderers = WANDERERS,
  stormy = false,
  measured = "play",
}: PlayedMap): Promise<Measured> {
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
  await page.evaluate((choice) => gamePage.start(...choice), [size, wanderers] as const);
  if (stormy) await page.evaluate(() => gamePage.beginStorm());
  await page.evaluate((frames) => gamePage.play(frames), FRAMES);
  const strayed = await page.evaluate(() => gamePage.strayed());
  if (strayed < wanderers / 2) {
    await browser.close();
    throw new Error(`Only ${strayed} of ${wanderers} events walk about.`);
  }
  return {
    run: () => page.evaluate(([part, frames]) => gamePage[part](frames), [measured, FRAMES] as const),
    async close() {
      await browser.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}

export const benches: Bench[] = [
  ...[64, 2048].map((size) => ({
    name: `play ${FRAMES} frames on a map of ${size} × ${size} cells, ${WANDERERS} wandering events`,
    limitMs: FRAMES * LONGEST_FRAME_MS,
    prepare: () => playMap({ size }),
  })),
  {
    name: `the share of ${MANY_EVENTS} wandering events with pages in ${FRAMES} frames`,
    limitMs: FRAMES * EVENTS_SHARE_MS,
    prepare: () => playMap({ size: 2048, wanderers: MANY_EVENTS, measured: "runEvents" }),
  },
  {
    name: `play ${FRAMES} frames by night in a storm, ${WANDERERS} torches and 600 sparks`,
    limitMs: FRAMES * LONGEST_STORMY_FRAME_MS,
    prepare: () => playMap({ size: 64, stormy: true }),
  },
];
