import { isUtf8 } from "node:buffer";
import { readFile, stat } from "node:fs/promises";
import { findSecondKey } from "./merge-conflict";

/** The text of a regular file, or nothing when it can't be read or is larger than allowed. */
export async function readBoundedText(filePath: string, maximumBytes: number): Promise<string | undefined> {
  try {
    const entry = await stat(filePath);
    if (!entry.isFile() || entry.size > maximumBytes) return undefined;
    return withoutMark(await readFile(filePath, "utf8"));
  } catch {
    return undefined;
  }
}

/** Of another encoding, the letters that aren't English would be broken without a word. */
export function utf8Text(bytes: Buffer): string {
  if (!isUtf8(bytes)) throw new SyntaxError("The text isn't UTF-8.");
  return bytes.toString("utf8");
}

export function parseJson(text: string): unknown {
  const value = JSON.parse(withoutMark(text));
  if (findSecondKey(text)) throw new SyntaxError("A record has a key twice.");
  return value;
}

/** Some text editors put an invisible mark before what they save. */
function withoutMark(text: string): string {
  return text.replace(/^\ufeff/, "");
}
