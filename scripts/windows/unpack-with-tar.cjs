/**
 * Replaces Electron's unpacker, which needs the Visual C++ runtime, with tar, which Windows has included since 2018.
 * Loaded with `--require` before Electron's installer.
 */
const { execFileSync } = require("node:child_process");
const { mkdirSync } = require("node:fs");
const { join, relative } = require("node:path");

/** A relative path doesn't contain the user's name, which can have characters that tar doesn't support. */
async function extract(/** @type {string} */ zip, /** @type {{ dir: string }} */ { dir }) {
  mkdirSync(dir, { recursive: true });
  const tar = join(process.env.SystemRoot ?? "C:\\Windows", "System32/tar.exe");
  execFileSync(tar, ["-xf", relative(dir, zip)], { cwd: dir, stdio: "inherit" });
}

const id = require.resolve("@electron-internal/extract-zip");
require.cache[id] = Object.assign(new module.constructor(id), { loaded: true, exports: { extract } });
