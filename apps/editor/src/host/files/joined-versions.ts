import { readFile } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { findJsonFault } from "./json-fault";

/** A program that keeps versions of the project has left a file behind that two of them share. */
export class UnjoinedVersions extends HalvError {
  constructor(message: string) {
    super("INVALID_PROJECT", message, "Join the two versions, then open the project again.");
  }
}

const CONFLICT_MARK = /^<{7}/m;
const ID = '"id": ';
const SPACE = 0x20;
const LINE_FEED = 0x0a;

/** What to tell about a file that can't be used as it is, if two versions of it are the reason. */
export async function aboutVersions(filePath: string): Promise<UnjoinedVersions | undefined> {
  const text = await readFile(filePath, "utf8").catch(() => "");
  const name = path.basename(filePath);
  const mark = CONFLICT_MARK.exec(text);
  if (mark) {
    return new UnjoinedVersions(
      `${name} holds two versions, from line ${lineOf(text, mark.index)} on. Join them in the program that keeps your versions, then open the project again.`,
    );
  }
  const secondId = findSecondId(text);
  if (secondId !== undefined) {
    return new UnjoinedVersions(
      `${name} has a record with two ids, in line ${lineOf(text, secondId)}: two versions became one there. Make two records of it, or delete one of them, then open the project again.`,
    );
  }
  // Where both sides of a conflict were kept, the last line of the first has none.
  const fault = findJsonFault(text);
  if (!fault?.lacksComma) return undefined;
  return new UnjoinedVersions(
    `${name} lacks a comma at the end of line ${fault.line}. Add it, then open the project again.`,
  );
}

/**
 * Whether a record names its id twice, which happens when both sides of a conflict are accepted. The parser takes the
 * last without a word, and the other record would be gone.
 */
export function hasSecondId(text: string): boolean {
  return mayHaveSecondId(text) && findSecondId(text) !== undefined;
}

/** Looks only at lines that begin with an id, and takes little of the time that parsing takes. */
export function mayHaveSecondId(text: string): boolean {
  const lastIds: number[] = [];
  for (let found = text.indexOf(ID); found >= 0; found = text.indexOf(ID, found + ID.length)) {
    let before = found - 1;
    while (text.charCodeAt(before) === SPACE) before -= 1;
    if (text.charCodeAt(before) !== LINE_FEED) continue;
    const indentation = found - before - 1;
    const last = lastIds[indentation];
    lastIds[indentation] = found;
    if (last === undefined) continue;
    const recordEnd = text.indexOf(`\n${" ".repeat(Math.max(0, indentation - 2))}}`, last);
    if (recordEnd < 0 || recordEnd > found) return true;
  }
  return false;
}

function findSecondId(text: string): number | undefined {
  const hasId: boolean[] = [];
  for (const { 0: token, index } of text.matchAll(/"[^"\\]*(?:\\.[^"\\]*)*"(?:\s*:)?|[{}]/g)) {
    if (token === "{") hasId.push(false);
    else if (token === "}") hasId.pop();
    else if (/^"id"\s*:$/.test(token)) {
      if (hasId.at(-1)) return index;
      hasId[hasId.length - 1] = true;
    }
  }
  return undefined;
}

const lineOf = (text: string, index: number) => text.slice(0, index).split("\n").length;
