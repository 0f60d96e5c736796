import { isAscii } from "node:buffer";
import { open } from "node:fs/promises";
import { readInPieces } from "./read-in-pieces";

const START = /^\{\n {2}"schemaVersion": (\d+),\n {2}"entries": \[(?=\n {4}\{)/;
const LONGEST_START = 80;
const RECORD_END = "\n    }";
const BETWEEN_RECORDS = `${RECORD_END},`;
const END = `${RECORD_END}\n  ]\n}\n`;

interface RecordList {
  schemaVersion: number;
  entries: unknown[];
}

/**
 * Reads a file of records as `jsonText` writes it, one record after the other: that takes half the time of the
 * whole text, which for the clips of a project has tens of millions of characters. Answers nothing for a file of
 * another form, and for a damaged one: whoever parses the whole text can tell where.
 */
export async function readRecordList(filePath: string): Promise<RecordList | undefined> {
  const file = await open(filePath, "r");
  try {
    const head = Buffer.alloc(LONGEST_START);
    await file.read(head, 0, LONGEST_START, 0);
    const [list, version] = START.exec(head.toString("latin1")) ?? [];
    if (list === undefined) return undefined;
    const entries: unknown[] = [];
    let start = list.length;
    await readInPieces(file, (bytes, isEnd) => {
      const rest = takeRecords(bytes, start, entries);
      start = 0;
      if (isEnd) entries.push(parseLast(bytes.subarray(rest)));
      return rest;
    });
    return { schemaVersion: Number(version), entries };
  } catch (error) {
    if (error instanceof SyntaxError) return undefined;
    throw error;
  } finally {
    await file.close();
  }
}

/** Parses each record that another one follows; answers where the first of the others starts. */
function takeRecords(bytes: Buffer, firstStart: number, entries: unknown[]): number {
  let start = firstStart;
  for (;;) {
    const next = bytes.indexOf(BETWEEN_RECORDS, start);
    if (next < 0) return start;
    entries.push(parse(bytes.subarray(start, next + RECORD_END.length)));
    start = next + BETWEEN_RECORDS.length;
  }
}

function parseLast(rest: Buffer): unknown {
  const end = rest.length - END.length;
  if (rest.toString("latin1", Math.max(0, end)) !== END) throw new SyntaxError("The list does not end.");
  return parse(rest.subarray(0, end + RECORD_END.length));
}

/** Most records are plain English, and a text of one byte a character takes half the memory. */
const parse = (bytes: Buffer): unknown => JSON.parse(bytes.toString(isAscii(bytes) ? "latin1" : "utf8"));
