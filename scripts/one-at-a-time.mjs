import { createHash } from "node:crypto";
import { rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { dirname } from "node:path";

const folder = createHash("sha256")
  .update(dirname(import.meta.dirname))
  .digest("hex")
  .slice(0, 16);
const isLinux = process.platform === "linux";

function addressOf(/** @type {string} */ purpose) {
  const name = `halvane-${process.getuid?.() ?? ""}-${folder}${purpose}`;
  if (process.platform === "win32") return `\\\\.\\pipe\\${name}`;
  // On Linux, the address is an abstract socket without a file. Socket files would be unsafe: several processes could
  // delete the file of a killed one at the same time. The name is padded to the maximum length, because versions of
  // Node end shorter names differently.
  return isLinux ? `\0${name}`.padEnd(108, "-") : `/tmp/${name}`;
}

/**
 * The socket that serves as a lock for this folder. The system releases it when its process ends, even after a crash.
 */
const workAddress = addressOf("");
export const editorAddress = addressOf("-editor");

/**
 * Takes the lock. Returns undefined if another process has it.
 * @returns {Promise<import("node:net").Server | undefined>}
 */
function listen(/** @type {(connection: import("node:net").Socket) => void} */ onConnection) {
  return new Promise((resolve) => {
    const server = createServer(onConnection);
    // If the system can't create such a socket, the work runs without a lock.
    server.once("error", ({ code }) => resolve(code === "EADDRINUSE" ? undefined : server));
    server.listen(workAddress, () => resolve(server));
  });
}

/** Waits until the other process has finished its work or ended. */
function otherHasEnded(
  /** @type {string} */ address,
  /** @type {(connection: import("node:net").Socket) => void} */ onWaiting,
) {
  return new Promise((resolve) => {
    const connection = connect(address).resume();
    connection.once("connect", () => onWaiting(connection));
    connection.once("error", ({ code }) => {
      // The other process was killed and left its socket file behind.
      if (code === "ECONNREFUSED" && !isLinux) rmSync(address, { force: true });
    });
    connection.once("close", resolve);
  });
}

/** Whether the editor is open. If it is, its packages and build must not change. */
export async function isEditorOpen() {
  let isOpen = false;
  await otherHasEnded(editorAddress, (connection) => {
    isOpen = true;
    // Closes the connection without waiting for an answer, because a hung editor sends none.
    connection.destroy();
  });
  return isOpen;
}

/**
 * Runs work with a lock, so that a second start waits for the first, for example while packages are installed.
 * @template T
 * @param {() => Promise<T>} work
 * @returns {Promise<T>}
 */
export async function oneAtATime(work) {
  const waiting = new Set();
  const keepWaiting = (connection) => waiting.add(connection.on("error", () => undefined));
  let isAnnounced = false;
  const announce = () => {
    if (!isAnnounced) console.log("Halvane is already starting here. Waiting for it to finish …");
    isAnnounced = true;
  };
  let server = await listen(keepWaiting);
  while (!server) {
    await otherHasEnded(workAddress, announce);
    server = await listen(keepWaiting);
  }
  try {
    return await work();
  } finally {
    server.close();
    for (const connection of waiting) connection.destroy();
  }
}
