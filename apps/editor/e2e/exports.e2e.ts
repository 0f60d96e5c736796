import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { launchApplication } from "@halvane/desktop-runtime/automation/launch-application";
import type { SaveData } from "@halvane/shared/rules/save-data";
import type { Browser, Page } from "playwright-core";
import { afterEach, beforeEach, expect, it } from "vitest";
import {
  complaintsOf,
  noticesOn,
  openBrowser,
  rememberNotices,
  type ServedGame,
  serveFolder,
} from "../../runtime/e2e/served-game";
import { type Editor, launchEditor } from "./driver";

let folder: string;
let editor: Editor;
let browser: Browser | undefined;
let game: ServedGame | undefined;

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), "halvane-exports-"));
  editor = await launchEditor();
  const { page } = editor;
  await page.getByText("Create New Project").click();
  await page.getByLabel("Project name").fill("Salt & Iron: Dawn?");
  await editor.answerDialog([folder]);
  await page.getByRole("button", { name: "Browse" }).click();
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Create Project" }).click();
  await letHeroWin(page);
  await page.getByRole("button", { name: "Build Game" }).first().click();
});

afterEach(() => Promise.all([editor?.kill(), browser?.close(), game?.close()]));

const dialog = () => editor.page.getByRole("dialog", { name: "Build Game" });

async function build(target: string, output: string): Promise<void> {
  await dialog()
    .getByRole("button", { name: new RegExp(`^${target}`) })
    .click();
  await editor.answerDialog([output]);
  await dialog().getByRole("button", { name: "Browse", exact: true }).click();
  await expect.poll(() => dialog().getByLabel("Output directory").inputValue()).toBe(output);
  // Starts the build while the save is still running.
  await editor.page.keyboard.press("Control+s");
  await dialog()
    .getByRole("button", { name: `Build ${target} Game` })
    .click();
}

it("builds a web game that runs at any URL and keeps its saves", async () => {
  const output = join(folder, "sites/web");
  await mkdir(output, { recursive: true });
  // After a test build, the next one is a release again.
  await dialog().getByLabel("Development build").check();
  await dialog().getByRole("button", { name: "Close" }).last().click();
  await editor.page.getByRole("button", { name: "Build Game" }).first().click();
  expect(await dialog().getByLabel("Development build").isChecked()).toBe(false);
  await build("Web", output);
  await dialog().getByText("Build completed").waitFor();
  // Building into the same folder again doesn't overwrite the first build. The button already has the focus.
  const again = dialog().getByRole("button", { name: "Build Web Game" });
  await again.and(editor.page.locator(":focus")).waitFor();
  await editor.page.keyboard.press("Enter");
  await dialog().getByText("The output folder must be empty.").waitFor();

  const licenses = await readFile(join(output, "THIRD_PARTY_LIBRARIES.md"), "utf8");
  for (const library of await librariesInGame()) {
    expect(licenses).toMatch(new RegExp(`## ${library} .*\\n[^#]*[Cc]opyright[^#]*[Pp]ermission`));
  }

  game = await serveFolder(output, "/games/salt/");
  browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
  const complaints = complaintsOf(page);
  await page.clock.install();
  await page.goto(game.url);
  await page.getByRole("heading", { name: "Salt & Iron: Dawn?" }).waitFor();
  await page.getByRole("button", { name: "New Game" }).click();
  await speakToGuide(page);
  await beatCreature(page);
  const { playerPosition } = await quickSave(page);

  await page.reload();
  await page.getByRole("button", { name: "Continue" }).click();
  await page.locator("[data-runtime-status=running]").waitFor();
  expect(await quickSave(page)).toMatchObject({
    playerPosition,
    defeatedPersistentEnemies: ["event-encounter"],
  });
  expect(complaints).toEqual([]);
  expect(game.missing).toEqual([]);
});

/**
 * The number of times the game is killed right after a save. Set it higher to search for saves that are only rarely
 * lost.
 */
const KILL_ROUNDS = Number(process.env.HALVANE_KILL_ROUNDS ?? 1);

