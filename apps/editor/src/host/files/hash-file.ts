import { createHash } from "node:crypto";
import { createReadStream } from "node:fs";
import { pipeline } from "node:stream/promises";

/** Returns a file's SHA-256 hash as lower-case hexadecimal digits. */
export async function hashFile(filePath: string): Promise<string> {
  const hash = createHash("sha256");
  await pipeline(createReadStream(filePath), hash);
  return hash.digest("hex");
}

export async function haveSameContent(one: string, other: string): Promise<boolean> {
  const [hash, otherHash] = await Promise.all([hashFile(one), hashFile(other)]);
  return hash === otherHash;
}
