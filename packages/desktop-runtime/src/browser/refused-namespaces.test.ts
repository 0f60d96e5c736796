import { spawnSync } from "node:child_process";
import { expect, test } from "vitest";
import { NAMESPACE_PROBE } from "./refused-namespaces";

const AS_SOMEBODY = "setpriv --reuid=1234 --regid=1234 --clear-groups";
/** In a chroot, Linux doesn't allow user namespaces. */
const IN_ANOTHER_ROOT = "mount --bind / /opt && exec chroot /opt";

/** Only root can mount, and not in every container. */
const mayMount = spawnSync("unshare", ["--mount", "true"]).status === 0;

test.runIf(mayMount)("detects whether user namespaces are allowed", () => {
  const probe = `${AS_SOMEBODY} ${NAMESPACE_PROBE}`;
  const statusOf = (script: string) => spawnSync("unshare", ["--mount", "sh", "-c", script]).status;
  expect(statusOf(probe)).toBe(0);
  expect(statusOf(`${IN_ANOTHER_ROOT} ${probe}`)).toBe(1);
});
