import { createHash } from "node:crypto";
import { mkdirSync, realpathSync, rmSync, statSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir, userInfo } from "node:os";
import { join } from "node:path";
import { runtimeOptions } from "./runtime-options";
import { StartFailure } from "./start-failure";

/**
 * Returns the path of the socket that serves as a lock for the folder. The path can have at most about 100
 * characters, so it contains a hash of the folder's path. On Linux, it's an abstract socket without a file. A socket
 * file would remain after a crash, and several new processes could delete it at the same time. The name is padded to
 * the maximum length, because versions of Node end shorter names differently.
 */
function socketPath(userDataFolder: string): string {
  // The inode is part of the name: containers that share a network also share these sockets, but can have different
  // folders at the same path.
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

/**
 * What a running instance does when another one is started. If the running instance is ending, the new one waits for
 * it.
 */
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

/** Returns the running instance's answer, or undefined if it has ended. */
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
 * Locks the folder for this process, because two browsers can't share one. If another instance is running, its window
 * is brought to the front, and this process can end.
 */
export async function lockUserDataFolder(
  folder: string,
  onActivate: () => ActivationAnswer,
): Promise<"taken" | "activated"> {
  try {
    mkdirSync(folder, { recursive: true });
  } catch {
    throw new StartFailure(`Can't create the folder for your settings, ${folder}. Check its permissions.`);
  }
  const path = socketPath(folder);
  while (!(await listen(path, onActivate))) {
    const answer = await askRunningCopy(path);
    if (answer === "activated") return "activated";
    if (answer !== undefined) {
      throw new StartFailure(
        `${runtimeOptions().applicationName} is already open. Use its window, or close it first. Its settings are in ${folder}.`,
      );
    }
    if (process.platform !== "linux") rmSync(path, { force: true });
  }
  return "taken";
}
