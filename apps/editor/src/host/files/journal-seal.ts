import { createHmac, randomBytes } from "node:crypto";
import { readFile } from "node:fs/promises";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { atomicWrite } from "./atomic-write";

const KEY = /^[0-9a-f]{64}$/;
const newKey = () => randomBytes(32).toString("hex");

/** Without a place to keep it, it is known to this process alone. */
let key = Promise.resolve(newKey());

/**
 * Names the file of the key that seals the journals of this user's editors. It must not lie in a project: whoever has it
 * could let a journal delete anything.
 */
export function keepSealingKeyIn(filePath: string): Promise<unknown> {
  key = readOrMakeKey(filePath).catch((error) => {
    console.warn("Saves that are interrupted now can't be finished at the next start.", error);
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

/** Only who has the key can tell the seal of a text. */
export async function sealOf(text: string): Promise<string> {
  return createHmac("sha256", await key)
    .update(text)
    .digest("hex");
}
