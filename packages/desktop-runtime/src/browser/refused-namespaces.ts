import { spawnSync } from "node:child_process";

/**
 * Succeeds where a person's programs may have namespaces of their own, which a browser's sandbox is made of. Some
 * systems, Ubuntu among them, hand out namespaces without any rights in them: so it uses such a right, too.
 */
export const NAMESPACE_PROBE = "unshare --user --map-root-user unshare --uts true";

/** Whether this Linux refuses them to this user. Where nobody can ask, they count as granted, as they mostly are. */
export function refusesNamespaces(): boolean {
  if (process.platform !== "linux") return false;
  const [program = "", ...args] = NAMESPACE_PROBE.split(" ");
  const { status } = spawnSync(program, args, { stdio: "ignore" });
  return status !== null && status !== 0;
}
