import { readFile } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join } from "node:path";
import { gzipSync } from "node:zlib";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createSmallProjectFiles } from "@halvane/shared/fixtures/small-project-files";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type Browser, chromium, type LaunchOptions, type Page } from "playwright-core";
import { titleRecords, type WrittenTitle } from "../src/standalone/title-records";
import { writtenRecords } from "../src/standalone/write-records";
import type { SlowLine } from "./slow-line";

/** Path below the served folder → content. */
export type GameFiles = Record<string, string | Uint8Array>;

export const RUNTIME = join(import.meta.dirname, "../dist");
/** So long that only stuck tests time out. */
const TIMEOUT_MS = 120_000;
const CONTENT_TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript",
  ".css": "text/css",
  ".json": "application/json",
  ".png": "image/png",
  ".wav": "audio/wav",
};

/** The files that a build adds to the runtime for a project. */
export function exportedFiles(bundle: ProjectBundle = createSmallProject(), debug = true): GameFiles {
  return {
    ...createSmallProjectFiles(),
    "runtime-config.json": JSON.stringify({ projectUrl: "./game/project-bundle.json", debug }),
    ...writtenGame(bundle),
  };
}

/** The project's records and the data of its title screen. */
export function writtenGame(bundle: ProjectBundle): GameFiles {
  const records = [...writtenRecords(bundle)].join("");
  const title: WrittenTitle = {
    ...titleRecords(bundle),
    projectBytes: records.length,
    builtAt: new Date().toISOString(),
  };
  return {
    "game/project-bundle.json": records,
    "game/project-bundle.json.gz": gzipSync(records),
    "game/title.json": JSON.stringify(title),
  };
}

export interface ServedGame {
  url: string;
  /** Requested paths that don't exist. */
  missing: string[];
  /** The modification date of all files. Browsers check older files less often. */
  lastModified: Date;
  close(): Promise<void>;
}

/**
 * Serves the built runtime together with these files, like a web server with a build. `art` is another folder to
 * search.
 */
export function serveGame(files: GameFiles, art = RUNTIME, connection?: Connection): Promise<ServedGame> {
  const readFrom = (folder: string, path: string) => readFile(join(folder, path)).catch(() => undefined);
  const read = async (path: string) =>
    Object.hasOwn(files, path) ? files[path] : ((await readFrom(RUNTIME, path)) ?? readFrom(art, path));
  return serve("/", read, connection);
}

/** Serves a finished build below a base path, as on a website with other pages. */
export function serveFolder(
  folder: string,
  basePath: `/${string}/`,
  connection?: Connection,
): Promise<ServedGame> {
  return serve(basePath, (path) => readFile(join(folder, path)).catch(() => undefined), connection);
}

interface Connection {
  line: SlowLine;
  /** Whether the server compresses text, as good servers do. */
  compresses: boolean;
}

type FileContent = string | Uint8Array | undefined;

async function serve(
  basePath: string,
  read: (path: string) => FileContent | Promise<FileContent>,
  connection?: Connection,
): Promise<ServedGame> {
  const missing: string[] = [];
  const game = { lastModified: new Date("2020-01-01") };
  const server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url ?? "/", "http://127.0.0.1");
    const path = decodeURIComponent(pathname.slice(basePath.length)) || "index.html";
    const content = pathname.startsWith(basePath) ? await read(path) : undefined;
    if (content === undefined) missing.push(path);
    const type = CONTENT_TYPES[extname(path)] ?? "application/octet-stream";
    const isPacked = connection?.compresses === true && isText(type);
    const bytes = Buffer.from(content ?? "");
    const body = isPacked ? gzipSync(bytes) : bytes;
    response.writeHead(content === undefined ? 404 : 200, {
      "content-type": type,
      "content-length": body.length,
      "last-modified": game.lastModified.toUTCString(),
      ...(isPacked && { "content-encoding": "gzip" }),
    });
    if (request.method === "HEAD" || !connection) response.end(body);
    else await connection.line.send(response, body);
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  return Object.assign(game, {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}${basePath}`,
    missing,
    async close() {
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  });
}

function isText(contentType: string): boolean {
  return /text|json/.test(contentType);
}

/**
 * The address bar of each new window loads two hidden pages, which takes longer than starting the game. Chromium only
 * reads the last such list, so this also has the entries of Playwright's list that matter here.
 */
const DISABLED_FEATURES = [
  "WebUIOmniboxPopup",
  "WebUIOmniboxAimPopup",
  "AvoidUnnecessaryBeforeUnloadCheckSync",
  "PaintHolding",
  "ThirdPartyStoragePartitioning",
];

/** Starts a browser. Each `newPage` has its own saves and settings, so tests with their own page share nothing. */
export async function openBrowser(options: LaunchOptions = {}): Promise<Browser> {
  const executablePath = findBrowser();
  if (!executablePath) throw new Error("There is no Chromium, Chrome or Edge on this machine.");
  const browser = await chromium.launch({
    ...options,
    executablePath,
    args: [
      "--no-sandbox",
      "--enable-unsafe-swiftshader",
      `--disable-features=${DISABLED_FEATURES}`,
      // Blocks all other hosts, because the browser would otherwise send reports to its vendor.
      "--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost",
      ...(options.args ?? []),
    ],
  });
  browser.on("context", (context) => context.setDefaultTimeout(TIMEOUT_MS));
  return browser;
}

/** Waits until the game has drawn this many frames. */
export function passFrames(page: Page, count: number): Promise<void> {
  return page.evaluate(async (frames) => {
    for (let frame = 0; frame < frames; frame += 1) await new Promise(requestAnimationFrame);
  }, count);
}

/** Records the texts of all notices from now on, even after a reload, because notices soon disappear. */
export async function rememberNotices(page: Page): Promise<void> {
  await page.addInitScript(listenToNotices);
  await page.evaluate(listenToNotices);
}

function listenToNotices(): void {
  const notices: string[] = [];
  Object.assign(window, { notices });
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      if (node instanceof Element && node.matches(".runtime-toast")) notices.push(node.textContent ?? "");
    }
  }).observe(document, { childList: true, subtree: true });
}

/** The recorded notices, the oldest first. */
export function noticesOn(page: Page): Promise<string[]> {
  return page.evaluate(() => (window as unknown as { notices: string[] }).notices);
}

export async function beginNewGame(page: Page, { url }: ServedGame): Promise<void> {
  await rememberNotices(page);
  await page.goto(url);
  await page.getByRole("button", { name: "New Game" }).click();
  await page.locator("[data-runtime-status=running]").waitFor();
}

/** Collects the page's errors. Tests expect none. */
export function complaintsOf(page: Page): string[] {
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  page.on("console", (message) => {
    if (message.type() === "error") complaints.push(message.text());
  });
  return complaints;
}
