import { arePackedBooleans, type PackedCells } from "@halvane/shared/model/cell-lists";

const BUFFER_BYTES = 1024 * 1024;
const WORD_BYTES = 4;
const WORDS_IN_LINE = 6;
const LINE_BYTES = WORDS_IN_LINE * WORD_BYTES;
/** A comma, a line feed and the longest integer. */
const LONGEST_ENTRY_BYTES = 2 + 11;

/** The values of nearly all cells of a map. Tile ids start at -1, for no tile. */
const COMMON_CELLS = [false, true, ...Array.from({ length: 8192 }, (_, index) => index - 1)];
const LINE_OF_FALSE = COMMON_CELLS.indexOf(false);
const LINE_OF_ZERO = COMMON_CELLS.indexOf(0);

interface Lines {
  /** The bytes of all lines, each padded to `WORDS_IN_LINE`. */
  words: Int32Array;
  lengths: Uint8Array;
}

const linesByIndentation = new Map<string, Lines>();

/**
 * Returns the lines of a JSON list of cells. Copying prepared lines word by word is many times faster than formatting
 * each cell. The pieces share a buffer: use each one before you request the next.
 */
export function* cellLines(cells: PackedCells, indentation: string): Generator<Uint8Array> {
  const buffer = Buffer.alloc(BUFFER_BYTES);
  const longestLine = Math.max(LINE_BYTES, indentation.length + LONGEST_ENTRY_BYTES);
  const piece = new Int32Array(Math.floor(BUFFER_BYTES / longestLine));
  const areBooleans = arePackedBooleans(cells);
  for (let start = 0; start < cells.length; start += piece.length) {
    const end = Math.min(cells.length, start + piece.length);
    // Copied, because a loop over a single type of array takes half the time.
    piece.set(cells.subarray(start, end));
    const length = writeLines(buffer, piece, end - start, areBooleans, indentation);
    // Every line begins with the comma after the previous entry. The first line has no previous entry, so its comma
    // is left out.
    yield buffer.subarray(start === 0 ? 1 : 0, length);
  }
}

function writeLines(
  buffer: Buffer,
  cells: Int32Array,
  count: number,
  areBooleans: boolean,
  indentation: string,
): number {
  const { words, lengths } = commonLines(indentation);
  const firstLine = areBooleans ? LINE_OF_FALSE : LINE_OF_ZERO;
  const view = new DataView(buffer.buffer, buffer.byteOffset);
  let length = 0;
  for (let index = 0; index < count; index += 1) {
    const cell = cells[index]!;
    const line = cell + firstLine;
    if (line < lengths.length && cell >= -1) {
      const word = line * WORDS_IN_LINE;
      // Unrolled, because a loop takes five times as long. The next line overwrites the padding.
      view.setInt32(length, words[word]!, true);
      view.setInt32(length + 4, words[word + 1]!, true);
      view.setInt32(length + 8, words[word + 2]!, true);
      view.setInt32(length + 12, words[word + 3]!, true);
      view.setInt32(length + 16, words[word + 4]!, true);
      view.setInt32(length + 20, words[word + 5]!, true);
      length += lengths[line]!;
    } else {
      length += buffer.write(lineText(areBooleans ? cell !== 0 : cell, indentation), length, "latin1");
    }
  }
  return length;
}

function lineText(cell: number | boolean, indentation: string): string {
  return `,\n${indentation}${cell}`;
}

function commonLines(indentation: string): Lines {
  const known = linesByIndentation.get(indentation);
  if (known) return known;
  const texts = COMMON_CELLS.map((cell) => lineText(cell, indentation));
  // Lists that are nested more deeply than in a project are written cell by cell.
  const fitting = texts.every((text) => text.length <= LINE_BYTES) ? texts : [];
  const bytes = Buffer.from(fitting.map((text) => text.padEnd(LINE_BYTES)).join(""));
  const words = Int32Array.from({ length: bytes.length / WORD_BYTES }, (_, word) =>
    bytes.readInt32LE(word * WORD_BYTES),
  );
  const lines = { words, lengths: Uint8Array.from(fitting, (text) => text.length) };
  linesByIndentation.set(indentation, lines);
  return lines;
}