it("builds a desktop game that loads saves and unsaved progress after a restart", async () => {
  // The runtime chosen for Windows is not used for Linux.
  await dialog()
    .getByRole("button", { name: /^Windows/ })
    .click();
  await editor.answerDialog([folder]);
  await dialog().getByRole("button", { name: "Browse Runtime" }).click();
  await expect.poll(() => dialog().getByLabel("Electron runtime").inputValue()).toBe(folder);
  const output = join(folder, "linux");
  await build("Linux", output);
  await dialog().getByRole("progressbar").waitFor();
  await dialog().getByText("or run './Salt & Iron Dawn' in a terminal").waitFor();
  expect(await readdir(output)).toContain("build-manifest.json");

  const playerFolder = join(folder, "player");
  const start = () =>
    launchApplication({
      command: [join(output, "Salt & Iron Dawn")],
      env: { XDG_CONFIG_HOME: playerFolder },
    });
  const first = await start();
  const besides = () => first.page.evaluate(() => screen.width - outerWidth - 2 * screenX);
  await expect.poll(besides).toBe(0);
  await first.page.getByRole("button", { name: "New Game" }).click();
  await speakToGuide(first.page);
  const { playerPosition, playTimeSeconds } = await quickSave(first.page);
  await first.page.keyboard.press("F11");
  await expect.poll(() => first.page.evaluate(() => innerWidth)).toBeGreaterThan(640);
  const { spawnfile, spawnargs } = first.process;
  const shown = spawn(spawnfile, spawnargs.slice(1), {
    env: { ...process.env, XDG_CONFIG_HOME: playerFolder },
  });
  expect(await once(shown, "exit")).toEqual([0, null]);
  const unsavedSeconds = 20;
  await first.page.clock.install();
  // The game first has to draw a frame that it requested from the real clock.
  for (let second = 0; second < unsavedSeconds; second += 1) await first.page.clock.runFor(1000);
  expect(await first.close()).toBe(0);

  const { name } = JSON.parse(await readFile(join(output, "resources/app/package.json"), "utf8"));
  const saves = join(playerFolder, "halvane-games", name, "saves");
  let messages = first.output();
  for (let round = 0; round < KILL_ROUNDS; round += 1) {
    const next = await start();
    await next.page.getByRole("button", { name: "Continue" }).click();
    await next.page.locator("[data-runtime-status=running]").waitFor();
    await rememberNotices(next.page);
    const pressedAt = new Date().toISOString();
    await next.page.keyboard.press("F5");
    await expect.poll(() => noticesOn(next.page), { interval: 1 }).toContain("Saved to slot 1.");
    await next.kill();
    messages += next.output();
    const file = (await readdir(saves)).find((entry) => entry.endsWith("save%3a0.json")) ?? "";
    const save: SaveData = JSON.parse(await readFile(join(saves, file), "utf8"));
    expect(save.playerPosition).toEqual(playerPosition);
    expect(save.playTimeSeconds).toBeGreaterThan(playTimeSeconds + unsavedSeconds / 2);
    expect(save.timestamp >= pressedAt).toBe(true);
  }

  // An earlier build stored everything in the browser's storage.
  const earlier = await start();
  await earlier.page.getByRole("button", { name: "Continue" }).waitFor();
  await earlier.page.evaluate(async () => {
    for (const [key, text] of Object.entries(await window.halvaneFiles!.read()))
      localStorage.setItem(key, text);
  });
  await earlier.close();
  await rm(saves, { recursive: true });
  const config = join(output, "resources/app/shell-config.json");
  await writeFile(config, (await readFile(config, "utf8")).replace('"windowed"', '"fullscreen"'));
  const updated = await start();
  await expect.poll(() => updated.page.evaluate(() => innerWidth)).toBeGreaterThan(640);
  await updated.page.getByRole("button", { name: "Continue" }).click();
  await updated.page.locator("[data-runtime-status=running]").waitFor();
  expect((await quickSave(updated.page)).playerPosition).toEqual(playerPosition);
  await updated.close();
  messages += earlier.output() + updated.output();
  expect(await readdir(join(playerFolder, "halvane-games"))).toEqual([name]);
  expect(messages).toBe("");
});

