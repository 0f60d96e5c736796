/**
 * Replaces Electron's unpacker, which needs the Visual C++ runtime, with the tar that Windows has had since 2018. Loaded
 * with `--require` before Electron's installer.
 */
const { execFileSync } = require("node:child_process");
const { mkdirSync } = require("node:fs");
const { join, relative } = require("node:path");

/** A relative path leaves out the user's name, whose letters tar may not know. */
async function extract(/** @type {string} */ zip, /** @type {{ dir: string }} */ { dir }) {
  mkdirSync(dir, { recursive: true });
  const tar = join(process.env.SystemRoot ?? "C:\\Windows", "System32/tar.exe");
  execFileSync(tar, ["-xf", relative(dir, zip)], { cwd: dir, stdio: "inherit" });
}

const id = require.resolve("@electron-internal/extract-zip");
require.cache[id] = Object.assign(new module.constructor(id), { loaded: true, exports: { extract } });
