import { EventEmitter } from "node:events";
import { setImmediate } from "node:timers/promises";
import { applicationDataFolder, runtimeOptions } from "../runtime-options";

/** What the application's end has to wait for or close: one entry for each open window. */
export interface ClosableWindow {
  destroyed: Promise<void>;
  close(): void;
}

class Application extends EventEmitter {
  readonly openWindows = new Set<ClosableWindow>();
  #quitting = false;
  /** All windows are closed, and only work that the application must end keeps it running. */
  isEnding = false;
  /** Another copy that is started shows this one's window. */
  sharesWindow = false;
  readonly #whenReady = new Promise<void>((resolve) => this.once("ready", resolve));

  get isPackaged(): boolean {
    return runtimeOptions().packaged;
  }

  get name(): string {
    return runtimeOptions().applicationName;
  }

  getVersion(): string {
    return runtimeOptions().applicationVersion;
  }

  getPath(name: string): string {
    switch (name) {
      case "userData":
        return runtimeOptions().userDataFolder;
      case "appData":
        return applicationDataFolder();
      default:
        throw new Error(`Failed to get '${name}' path`);
    }
  }

  /** Counts when it is called before the application is ready. */
  setPath(name: string, path: string): void {
    if (name !== "userData") throw new Error(`Failed to set '${name}' path`);
    runtimeOptions().userDataFolder = path;
  }

  readonly commandLine = {
    appendSwitch(name: string, value?: string): void {
      runtimeOptions().browserSwitches.push(value === undefined ? `--${name}` : `--${name}=${value}`);
    },
  };

  /** Whether it is the only copy turns out once its script has run; a second one then ends. */
  requestSingleInstanceLock(): boolean {
    this.sharesWindow = true;
    return true;
  }

  /** Not needed: a copy that is started while this one ends waits for it. */
  relaunch(): void {}

  whenReady(): Promise<void> {
    return this.#whenReady;
  }

  start(): void {
    this.emit("ready");
  }

  /**
   * Closes every window first; a page that refuses to close keeps the application open. So does an application
   * that still has work to end; it quits again afterwards.
   */
  async quit(): Promise<void> {
    if (this.#quitting) return;
    this.#quitting = true;
    this.emit("before-quit");
    for (const window of this.openWindows) window.close();
    await Promise.all([...this.openWindows].map((window) => window.destroyed));
    this.isEnding = true;
    let prevented = false;
    const preventDefault = () => {
      prevented = true;
    };
    // Asked for before the listeners ask for anything: as in Electron, a quit() of theirs counts only after this event.
    const told = setImmediate();
    this.emit("will-quit", { preventDefault });
    await told;
    this.#quitting = false;
    if (!prevented) this.exit(Number(process.exitCode ?? 0));
  }

  exit(code = 0): void {
    process.exit(code);
  }

  windowOpened(window: ClosableWindow): void {
    this.openWindows.add(window);
  }

  windowClosed(window: ClosableWindow): void {
    this.openWindows.delete(window);
    if (this.openWindows.size > 0 || this.#quitting) return;
    if (this.listenerCount("window-all-closed") === 0) void this.quit();
    else this.emit("window-all-closed");
  }
}

export const app = new Application();
