import { readFile, stat } from "node:fs/promises";

/** The text of a regular file, or nothing when it can't be read or is larger than allowed. */
export async function readBoundedText(filePath: string, maximumBytes: number): Promise<string | undefined> {
  try {
    const entry = await stat(filePath);
    return entry.isFile() && entry.size <= maximumBytes ? await readFile(filePath, "utf8") : undefined;
  } catch {
    return undefined;
  }
}

/** Some text editors put an invisible mark before what they save. */
export function parseJson(text: string): unknown {
  return JSON.parse(text.replace(/^\ufeff/, ""));
}
