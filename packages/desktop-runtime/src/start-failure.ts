import { spawn } from "node:child_process";
import { findOnSearchPath } from "./search-path";

/** An error whose message tells users what to do, without a stack trace. */
export class StartFailure extends Error {
  override readonly name = "StartFailure";
}

export function endWithMessage(message: string): never {
  process.stderr.write(`${message}\n`);
  // Without a terminal, as after a double-click, the message is shown in a window.
  if (!process.stderr.isTTY && !process.argv.includes("--headless")) showInWindow(message);
  process.exit(1);
}

/** Uses programs that the common Linux desktops include. */
function showInWindow(message: string): void {
  const dialogs = { zenity: ["--error", "--no-markup", `--text=${message}`], kdialog: ["--error", message] };
  for (const [program, args] of Object.entries(dialogs)) {
    if (!findOnSearchPath(program)) continue;
    spawn(program, args, { detached: true, stdio: "ignore" }).unref();
    return;
  }
}
