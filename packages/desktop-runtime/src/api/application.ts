import { EventEmitter } from "node:events";
import { setImmediate } from "node:timers/promises";
import { applicationDataFolder, runtimeOptions } from "../runtime-options";

/** An open window that must be closed before the application can quit. */
export interface ClosableWindow {
  destroyed: Promise<void>;
  close(): void;
}

class Application extends EventEmitter {
  readonly openWindows = new Set<ClosableWindow>();
  #quitting = false;
  /** Whether all windows are closed and the application is only finishing its remaining work. */
  isEnding = false;
  /** Whether starting the application again shows this window instead. */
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

  /** Sets the path of a folder. Only works before the application is ready. */
  setPath(name: string, path: string): void {
    if (name !== "userData") throw new Error(`Failed to set '${name}' path`);
    runtimeOptions().userDataFolder = path;
  }

  readonly commandLine = {
    appendSwitch(name: string, value?: string): void {
      runtimeOptions().browserSwitches.push(value === undefined ? `--${name}` : `--${name}=${value}`);
    },
  };

  /**
   * Always returns true. The actual lock is taken after the application's script has run, and a second instance ends
   * at that point.
   */
  requestSingleInstanceLock(): boolean {
    this.sharesWindow = true;
    return true;
  }

  /** Does nothing, because an instance that is started while this one is ending waits for it anyway. */
  relaunch(): void {}

  whenReady(): Promise<void> {
    return this.#whenReady;
  }

  start(): void {
    this.emit("ready");
  }

  /**
   * Closes all windows, then ends the application. The application continues if a page refuses to close, or if a
   * "will-quit" listener prevents the exit to finish its work first. The listener then calls `quit` again.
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
    // As in Electron, `quit` does nothing if a listener calls it during the event. The wait is scheduled before the
    // event, so that a listener can already call `quit` in a `setImmediate` of its own.
    const eventHandled = setImmediate();
    this.emit("will-quit", { preventDefault });
    await eventHandled;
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
