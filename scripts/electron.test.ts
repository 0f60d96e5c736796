/*
 * Tests when `findElectron` runs an installer, retries it or gives up, using a temporary folder
 * with a scripted `install.js` instead of a real download. The tests steer it through files in
 * that folder: `network` lets the installer succeed, `download-failed` records a failure, and
 * `runs` and `environment` show what the installer did. Each test gets a new folder, so no failure
 * mark carries over.
 */
import { mkdirSync, mkdtempSync, readFileSync, utimesSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { findElectron } from "./electron";

/**
 * The whole descriptor is kept because the tests redefine this property directly, which
 * `vi.restoreAllMocks` doesn't undo.
 */
const NODE = Object.getOwnPropertyDescriptor(process.versions, "node") as PropertyDescriptor;
const DAY_MS = 24 * 60 * 60 * 1000;

/** A mock of Electron's installer. It counts its runs and succeeds as soon as the network works. */
const INSTALLER = `
  const { appendFileSync, existsSync, mkdirSync, writeFileSync } = require("node:fs");
  process.chdir(__dirname);
  appendFileSync("runs", "+");
  writeFileSync("environment", JSON.stringify(process.env));
  if (!existsSync("network")) process.exit(1);
  mkdirSync("dist");
  writeFileSync("dist/electron", "");
  writeFileSync("path.txt", "electron");
`;

let folder: string;
/**
 * Each run appends one `+`, so the length of the file is the number of runs.
 */
const runs = () => readFileSync(join(folder, "runs"), "utf8").length;

beforeEach(() => {
  vi.spyOn(console, "log").mockReturnValue();
  Object.defineProperty(process.versions, "node", { ...NODE, value: "22.12.0" });
  folder = mkdtempSync(join(tmpdir(), "electron-"));
  writeFileSync(join(folder, "install.js"), INSTALLER);
  // Without this empty file, `runs()` would throw in tests where the installer never starts.
  writeFileSync(join(folder, "runs"), "");
});
afterEach(() => {
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
  Object.defineProperty(process.versions, "node", NODE);
});

it("Electron is downloaded once, and the download is retried the next day after a failure", async () => {
  expect(await findElectron(folder)).toBeUndefined();
  writeFileSync(join(folder, "network"), "");
  // The network works now, but the failure is still recent, so the count stays at 1.
  expect(await findElectron(folder)).toBeUndefined();
  expect(runs()).toBe(1);

  const yesterday = new Date(Date.now() - DAY_MS);
  utimesSync(join(folder, "download-failed"), yesterday, yesterday);
  const program = join(folder, "dist/electron");
  // The first call downloads and the second finds the program, so the total is 2: one failed run
  // and one successful run.
  expect([await findElectron(folder), await findElectron(folder)]).toEqual([program, program]);
  expect(runs()).toBe(2);
});

it("the download isn't retried if it was too slow", async () => {
  const mark = join(folder, "download-failed");
  writeFileSync(mark, "too slow");
  // Dates the mark to 1970, so its age alone would allow a retry. Only its text prevents one.
  utimesSync(mark, 0, 0);
  expect(await findElectron(folder)).toBeUndefined();
  expect(runs()).toBe(0);
});

it("the download is retried immediately if there is no browser", async () => {
  vi.stubEnv("HALVANE_BROWSER", join(folder, "none"));
  await findElectron(folder);
  await findElectron(folder);
  expect(runs()).toBe(2);
});

it.each([
  ["HTTPS_PROXY", "HTTPS_PROXY"],
  ["npm_config_https_proxy", "HTTPS_PROXY"],
  ["npm_config_proxy", "HTTPS_PROXY"],
  ["npm_config_cafile", "NODE_EXTRA_CA_CERTS"],
])("the download uses npm's network settings from %s", async (told, name) => {
  // Must come before the next stub: in the first case both names are the same, and the reverse
  // order would erase the setting.
  vi.stubEnv(name, undefined);
  vi.stubEnv(told, "/dev/null");
  await findElectron(folder);
  // Readable although the download fails, because the installer writes it before it checks for the
  // network.
  const environment = JSON.parse(readFileSync(join(folder, "environment"), "utf8"));
  expect(environment).toMatchObject({ ELECTRON_GET_USE_PROXY: "1", [name]: "/dev/null" });
});

it("Electron isn't downloaded if this version of Node can't install it", async () => {
  Object.defineProperty(process.versions, "node", { ...NODE, value: "20.19.0" });
  // With a working network, only the Node version can explain why there are no runs.
  writeFileSync(join(folder, "network"), "");
  expect(await findElectron(folder)).toBeUndefined();
  expect(runs()).toBe(0);
});

it("Electron is unpacked with tar if Windows lacks the Visual C++ runtime", async () => {
  const unpacker = createRequire(import.meta.url).resolve("@electron-internal/extract-zip");
  const zip = join(folder, "cache", "electron.zip");
  writeFileSync(
    join(folder, "install.js"),
    `require(${JSON.stringify(unpacker)}).extract(${JSON.stringify(zip)}, { dir: __dirname + "/dist" })
      .then(() => require("node:fs").writeFileSync(__dirname + "/path.txt", "electron.exe"));`,
  );
  mkdirSync(join(folder, "System32"));
  // Succeeds only with exactly these arguments, and creates `electron.exe` in its working
  // directory. The expected path therefore also proves that tar was started in `dist`.
  const tar = '#!/bin/sh\n[ "$*" = "-xf ../cache/electron.zip" ] && touch electron.exe';
  writeFileSync(join(folder, "System32/tar.exe"), tar, { mode: 0o755 });
  vi.stubEnv("SystemRoot", folder);
  vi.spyOn(process, "platform", "get").mockReturnValue("win32");
  vi.doMock("@electron-internal/extract-zip", () => {
    throw new Error("Cannot find native binding.");
  });
  expect(await findElectron(folder)).toBe(join(folder, "dist/electron.exe"));
});
