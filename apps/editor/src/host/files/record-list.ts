import { readInPieces } from "./read-in-pieces";
import { CLOSING, findAtLineStart, RecordParts } from "./record-parts";

const START = /^\{\n {2}"schemaVersion": (\d+),\n {2}"entries": \[(?=\n {4}\{)/;
const LONGEST_START = 80;
const RECORD_END = "\n    }";
const RECORD_INDENTATION = 4;
const COMMA = 0x2c;
const END = `${RECORD_END}\n  ]\n}\n`;

/**
 * Parses a file of records one by one, if it has the format of `jsonText`. That takes half the time of parsing the
 * whole text, which has tens of millions of characters for a project's animations. Returns undefined for any other
 * format and for a damaged file; parsing its whole text then reports where the fault is.
 */
export async function readRecordList(filePath: string) {
  const entries: unknown[] = [];
  const parts = new RecordParts();
  let schemaVersion: number | undefined;
  try {
    await readInPieces(filePath, (bytes, isEnd) => {
      let start = 0;
      if (schemaVersion === undefined) {
        const [list, version] = START.exec(bytes.toString("latin1", 0, LONGEST_START)) ?? [];
        if (list === undefined) throw new SyntaxError("The list's beginning is unknown.");
        schemaVersion = Number(version);
        start = list.length;
      }
      const rest = takeRecords(bytes, start, entries, parts);
      if (isEnd) entries.push(parseLast(bytes.subarray(rest), parts));
      return rest;
    });
    return { schemaVersion, entries };
  } catch (error) {
    if (error instanceof SyntaxError) return undefined;
    throw error;
  }
}

/** Parses the records up to the last one that is followed by a comma. Returns where the rest starts. */
function takeRecords(bytes: Buffer, firstStart: number, entries: unknown[], parts: RecordParts): number {
  let start = firstStart;
  for (;;) {
    const end = findAtLineStart(bytes, CLOSING, RECORD_INDENTATION, start) + 1;
    if (end === 0 || bytes[end] !== COMMA) return start;
    entries.push(parts.parse(bytes.subarray(start, end)));
    start = end + 1;
  }
}

function parseLast(rest: Buffer, parts: RecordParts): unknown {
  const end = rest.length - END.length;
  if (rest.toString("latin1", Math.max(0, end)) !== END) throw new SyntaxError("The list isn't closed.");
  return parts.parse(rest.subarray(0, end + RECORD_END.length));
}
