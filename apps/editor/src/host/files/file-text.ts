import { readFile, stat } from "node:fs/promises";
import { hasSecondId } from "./joined-versions";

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

export function parseJson(text: string): unknown {
  const value = JSON.parse(withoutMark(text));
  if (hasSecondId(text)) throw new SyntaxError("A record has two ids.");
  return value;
}

/** Some text editors put an invisible mark before what they save. */
function withoutMark(text: string): string {
  return text.replace(/^\ufeff/, "");
}
