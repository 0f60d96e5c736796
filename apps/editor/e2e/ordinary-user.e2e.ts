import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import type { Readable } from "node:stream";
import { launchApplication } from "@halvane/desktop-runtime/automation/launch-application";
import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";
import { expect, it, onTestFinished } from "vitest";
import { ROOT_FOLDER } from "../../../scripts/root-folder";

/** Only root can switch to another user, and some containers forbid it. */
const canBecomeSomebody = spawnSync("unshare", ["--mount", "true"]).status === 0;

/** Gives the user access to Halvane and Node, even in root's own folders, and a home folder. */
const PREPARE = `
  mount --bind "$0" /mnt
  mount -t tmpfs -o mode=777 home /srv
  touch /srv/node && mount --bind "$1" /srv/node
  export HOME=/srv TMPDIR=/srv
  shift
`;
/** In a chroot, Linux doesn't allow the user to create namespaces. */
const IN_ANOTHER_ROOT = "mount --rbind / /opt && exec chroot /opt";
const START = `
  setpriv --reuid=1234 --regid=1234 --clear-groups
  /srv/node /mnt/packages/desktop-runtime/dist/main.js /mnt/apps/editor "$@"
`.replaceAll("\n", " ");

it.runIf(canBecomeSomebody && findOnSearchPath("Xvfb")).each([
  ["", "exec"],
  [", even if Linux forbids the browser's sandbox", IN_ANOTHER_ROOT],
])("an ordinary user sees the editor without the browser's warning bar%s", async (_where, run) => {
  const screen = spawn("Xvfb", ["-displayfd", "3", "-screen", "0", "1440x900x24"], {
    stdio: ["ignore", "ignore", "ignore", "pipe"],
  });
  onTestFinished(() => void screen.kill());
  const [display] = await once(screen.stdio[3] as Readable, "data");
  const { page, close } = await launchApplication({
    command: ["unshare", "--mount", "sh", "-c", PREPARE + run + START, ROOT_FOLDER, process.execPath],
    env: { DISPLAY: `:${String(display).trim()}` },
    onScreen: true,
  });
  await page.getByText("Create New Project").waitFor();
  expect(await page.evaluate(() => [innerWidth, innerHeight])).toEqual(
    await page.evaluate(() => [outerWidth, outerHeight]),
  );
  await close();
});
