import { spawnSync } from "node:child_process";

/**
 * Succeeds if users can create namespaces, which a browser's sandbox needs. Some systems, such as Ubuntu, let users
 * create namespaces but give them no rights inside. So the command also does something that needs such a right.
 */
export const NAMESPACE_PROBE = "unshare --user --map-root-user unshare --uts true";

/**
 * Whether this Linux system forbids user namespaces. If the command is missing, returns false, because most systems
 * allow them.
 */
export function refusesNamespaces(): boolean {
  if (process.platform !== "linux") return false;
  const [program = "", ...args] = NAMESPACE_PROBE.split(" ");
  const { status } = spawnSync(program, args, { stdio: "ignore" });
  return status !== null && status !== 0;
}
