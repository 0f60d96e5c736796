/**
 * Keeps a window open to try the editor or a finished game from a shell, one script after another:
 *
 *   npx tsx apps/editor/e2e/held-window.ts /tmp/mine &                  # the built editor
 *   npx tsx apps/editor/e2e/held-window.ts /tmp/mine FOLDER_OF_GAME &   # a web build, in Chromium
 *   curl --unix-socket /tmp/mine/socket http://window --data 'await page.keyboard.press("F6"); return shot("play")'
 *
 * Scripts have `page` (Playwright), `hold("w", 400)`, `shot(name)`, which returns the picture's path, and in the editor
 * `answerDialog(paths)`. A running game is paused between scripts.
 */
import { execFileSync } from "node:child_process";
import { mkdir, rm } from "node:fs/promises";
import { createServer } from "node:http";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import { setTimeout as pause } from "node:timers/promises";
import { inspect } from "node:util";
import type { Page } from "playwright-core";
import { openBrowser, serveFolder } from "../../runtime/e2e/served-game";
import { launchEditor } from "./driver";

const GAME = "[data-runtime-status=running]";
const CLOSE = "close";

interface HeldWindow {
  page: Page;
  answerDialog?: (paths: string[]) => Promise<void>;
  close(): Promise<unknown>;
}

async function openGame(folder: string): Promise<HeldWindow> {
  const game = await serveFolder(folder, "/game/");
  const browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await page.goto(game.url);
  return { page, close: () => Promise.all([browser.close(), game.close()]) };
}

/** The renderer processes of this program's browsers. */
function drawingProcesses(): number[] {
  const rows = execFileSync("ps", ["-eo", "pid=,ppid=,args="], { encoding: "utf8", maxBuffer: 2 ** 26 });
  const processes = [...rows.matchAll(/^\s*(\d+)\s+(\d+)\s+(.*)$/gm)].map(([, pid, parent, command]) => ({
    pid: Number(pid),
    parent: Number(parent),
    draws: command!.includes("--type=renderer"),
  }));
  const below = (ancestor: number): typeof processes =>
    processes.filter(({ parent }) => parent === ancestor).flatMap((child) => [child, ...below(child.pid)]);
  return below(process.pid).flatMap(({ pid, draws }) => (draws ? pid : []));
}

const signalAll = (pids: readonly number[], signal: NodeJS.Signals) => {
  for (const pid of pids) process.kill(pid, signal);
};

const [folder = "", game] = process.argv.slice(2);
const socket = join(folder, "socket");
await mkdir(folder, { recursive: true });
await rm(socket, { force: true });

// Detached, because Linux ends paused processes when the shell that started them exits.
const window: HeldWindow = game ? await openGame(game) : await launchEditor({ detached: true });
const { page } = window;
const tools = {
  page,
  pause,
  answerDialog: window.answerDialog,
  async hold(key: string, milliseconds: number) {
    await page.keyboard.down(key);
    await pause(milliseconds);
    await page.keyboard.up(key);
  },
  async shot(name: string) {
    const path = join(folder, `${name}.png`);
    await page.screenshot({ path });
    return path;
  },
};
const AsyncFunction = (async () => undefined).constructor as FunctionConstructor;

/** Also rejects if the script has a syntax error. */
async function run(script: string): Promise<unknown> {
  return new AsyncFunction(...Object.keys(tools), script)(...Object.values(tools));
}

const server = createServer(async (request, response) => {
  const script = await text(request);
  signalAll(drawingProcesses(), "SIGCONT");
  if (script === CLOSE) {
    await window.close();
    response.end();
    process.exit();
  }
  const answer = await run(script).catch((error) => error);
  if (await page.locator(GAME).count()) signalAll(drawingProcesses(), "SIGSTOP");
  response.end(`${typeof answer === "string" ? answer : inspect(answer)}\n`);
});
server.requestTimeout = 0;
server.listen(socket);
