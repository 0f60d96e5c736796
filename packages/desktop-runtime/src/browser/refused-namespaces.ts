import { spawnSync } from "node:child_process";

/**
 * Succeeds if users can create namespaces, which a browser's sandbox needs. Some systems, such as Ubuntu, allow
 * namespaces without any rights in them, so the command also uses such a right.
 */
export const NAMESPACE_PROBE = "unshare --user --map-root-user unshare --uts true";

/**
 * Whether this Linux system forbids user namespaces. If the command is missing, they count as allowed, because most
 * systems allow them.
 */
export function refusesNamespaces(): boolean {
  if (process.platform !== "linux") return false;
  const [program = "", ...args] = NAMESPACE_PROBE.split(" ");
  const { status } = spawnSync(program, args, { stdio: "ignore" });
  return status !== null && status !== 0;
}
