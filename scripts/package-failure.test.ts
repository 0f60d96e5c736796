/*
 * Checks which explanation `packageFailure` gives for typical errors on a simulated platform,
 * including errors that are wrapped in others.
 */
import { afterEach, expect, it, vi } from "vitest";
import { packageFailure } from "./package-failure.mjs";
import { ROOT_FOLDER } from "./root-folder";

afterEach(() => vi.restoreAllMocks());

const failure = (message: string, code?: string, cause?: Error) =>
  Object.assign(new Error(message, { cause }), { code });
/**
 * The message is in German because Windows translates it, so only the file's path at the end of
 * the line can be matched.
 */
const refused = failure(
  "Eine Richtlinie hat diese Datei blockiert.\n\\\\?\\C:\\My Games\\node_modules\\a\\a.node",
);
const missing = failure(
  "Cannot find module '../a.win32-x64-msvc.node'\nRequire stack:\n- C:\\node_modules\\a.mjs",
);
/**
 * This outer message alone would mean damaged packages. With `refused` as its cause, the Windows
 * explanation must win, which works because that pattern is tested first.
 */
const noBinding = (cause: Error) => failure("Cannot find native binding.", undefined, cause);

it.each<[NodeJS.Platform, Error, string | undefined]>([
  ["win32", failure("spawn UNKNOWN", "UNKNOWN"), `allow the programs in ${ROOT_FOLDER}`],
  ["win32", noBinding(refused), "Smart App Control"],
  ["win32", failure("Cannot find module '../lightningcss.win32-x64-msvc.node'"), "Smart App Control"],
  ["win32", noBinding(missing), "Delete the folder node_modules"],
  ["linux", failure("Cannot find package 'vite'", "ERR_MODULE_NOT_FOUND"), "Delete the folder node_modules"],
  ["linux", failure("Expected a semicolon"), undefined],
])("returns the right explanation on %s for %s", (platform, error, remedy) => {
  vi.spyOn(process, "platform", "get").mockReturnValue(platform);
  const told = packageFailure(error);
  if (remedy) expect(told).toContain(remedy);
  else expect(told).toBeUndefined();
});
