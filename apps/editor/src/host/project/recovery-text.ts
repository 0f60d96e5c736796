import { readSync } from "node:fs";
import { type FileHandle, open } from "node:fs/promises";
import { isDeepStrictEqual } from "node:util";
import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { cellLines } from "../files/cell-lines";
import { jsonText, type TextMemory } from "../files/json-text";
import { type FileState, fileState } from "./written-files";

const BUFFER_BYTES = 1024 * 1024;

interface TextPlace {
  indentation: string;
  start: number;
  end: number;
}
type TextPlaces = WeakMap<PackedCells, TextPlace>;

interface Source {
  file: FileHandle;
  places: TextPlaces;
}

const records: TextMemory["records"] = new WeakMap();
/** What the newest copy holds where, and the state of its file. */
let newest: { state: FileState; places: TextPlaces } | undefined;

/**
 * The text of one recovery copy. A copy is written at every pause of the author's, and most of the project is the
 * same each time: the text of records is kept, and that of cells, hundreds of megabytes, is copied from the file
 * before, which takes a tenth of the time of making it.
 */
export class RecoveryText implements TextMemory {
  readonly records = records;
  readonly #source: Source | undefined;
  readonly #places: TextPlaces = new WeakMap();
  #position = 0;

  private constructor(source: Source | undefined) {
    this.#source = source;
  }

  /** Takes the path of the copy before, which is read only if it is still the one that this editor wrote. */
  static async after(filePath: string): Promise<RecoveryText> {
    const known = newest;
    // Whatever fails now, the next text is made anew.
    newest = undefined;
    const file = known && (await open(filePath, "r").catch(() => undefined));
    if (!file) return new RecoveryText(undefined);
    const text = new RecoveryText({ file, places: known.places });
    // Asked for after opening, so that it is the state of the open file.
    if (isDeepStrictEqual(await fileState(filePath), known.state)) return text;
    await text.close();
    return new RecoveryText(undefined);
  }

  /** Each piece must be used before the next one is asked for. */
  *of(value: unknown): Generator<Uint8Array> {
    for (const piece of jsonText(value, this)) {
      const bytes = typeof piece === "string" ? Buffer.from(piece) : piece;
      yield bytes;
      this.#position += bytes.length;
    }
  }

  async close(): Promise<void> {
    await this.#source?.file.close();
  }

  /** For the next copy. Takes the finished file, also while it still has its temporary name. */
  async remember(filePath: string): Promise<void> {
    const state = await fileState(filePath);
    newest = state === undefined ? undefined : { state, places: this.#places };
  }

  *cells(cells: PackedCells, indentation: string): Generator<Uint8Array> {
    const start = this.#position;
    const known = this.#source?.places.get(cells);
    yield* known?.indentation === indentation ? this.#copy(known) : cellLines(cells, indentation);
    this.#places.set(cells, { indentation, start, end: this.#position });
  }

  *#copy({ start, end }: TextPlace): Generator<Uint8Array> {
    const buffer = Buffer.alloc(BUFFER_BYTES);
    let position = start;
    while (position < end) {
      const wanted = Math.min(BUFFER_BYTES, end - position);
      const length = readSync(this.#source!.file.fd, buffer, 0, wanted, position);
      if (length === 0) throw new Error("The recovery copy before was cut off while it was read.");
      yield buffer.subarray(0, length);
      position += length;
    }
  }
}
