/**
 * Runs one of the project's commands, such as `node scripts/run.mjs start`. This file and its imports are plain
 * JavaScript without packages, because they must work in a fresh clone: they install the packages, then continue in
 * TypeScript. This file only uses syntax that Node 12 can parse, so that users of an old version get a message.
 */
import { dirname } from "node:path";

/** @returns {never} */
function fail(/** @type {unknown} */ reason) {
  console.error(reason);
  process.exit(1);
}

const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19) || major === 21 || (major === 22 && minor < 12)) {
  fail(
    `Halvane needs Node 20.19, or 22.12 and newer. This is ${process.versions.node}. Install the current version from https://nodejs.org, then try again.`,
  );
}
const root = dirname(import.meta.dirname);
if (/[#?]/.test(root)) {
  fail(
    `Halvane can't be built in ${root}: a folder there has a "#" or "?" in its name. Rename it, then try again.`,
  );
}
process.chdir(root);
// Uses the system's certificates, which include those of virus scanners and proxies that inspect HTTPS.
if (process.env.NODE_USE_SYSTEM_CA === undefined) process.env.NODE_USE_SYSTEM_CA = "1";

async function run() {
  const { installPackages } = await import("./install-packages.mjs");
  const { isEditorOpen } = await import("./one-at-a-time.mjs");
  const isOpen = process.argv[2] === "start" && (await isEditorOpen());
  if (isOpen) console.log("Halvane is open. Close it before starting a newer version.");
  else await installPackages();
  const { packageFailure } = await import("./package-failure.mjs");
  process.on("unhandledRejection", (error) => {
    const failure = packageFailure(error);
    fail(isOpen && failure ? "The newer version needs other packages." : failure || error);
  });
  const { register } = await import("tsx/esm/api");
  register();
  await import(`./tasks/${process.argv[2]}.ts`);
}
run();
