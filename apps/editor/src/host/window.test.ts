import { EventEmitter } from "node:events";
import { app, dialog } from "electron";
import { beforeEach, expect, it, vi } from "vitest";
import { runWithOneWindow } from "../../resources/game-shell/one-window.mjs";
import { holdSessionEnd, session } from "./session-end";
import { createWindow } from "./window";

/** A mock of Electron on Wayland, the strictest platform: a hidden window never becomes ready. */
const electron = vi.hoisted(() => ({
  isFirstCopy: true,
  answer: 0,
  room: 1e9,
  menu: undefined as unknown,
  window: undefined as FakeWindow | undefined,
}));

class FakeWindow extends EventEmitter {
  isVisible = false;
  readonly webContents = Object.assign(new EventEmitter(), {
    setWindowOpenHandler() {},
    reload: vi.fn(),
    replaceMisspelling: vi.fn(),
    isDestroyed: () => false,
  });
  async loadURL() {}
  isMinimized = () => false;
  show = () => {
    this.isVisible = true;
  };
}

vi.mock("node:fs", async (original) => ({
  ...(await original<typeof import("node:fs")>()),
  statfsSync: () => ({ bavail: electron.room, bsize: 1 }),
}));
vi.mock("electron", async () => {
  const events = await import("node:events");
  function open() {
    electron.window = new FakeWindow();
    return electron.window;
  }
  return {
    app: Object.assign(new events.EventEmitter(), {
      requestSingleInstanceLock: () => electron.isFirstCopy,
      whenReady: async () => {},
      quit: vi.fn(),
      exit: vi.fn(),
      relaunch: vi.fn(),
      commandLine: { appendSwitch() {} },
    }),
    BrowserWindow: Object.assign(open, { getAllWindows: () => (electron.window ? [electron.window] : []) }),
    dialog: { showMessageBoxSync: () => electron.answer, showErrorBox: vi.fn() },
    Menu: {
      buildFromTemplate: (template: object) =>
        Object.assign(template, {
          popup() {
            electron.menu = template;
          },
        }),
      setApplicationMenu(menu: unknown) {
        electron.menu = menu;
      },
    },
    nativeTheme: {},
  };
});

beforeEach(() => {
  app.removeAllListeners();
  vi.restoreAllMocks();
  vi.clearAllMocks();
  Object.assign(electron, { isFirstCopy: true, room: 1e9, window: undefined });
});

async function openWindow(): Promise<FakeWindow> {
  runWithOneWindow(createWindow);
  await vi.waitFor(() => expect(electron.window).toBeDefined());
  return electron.window!;
}

it("shows the window once its page is loaded, and reloads a crashed page unless it was still loading", async () => {
  const window = await openWindow();
  expect(window.isVisible).toBe(false);
  window.webContents.emit("did-finish-load");
  window.webContents.emit("did-stop-loading");
  await vi.waitFor(() => expect(window.isVisible).toBe(true));
  for (const _ of ["while it works", "while it loads"]) window.webContents.emit("render-process-gone");
  await new Promise(setImmediate);
  expect(window.webContents.reload).toHaveBeenCalledTimes(1);
});

it("stays open if the terminal that started it is closed or can't be written to", async () => {
  const terminal = Object.getOwnPropertyDescriptor(process, "stderr")!;
  const refuse = () => {
    throw new Error("open EBADF");
  };
  Object.defineProperty(process, "stderr", { configurable: true, get: refuse });
  await openWindow();
  process.stdout.emit("error", new Error("write EIO"));
  expect(process.stderr.write("A report")).toBe(true);
  Object.defineProperty(process, "stderr", terminal);
});

it("allows one instance: a second start shows its window, or restarts the editor if the window has closed", async () => {
  const window = await openWindow();
  app.emit("second-instance");
  expect(window.isVisible).toBe(true);
  electron.window = undefined;
  app.emit("second-instance");
  expect(app.relaunch).toHaveBeenCalledTimes(1);

  electron.isFirstCopy = false;
  runWithOneWindow(createWindow);
  expect(app.quit).toHaveBeenCalledTimes(1);
  await new Promise(setImmediate);
  expect(electron.window).toBeUndefined();
});

it("reports a full disk, which Electron mistakes for another instance", async () => {
  Object.assign(electron, { isFirstCopy: false, room: 0 });
  runWithOneWindow(createWindow);
  await vi.waitFor(() => expect(app.exit).toHaveBeenCalledWith(1));
  expect(dialog.showErrorBox).toHaveBeenCalledWith(
    expect.anything(),
    expect.stringContaining("disk is full"),
  );
  expect(app.quit).not.toHaveBeenCalled();
});

it.each<[NodeJS.Platform, RegExp]>([
  ["darwin", /"Paste"/],
  ["win32", /^null$/],
  ["linux", /^null$/],
])("has a menu only on a Mac, without entries that close or reload the page: %s", async (platform, menu) => {
  vi.spyOn(process, "platform", "get").mockReturnValue(platform);
  await openWindow();
  expect(JSON.stringify(electron.menu)).toMatch(menu);
  expect(JSON.stringify(electron.menu)).not.toMatch(/close|reload|fileMenu|viewMenu|windowMenu/i);
});

it("closes with unsaved changes only if the author agrees, or before Windows shuts down", async () => {
  vi.useFakeTimers();
  const window = await openWindow();
  const leave = vi.fn();
  const closes = () => window.webContents.emit("will-prevent-unload", { preventDefault: leave });
  for (electron.answer of [1, 0]) {
    closes();
    expect(leave).toHaveBeenCalledTimes(1 - electron.answer);
  }

  electron.answer = 1;
  const wait = vi.fn();
  const endSession = () => window.emit("query-session-end", { preventDefault: wait });
  for (const isHeld of [true, true, false]) holdSessionEnd(isHeld);
  endSession();
  expect(wait).not.toHaveBeenCalled();
  holdSessionEnd(true);
  endSession();
  expect(wait).toHaveBeenCalledTimes(1);
  expect(app.quit).toHaveBeenCalledTimes(1);
  closes();
  expect(leave).toHaveBeenCalledTimes(2);
  vi.runAllTimers();
  expect(app.exit).toHaveBeenCalledTimes(1);
  session.isEnding = false;
  vi.useRealTimers();
});

it("suggests corrections for a misspelled word, and has no context menu outside of text fields", async () => {
  const { webContents } = await openWindow();
  const rightClick = (isEditable: boolean, dictionarySuggestions: string[]) => {
    electron.menu = undefined;
    webContents.emit("context-menu", {}, { isEditable, dictionarySuggestions });
    return electron.menu as
      | { label?: string; role?: string; type?: string; click?: () => void }[]
      | undefined;
  };
  expect(rightClick(false, [])).toBeUndefined();
  expect(rightClick(true, [])!.map(({ role }) => role)).toEqual(["cut", "copy", "paste", "selectAll"]);
  const menu = rightClick(true, ["castle", "cattle"])!;
  expect(menu.slice(0, 3)).toMatchObject([{ label: "castle" }, { label: "cattle" }, { type: "separator" }]);
  menu[1]!.click!();
  expect(webContents.replaceMisspelling).toHaveBeenCalledWith("cattle");
});
