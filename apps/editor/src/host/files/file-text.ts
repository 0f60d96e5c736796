import { isUtf8 } from "node:buffer";
import { readFile, stat } from "node:fs/promises";
import { findSecondKey } from "./merge-conflict";

/** Returns the text of a regular file; undefined if it can't be read or is too large. */
export async function readBoundedText(filePath: string, maximumBytes: number): Promise<string | undefined> {
  try {
    const entry = await stat(filePath);
    if (!entry.isFile() || entry.size > maximumBytes) return undefined;
    return withoutMark(await readFile(filePath, "utf8"));
  } catch {
    return undefined;
  }
}

/** Decodes UTF-8. Throws for other encodings, whose accented letters would otherwise be silently corrupted. */
export function utf8Text(bytes: Buffer): string {
  if (!isUtf8(bytes)) throw new SyntaxError("The text isn't UTF-8.");
  return bytes.toString("utf8");
}

export function parseJson(text: string): unknown {
  const value = JSON.parse(withoutMark(text));
  if (findSecondKey(text)) throw new SyntaxError("A record has a duplicate key.");
  return value;
}

/** Removes the byte order mark that some text editors put at the start. */
function withoutMark(text: string): string {
  return text.replace(/^\ufeff/, "");
}
