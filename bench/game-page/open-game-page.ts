/*
 * Bundles the game page into a temporary folder, writes a small HTML file that loads the bundle,
 * and opens it in a browser without a server. The caller gets the page and must call close, which
 * ends the browser and deletes the folder.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { chromium, type Page } from "playwright-core";
import { build } from "vite";

/** Builds the page with the game and opens it in a real browser. */
export async function openGamePage(): Promise<{ page: Page; close(): Promise<void> }> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  // Builds a classic script instead of a module, because Chromium doesn't load module scripts from
  // file addresses.
  await build({
    configFile: false,
    resolve: { tsconfigPaths: true },
    logLevel: "silent",
    define: { "process.env.NODE_ENV": '"production"' },
    build: {
      outDir: folder,
      emptyOutDir: false,
      lib: {
        entry: join(import.meta.dirname, "game-page.ts"),
        formats: ["iife"],
        name: "bench",
        fileName: () => "game-page.js",
      },
    },
  });
  // The name of the script must match the one that fileName returns above.
  await writeFile(join(folder, "index.html"), '<!doctype html><body><script src="game-page.js"></script>');
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: ["--enable-unsafe-swiftshader", "--ignore-gpu-blocklist"],
  });
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await page.goto(`file://${join(folder, "index.html")}`);
  return {
    page,
    async close() {
      // The browser goes first, so that it no longer uses the folder when it is deleted.
      await browser.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
