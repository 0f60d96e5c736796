/*
 * Checks the paths of the resource folders in the development tree and in an installed editor, and
 * the names of the desktop platforms. The folder functions read the packaged flag at each call, so
 * the tests switch modes by changing one shared mock of Electron's app, without loading the module
 * again.
 */
import { join } from "node:path";
import { beforeEach, expect, test, vi } from "vitest";
import {
  desktopPlatform,
  gameShellSourcePath,
  hostDesktopRuntimePath,
  runtimeDistPath,
  templatesPath,
} from "./resource-folders";

/**
 * Hoisted, because vitest moves vi.mock above the imports, so its factory needs this object early.
 */
const { app } = vi.hoisted(() => ({ app: { isPackaged: false } }));
vi.mock("electron", () => ({ app }));

const folders = () => [templatesPath(), runtimeDistPath(), gameShellSourcePath(), hostDesktopRuntimePath()];

beforeEach(() => {
  app.isPackaged = false;
});

test("finds the folders of the development tree relative to the host's script", () => {
  // The source folder is as deep as the folder of the built script: apps/editor/src/host and apps/editor/dist/host.
  const root = join(import.meta.dirname, "../../../..");
  expect(folders()).toEqual([
    join(root, "templates"),
    join(root, "apps/runtime/dist"),
    join(root, "apps/editor/resources/game-shell"),
    join(root, "packages/desktop-runtime/release"),
  ]);
});

test("finds the folders of a packaged editor in its installation", () => {
  app.isPackaged = true;
  Object.defineProperty(process, "resourcesPath", { value: "/opt/halvane/resources", configurable: true });
  expect(folders().slice(0, 3)).toEqual([
    "/opt/halvane/resources/templates",
    "/opt/halvane/resources/runtime",
    "/opt/halvane/resources/game-shell",
  ]);
  // Not under resourcesPath: it's the folder of the running program, here Node's.
  expect(hostDesktopRuntimePath()).toBe(join(process.execPath, ".."));
});

test.each([
  ["win32", "windows"],
  ["darwin", "macos"],
  ["linux", "linux"],
  ["freebsd", null],
] as const)("converts the platform %s to %s", (platform, name) => {
  expect(desktopPlatform(platform)).toBe(name);
});
