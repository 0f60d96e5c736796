import { spawn } from "node:child_process";
import { findOnSearchPath } from "./search-path";

/** A failure whose message alone tells a person what to do. */
export class StartFailure extends Error {
  override readonly name = "StartFailure";
}

export function endWithMessage(message: string): never {
  process.stderr.write(`${message}\n`);
  // Whoever has double-clicked sees no terminal.
  if (!process.stderr.isTTY && !process.argv.includes("--headless")) showInWindow(message);
  process.exit(1);
}

/** With what the usual Linux desktops bring along. */
function showInWindow(message: string): void {
  const dialogs = { zenity: ["--error", "--no-markup", `--text=${message}`], kdialog: ["--error", message] };
  for (const [program, args] of Object.entries(dialogs)) {
    if (!findOnSearchPath(program)) continue;
    spawn(program, args, { detached: true, stdio: "ignore" }).unref();
    return;
  }
}
