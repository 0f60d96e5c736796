/*
 * Checks which program `openEditorWindow` starts, with shell scripts in place of Electron and
 * Node. Each script appends its name and the value of ELECTRON_RUN_AS_NODE to the file `started`,
 * so a leaked variable would show up as "electron1".
 */
import { mkdtempSync, readFileSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { beforeEach, expect, it, vi } from "vitest";
import { openEditorWindow } from "./open-window";

let electron: string;
let started: string;

// Vitest moves these mocks above the imports. The function reads `electron` only when it's called,
// after `beforeEach` has set it.
vi.mock("./electron", () => ({ findElectron: async () => electron }));
vi.mock("./display", () => ({ displayCommand: () => [] }));
vi.mock("./desktop-runtime", () => ({ prepareBrowser: () => "browser" }));
vi.mock("./runtime-release", () => ({ prepareRuntimeRelease: async () => {} }));
vi.mock("./missing-sandbox", () => ({ warnAboutMissingSandbox() {} }));

beforeEach(() => {
  const folder = mkdtempSync(join(tmpdir(), "open-window-"));
  [electron, started] = [join(folder, "electron"), join(folder, "started")];
  vi.stubEnv("ELECTRON_RUN_AS_NODE", "1");
  const program = (name: string) => `#!/bin/sh\necho "${name}$ELECTRON_RUN_AS_NODE" >> "${started}"\n`;
  writeFileSync(join(folder, "node"), program("browser"), { mode: 0o755 });
  writeFileSync(join(folder, "works"), program("electron"), { mode: 0o755 });
  // The browser is started through `process.execPath`, so this leads to the script.
  vi.spyOn(process, "execPath", "get").mockReturnValue(join(folder, "node"));
  for (const told of ["log", "error"] as const) vi.spyOn(console, told).mockReturnValue();
});

it.skipIf(process.platform === "win32").each([
  ["by Electron, even if the terminal sets ELECTRON_RUN_AS_NODE", "works", "electron\n"],
  // In this case Node throws, as it does when Windows blocks a program.
  ["by a browser if the system blocks Electron", "electron", "browser\n"],
])("the window is shown %s", async (_by, program, shown) => {
  // The target is relative to the link's folder. In the second case the link points to itself, so
  // it can't be started.
  symlinkSync(program, electron);
  expect(await openEditorWindow()).toBe(0);
  expect(readFileSync(started, "utf8")).toBe(shown);
});
