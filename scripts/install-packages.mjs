import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { existsSync, readFileSync, rmSync, statfsSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { oneAtATime } from "./one-at-a-time.mjs";

const root = dirname(import.meta.dirname);
const onWindows = process.platform === "win32";
/** The space for the packages, npm's cache, Electron and the build. */
const NEEDED_MEGABYTES = 1000;

/** On a full disk, npm leaves empty files behind and reports success. */
const LEAST_LEFT_MEGABYTES = 20;
/** npm's list of the installed packages, in the format of the lock file. */
const INSTALLED = join(root, "node_modules/.package-lock.json");

/**
 * The names of packages that only work on this system have this ending. They are checked, because the folder may have
 * been copied from another computer.
 */
const FOR_THIS_SYSTEM = `/${process.platform}-${process.arch}`;

/** Returns no packages if the list is missing, or empty after a power failure. */
function installedPackages() {
  try {
    return JSON.parse(readFileSync(INSTALLED, "utf8")).packages;
  } catch {
    return {};
  }
}

const wantedPackages = () =>
  Object.entries(JSON.parse(readFileSync(join(root, "package-lock.json"), "utf8")).packages);

function areInstalled() {
  const present = installedPackages();
  return wantedPackages().every(
    ([path, { version, optional }]) =>
      path === "" ||
      (optional && !path.endsWith(FOR_THIS_SYSTEM)) ||
      (present[path]?.version === version && existsSync(join(root, path, "package.json"))),
  );
}

function freeMegabytes(/** @type {string} */ folder) {
  const { bavail, bsize } = statfsSync(folder);
  return Math.round((bavail * bsize) / 1e6);
}

/** Whether this version of Node supports NODE_USE_SYSTEM_CA, which `run.mjs` sets. */
function usesSystemCertificates() {
  const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
  return major > 24 || (major === 24 && minor >= 6) || (major === 22 && minor >= 19);
}

function whyNotInstalled(/** @type {string} */ errors) {
  const full = [root, homedir()].find(
    (folder) => existsSync(folder) && freeMegabytes(folder) < NEEDED_MEGABYTES,
  );
  if (full) {
    return `Not enough disk space for ${full}: Halvane needs ${NEEDED_MEGABYTES} MB. Free some up, then try again.`;
  }
  if (/certificate|SELF_SIGNED_CERT/i.test(errors)) {
    const remedy = usesSystemCertificates()
      ? "this computer doesn't trust its certificate. Ask the network's administrator to install it"
      : `Node.js ${process.versions.node} doesn't trust its certificate. Install the current Node.js from https://nodejs.org`;
    return `A virus scanner or proxy inspects HTTPS here, and ${remedy}, then try again.`;
  }
  return errors.includes("with a date before")
    ? 'Some packages are newer than your npm setting "min-release-age" or "before" allows. Wait until they are old enough, or change the setting, then try again.'
    : "The packages couldn't be installed. Close Halvane if it's open, check the network, then try again.";
}

async function install() {
  console.log("Installing the packages …");
  // Windows can only start npm through a shell. On other systems, npm replaces the shell.
  const command = `${onWindows ? "" : "exec "}npm ci --no-progress --loglevel=error`;
  /**
   * Kills npm, which would otherwise continue for up to a minute. The next start repeats an unfinished installation.
   */
  const endWithNpm = () => {
    if (onWindows) spawnSync("taskkill", ["/t", "/f", "/pid", String(npm.pid)]);
    else npm.kill("SIGKILL");
    process.exit(1);
  };
  const signals = ["SIGINT", "SIGTERM", "SIGHUP"];
  for (const signal of signals) process.on(signal, endWithNpm);
  const npm = spawn(command, { cwd: root, stdio: ["inherit", "inherit", "pipe"], shell: true });
  let errors = "";
  npm.stderr.on("data", (part) => {
    process.stderr.write(part);
    errors += part;
  });
  const [code] = await once(npm, "close");
  for (const signal of signals) process.off(signal, endWithNpm);
  if (code === 0 && freeMegabytes(root) >= LEAST_LEFT_MEGABYTES) return;
  rmSync(INSTALLED, { force: true });
  console.error(whyNotInstalled(errors));
  process.exit(1);
}

/** Installs the project's packages if any are missing or outdated. */
export async function installPackages() {
  // Another process may have installed them while this one was waiting.
  if (!areInstalled()) await oneAtATime(async () => areInstalled() || install());
}
