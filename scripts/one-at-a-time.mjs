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
  // Linux needs no file for it, which a killed process would leave to several others to take away at once. Versions of
  // Node end such a name differently, unless it takes up all the room there is.
  return isLinux ? `\0${name}`.padEnd(108, "-") : `/tmp/${name}`;
}

/** Whoever listens there is at work in this folder: the system ends that with the process, however it dies. */
const workAddress = addressOf("");
export const editorAddress = addressOf("-editor");

/**
 * Answers nothing as long as another process listens here.
 * @returns {Promise<import("node:net").Server | undefined>}
 */
function listen(/** @type {(connection: import("node:net").Socket) => void} */ onConnection) {
  return new Promise((resolve) => {
    const server = createServer(onConnection);
    // A system without a place for such an address can't keep two apart, and goes on.
    server.once("error", ({ code }) => resolve(code === "EADDRINUSE" ? undefined : server));
    server.listen(workAddress, () => resolve(server));
  });
}

/** Ends with the other process, or with its work. */
function otherHasEnded(
  /** @type {string} */ address,
  /** @type {(connection: import("node:net").Socket) => void} */ onWaiting,
) {
  return new Promise((resolve) => {
    const connection = connect(address).resume();
    connection.once("connect", () => onWaiting(connection));
    connection.once("error", ({ code }) => {
      // It was killed and has left its address behind.
      if (code === "ECONNREFUSED" && !isLinux) rmSync(address, { force: true });
    });
    connection.once("close", resolve);
  });
}

/** Its window still needs the packages and what was built for it. */
export async function isEditorOpen() {
  let isOpen = false;
  await otherHasEnded(editorAddress, (connection) => {
    isOpen = true;
    // One that hangs answers nothing.
    connection.destroy();
  });
  return isOpen;
}

/**
 * Does what must not happen twice at once, such as installing: a second start waits for the first.
 * @template T
 * @param {() => Promise<T>} work
 * @returns {Promise<T>}
 */
export async function oneAtATime(work) {
  const waiting = new Set();
  const letWait = (connection) => waiting.add(connection.on("error", () => undefined));
  let hasTold = false;
  const tell = () => {
    if (!hasTold) console.log("Halvane is already starting here; this start will wait for it …");
    hasTold = true;
  };
  let server = await listen(letWait);
  while (!server) {
    await otherHasEnded(workAddress, tell);
    server = await listen(letWait);
  }
  try {
    return await work();
  } finally {
    server.close();
    for (const connection of waiting) connection.destroy();
  }
}
