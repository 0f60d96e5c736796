import { createHmac, randomBytes } from "node:crypto";
import { readFile } from "node:fs/promises";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { atomicWrite } from "./atomic-write";

const KEY = /^[0-9a-f]{64}$/;
const newKey = () => randomBytes(32).toString("hex");

/** Until `setSigningKeyFile` is called, only this process knows the key. */
let key = Promise.resolve(newKey());

/**
 * Sets the file that stores the key for signing journals, so that the next start of the editor can verify them. The
 * file must not be in a project: anyone who has the key could write a journal that deletes any of a project's files.
 */
export function setSigningKeyFile(filePath: string): Promise<unknown> {
  key = readOrMakeKey(filePath).catch((error) => {
    console.warn("If a save is interrupted now, the next start can't finish it.", error);
    return newKey();
  });
  return key;
}

async function readOrMakeKey(filePath: string): Promise<string> {
  const stored = await retryWhileHeld(() => readFile(filePath, "latin1")).catch((error) => {
    if (error.code === "ENOENT") return "";
    throw error;
  });
  if (KEY.test(stored)) return stored;
  const made = newKey();
  await atomicWrite(filePath, made);
  return made;
}

/** Returns a text's signature (HMAC), which can't be made without the key. */
export async function signatureOf(text: string): Promise<string> {
  return createHmac("sha256", await key)
    .update(text)
    .digest("hex");
}