/** Makes the battle certain to win, because a finished game has no debug interface that could report its state. */
async function letHeroWin(page: Page): Promise<void> {
  await page
    .getByRole("complementary", { name: "Project" })
    .getByRole("button", { name: "Actors", exact: true })
    .click();
  await page.getByLabel("Maximum HP", { exact: true }).fill("5000");
  await page.getByLabel("Attack", { exact: true }).first().fill("500");
}

/** The packages in the game's scripts, according to their source maps. */
async function librariesInGame(): Promise<string[]> {
  const scripts = join(import.meta.dirname, "../../runtime/dist/assets");
  const maps = (await readdir(scripts)).filter((name) => name.endsWith(".map"));
  const texts = await Promise.all(maps.map((name) => readFile(join(scripts, name), "utf8")));
  const sources = texts.flatMap((text): string[] => JSON.parse(text).sources);
  const names = sources.flatMap((source) => /node_modules\/((?:@[^/]+\/)?[^/]+)\//.exec(source)?.[1] ?? []);
  expect(names).toContain("phaser");
  // Phaser is one bundled file that includes this package.
  return [...new Set([...names, "eventemitter3"])];
}

/**
 * A finished game has no debug interface, but its saves show its state. Waits for the new save, because a slow machine
 * may still be writing the file, but not forever: the game can refuse to save.
 */
async function quickSave(page: Page): Promise<SaveData> {
  const pressedAt = await page.evaluate(() => new Date().toISOString());
  await page.keyboard.press("F5");
  const lastTry = Date.now() + 5000;
  while (true) {
    const save: SaveData = await page.evaluate(async () => {
      const kept: Record<string, string> = (await window.halvaneFiles?.read()) ?? { ...localStorage };
      const key = Object.keys(kept).find((name) => name.endsWith(":save:0"));
      return JSON.parse(kept[key ?? ""] ?? "{}");
    });
    if (save.timestamp >= pressedAt || Date.now() > lastTry) return save;
  }
}

/** Walks in short steps, and back again if a slow machine has made one too long. */
async function walkTo(page: Page, axis: "x" | "y", goal: number): Promise<void> {
  const [back, forth] = axis === "x" ? ["a", "d"] : ["w", "s"];
  const step = async () => {
    const distance = goal - (await quickSave(page)).playerPosition[axis];
    if (Math.abs(distance) < 0.3) return true;
    await page.keyboard.press(distance < 0 ? back! : forth!, { delay: 50 });
    return false;
  };
  await expect.poll(step, { interval: 10 }).toBe(true);
}

/**
 * The guide is three steps east of the start and two north. The player can speak to it from at most 1.25 cells away.
 */
async function speakToGuide(page: Page): Promise<void> {
  await page.locator("[data-runtime-status=running]").waitFor();
  const speech = page.locator(".runtime-dialogue");
  const speak = async () => {
    if (await speech.isVisible()) return true;
    // On a slow machine, a long step can lead past the guide.
    await walkTo(page, "x", 8);
    await walkTo(page, "y", 8.8);
    await page.keyboard.press("e", { delay: 100 });
    return false;
  };
  await expect.poll(speak, { interval: 500 }).toBe(true);
  await speech.getByText("The road ahead is dangerous.").waitFor();
  while (await speech.isVisible()) await page.keyboard.press("Enter");
}

/**
 * The enemy waits farther down the road. Walks frame by frame, because the long steps of a slow machine would pass
 * it.
 */
async function beatCreature(page: Page): Promise<void> {
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000));
  const press = async (key: string, durationMs: number) => {
    await page.keyboard.down(key);
    await page.clock.runFor(durationMs);
    await page.keyboard.up(key);
    // The hero can't walk during an attack.
    await page.clock.runFor(500);
    return quickSave(page);
  };
  while ((await press("s", 32)).playerPosition.y < 9.8);
  while ((await press("d", 200)).playerPosition.x < 17);
  const strikeBothWays = async () => {
    await press("d", 200);
    await press("Space", 100);
    await press("a", 100);
    return (await press("Space", 100)).defeatedPersistentEnemies.length;
  };
  await expect.poll(strikeBothWays, { interval: 1 }).toBe(1);
  await page.clock.resume();
}
