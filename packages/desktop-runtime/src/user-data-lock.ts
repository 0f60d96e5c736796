import { createHash } from "node:crypto";
import { mkdirSync, realpathSync, rmSync, statSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir, userInfo } from "node:os";
import { join } from "node:path";
import { runtimeOptions } from "./runtime-options";
import { StartFailure } from "./start-failure";

/**
 * A name that fits into the 100 characters that a socket's path may have. Linux needs no file for it, which a killed
 * process would leave to several others to take away at once. Versions of Node end such a name differently, unless it takes
 * up all the room there is.
 */
function socketPath(userDataFolder: string): string {
  // Containers that share a network share these names, too, but not what lies at a path.
  const folder = `${realpathSync(userDataFolder)}:${statSync(userDataFolder).ino}`;
  const name = createHash("sha256")
    .update(`${process.getuid?.() ?? userInfo().username}:${folder}`)
    .digest("hex")
    .slice(0, 24);
  if (process.platform === "linux") return `\0desktop-runtime-${name}`.padEnd(108, "-");
  return process.platform === "win32"
    ? `\\\\.\\pipe\\desktop-runtime-${name}`
    : join(tmpdir(), `desktop-runtime-${name}.lock`);
}

/** What a running copy does when another one is started. One that is ending lets the other wait for its end. */
export type ActivationAnswer = "activated" | "busy" | "ending";

function listen(path: string, onActivate: () => ActivationAnswer): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const server = createServer((socket) => {
      socket.on("error", () => socket.destroy());
      const answer = onActivate();
      if (answer !== "ending") socket.end(answer);
    });
    server.once("error", (error: NodeJS.ErrnoException) =>
      error.code === "EADDRINUSE" ? resolve(false) : reject(error),
    );
    server.listen(path, () => resolve(true));
    server.unref();
  });
}

/** Answers what the running copy says, or nothing once the one that held the folder has ended. */
function askRunningCopy(path: string): Promise<string | undefined> {
  return new Promise((resolve) => {
    let answer = "";
    const socket = connect(path);
    socket.on("data", (chunk) => {
      answer += chunk;
    });
    socket.once("error", () => resolve(undefined));
    socket.once("end", () => resolve(answer || undefined));
  });
}

/**
 * Takes the folder for this process: two browsers cannot share one. A running copy is asked to bring its window
 * forward; then this process has nothing left to do.
 */
export async function takeUserDataFolder(
  folder: string,
  onActivate: () => ActivationAnswer,
): Promise<"taken" | "activated"> {
  try {
    mkdirSync(folder, { recursive: true });
  } catch {
    throw new StartFailure(
      `The folder for your settings, ${folder}, cannot be made. Check who may write there.`,
    );
  }
  const path = socketPath(folder);
  while (!(await listen(path, onActivate))) {
    const answer = await askRunningCopy(path);
    if (answer === "activated") return "activated";
    if (answer !== undefined) {
      throw new StartFailure(
        `${runtimeOptions().applicationName} is already open: go on in its window, or close it first. Its settings are in ${folder}.`,
      );
    }
    if (process.platform !== "linux") rmSync(path, { force: true });
  }
  return "taken";
}
