import { EventEmitter } from "node:events";
import { automateBrowser } from "../automation/automate-browser";
import { type RunningBrowser, startBrowser } from "../browser/browser-process";
import { PageTarget } from "../browser/page-target";
import { runtimeOptions } from "../runtime-options";
import { endWithMessage, StartFailure } from "../start-failure";
import { app, type ClosableWindow } from "./application";
import { WebContents } from "./web-contents";

/** How long a closed browser can take to write its profile before it is killed. */
const BROWSER_END_MS = 5000;

export interface BrowserWindowOptions {
  width?: number;
  height?: number;
  minWidth?: number;
  minHeight?: number;
  title?: string;
  backgroundColor?: string;
  show?: boolean;
  webPreferences?: { preload?: string };
}

interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface OpenedWindow {
  browser: RunningBrowser;
  page: PageTarget;
}

/** An application window of the installed browser. Only one can be open at a time. */
export class BrowserWindow extends EventEmitter implements ClosableWindow {
  readonly webContents: WebContents;
  readonly destroyed: Promise<void>;
  readonly #options: BrowserWindowOptions;
  readonly #opening: Promise<OpenedWindow>;
  #isDestroyed = false;
  #fullScreen = false;

  constructor(options: BrowserWindowOptions = {}) {
    super();
    if (app.openWindows.size > 0) throw new Error("This desktop runtime shows one window at a time.");
    this.#options = options;
    this.#opening = this.#open();
    this.#opening.catch(endWithFailure);
    this.webContents = new WebContents(
      this.#opening.then(({ page }) => page),
      options.webPreferences?.preload,
    );
    this.webContents.on("resized", (width: number, height: number) => this.#keepSmallestSize(width, height));
    if (runtimeOptions().automation) this.#startAutomation();
    this.destroyed = new Promise((done) => this.once("closed", done));
    app.windowOpened(this);
  }

  static getAllWindows(): BrowserWindow[] {
    return [...app.openWindows] as BrowserWindow[];
  }

  loadURL(address: string): Promise<void> {
    return this.webContents.loadURL(address);
  }

  /**
   * Brings the window to the front. It's already visible, because the browser shows it in its background color from
   * the start.
   */
  show(): void {
    this.#whileOpen(({ page }) => page.send("Page.bringToFront"));
    this.emit("show");
  }

  focus(): void {
    this.show();
  }

  /** Always returns false, because the browser doesn't report minimized windows. `show` restores them anyway. */
  isMinimized(): boolean {
    return false;
  }

  restore(): void {}

  /** Does nothing: browsers can't give up the focus, and don't need to. */
  blur(): void {}

  /** Asks the page to close. The page can refuse, for example because of unsaved work. */
  close(): void {
    this.#whileOpen(({ page }) => page.send("Page.close"));
  }

  destroy(): void {
    this.#whileOpen(({ browser }) => browser.connection.send("Browser.close"));
  }

  isFullScreen(): boolean {
    return this.#fullScreen;
  }

  setFullScreen(fullScreen: boolean): void {
    this.#fullScreen = fullScreen;
    this.#setBounds({ windowState: fullScreen ? "fullscreen" : "normal" });
    if (!fullScreen) this.emit("leave-full-screen");
  }

  setContentBounds({ x, y, width, height }: Bounds): void {
    this.#whileOpen(async ({ page }) => {
      const expression = "[outerWidth - innerWidth, outerHeight - innerHeight]";
      const { result } = await page.send("Runtime.evaluate", { expression, returnByValue: true });
      const [edges, title] = (result as { value: [number, number] }).value;
      this.#setBounds({ left: x, top: y - title, width: width + edges, height: height + title });
    });
  }

  async #open(): Promise<OpenedWindow> {
    const { width = 800, height = 600, backgroundColor = "#ffffff", title = app.name } = this.#options;
    const browser = await startBrowser({ width, height, backgroundColor, title });
    // Listens to "close" instead of "exit", because the page's last messages are read until the pipes close.
    browser.process.once("close", () => this.#closed());
    const page = await PageTarget.attach(browser.connection, browser.targetId);
    await browser.connection.send("Target.setDiscoverTargets", { discover: true });
    browser.connection.on("Target.targetCreated", ({ targetInfo }) => {
      const { type, targetId } = targetInfo as { type: string; targetId: string };
      if (type !== "page" || targetId === page.targetId) return;
      browser.connection.send("Target.closeTarget", { targetId }).catch(() => undefined);
    });
    browser.connection.on("Target.targetDestroyed", ({ targetId }) => {
      if (targetId === page.targetId) this.#endBrowser(browser);
    });
    browser.connection.on("Target.targetCrashed", ({ targetId }) => {
      if (targetId === page.targetId) this.webContents.emit("render-process-gone", {}, { reason: "crashed" });
    });
    return { browser, page };
  }

  /** Waits for the page to load: a client that connects earlier can miss the page's creation. */
  #startAutomation(): void {
    this.webContents.once("did-finish-load", () => {
      this.#whileOpen(({ browser }) => automateBrowser(browser.connection));
    });
  }

  #endBrowser(browser: RunningBrowser): void {
    browser.connection.send("Browser.close").catch(() => undefined);
    setTimeout(() => browser.process.kill("SIGKILL"), BROWSER_END_MS).unref();
  }

  #closed(): void {
    if (this.#isDestroyed) return;
    this.#isDestroyed = true;
    this.webContents.release();
    app.windowClosed(this);
    this.emit("closed");
  }

  #keepSmallestSize(width: number, height: number): void {
    const { minWidth = 0, minHeight = 0 } = this.#options;
    if (this.#fullScreen || (width >= minWidth && height >= minHeight)) return;
    this.#setBounds({ width: Math.max(width, minWidth), height: Math.max(height, minHeight) });
  }

  #setBounds(bounds: Record<string, unknown>): void {
    this.#whileOpen(async ({ browser: { connection }, page: { targetId } }) => {
      const { windowId } = await connection.send("Browser.getWindowForTarget", { targetId });
      await connection.send("Browser.setWindowBounds", { windowId, bounds });
    });
  }

  /** Sends a request that can be ignored if the window has closed in the meantime. */
  #whileOpen(request: (opened: OpenedWindow) => Promise<unknown>): void {
    this.#opening.then(request).catch(() => undefined);
  }
}

function endWithFailure(error: unknown): void {
  if (error instanceof StartFailure) endWithMessage(error.message);
  // Other errors mean that the browser ended while the window was opening. This is reported as a closed window.
}
