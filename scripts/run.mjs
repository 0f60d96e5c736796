/**
 * Runs one of the project's commands, `node scripts/run.mjs start`. This file and what it imports are plain
 * JavaScript and use nothing but Node, because they have to work in a fresh clone: they install the packages, then
 * go on in TypeScript.
 */
import { dirname } from "node:path";

/** @returns {never} */
function fail(/** @type {string} */ message) {
  console.error(message);
  process.exit(1);
}

const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19) || major === 21 || (major === 22 && minor < 3)) {
  fail(
    `Halvane needs Node 20.19, or 22.3 and newer; this is ${process.versions.node}. Get the current one from https://nodejs.org, then try again.`,
  );
}
const root = dirname(import.meta.dirname);
if (/[#?]/.test(root)) {
  fail(
    `Halvane can't be built in ${root}: a folder there has a "#" or "?" in its name. Rename it, then try again.`,
  );
}
process.chdir(root);
// Not imported above: older versions of Node can't even read it.
const { installPackages } = await import("./install-packages.mjs");
await installPackages();

const DAMAGED = "The installed packages are damaged. Delete the folder node_modules, then try again.";
try {
  const { register } = await import("tsx/esm/api");
  register();
  await import(`./tasks/${process.argv[2]}.ts`);
} catch (error) {
  const missing = ["ERR_MODULE_NOT_FOUND", "MODULE_NOT_FOUND", "ERR_INVALID_PACKAGE_CONFIG"].includes(
    error?.code,
  );
  if (!missing) throw error;
  fail(DAMAGED);
}
