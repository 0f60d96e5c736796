/**
 * Runs one of the project's commands, `node scripts/run.mjs start`. This file is plain JavaScript and uses
 * nothing but Node, because it has to work in a fresh clone: it installs the packages, then goes on in TypeScript.
 */
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";

const root = dirname(import.meta.dirname ?? "");

/** @returns {never} */
function fail(/** @type {string} */ message) {
  console.error(message);
  process.exit(1);
}

/** npm keeps a copy of the lock file's entries beside what it installed. */
function packagesAreInstalled() {
  const installed = join(root, "node_modules/.package-lock.json");
  if (!existsSync(installed)) return false;
  const wanted = JSON.parse(readFileSync(join(root, "package-lock.json"), "utf8")).packages;
  const present = JSON.parse(readFileSync(installed, "utf8")).packages;
  return Object.entries(wanted).every(
    ([path, { version, optional }]) =>
      path === "" ||
      optional ||
      (present[path]?.version === version && existsSync(join(root, path, "package.json"))),
  );
}

function installPackages() {
  console.log("Installing the packages …");
  const npm = process.platform === "win32" ? "npm.cmd" : "npm";
  const { status } = spawnSync(npm, ["ci", "--no-progress", "--loglevel=error"], {
    cwd: root,
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (status !== 0) fail("The packages could not be installed. Check the network, then try again.");
}

const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  fail(
    `Halvane needs Node 20.19 or newer; this is ${process.versions.node}. Get it from https://nodejs.org, then try again.`,
  );
}
process.chdir(root);
if (!packagesAreInstalled()) installPackages();

const DAMAGED = "The installed packages are damaged. Delete the folder node_modules, then try again.";
try {
  const { register } = await import("tsx/esm/api");
  register();
  await import(`./tasks/${process.argv[2]}.ts`);
} catch (error) {
  const missing = ["ERR_MODULE_NOT_FOUND", "MODULE_NOT_FOUND"].includes(error?.code);
  if (!missing) throw error;
  fail(DAMAGED);
}
