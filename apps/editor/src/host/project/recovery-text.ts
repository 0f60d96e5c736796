import { readSync } from "node:fs";
import { type FileHandle, open } from "node:fs/promises";
import { isDeepStrictEqual } from "node:util";
import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { cellLines } from "../files/cell-lines";
import { jsonText, type TextMemory } from "../files/json-text";
import { type FileState, fileState } from "./written-files";

const BUFFER_BYTES = 1024 * 1024;
const NANOSECONDS_IN_MILLISECOND = 1_000_000n;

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
let newest: { state: FileState; places: TextPlaces; value: WeakRef<object> } | undefined;

/** True when the file still is the newest copy, and holds this very value. */
export async function isNewestText(filePath: string, value: object): Promise<boolean> {
  const known = newest;
  return known?.value.deref() === value && isDeepStrictEqual(await fileState(filePath), known.state);
}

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
  async remember(filePath: string, value: object): Promise<void> {
    const state = await fileState(filePath);
    newest =
      state && tellsChanges(state) ? { state, places: this.#places, value: new WeakRef(value) } : undefined;
  }

  *cells(cells: PackedCells, indentation: string): Generator<Uint8Array> {
    const start = this.#position;
    const known = this.#source?.places.get(cells);
    yield* known?.indentation === indentation ? this.#copy(known, cells) : cellLines(cells, indentation);
    this.#places.set(cells, { indentation, start, end: this.#position });
  }

  *#copy({ start, end, indentation }: TextPlace, cells: PackedCells): Generator<Uint8Array> {
    const buffer = Buffer.alloc(BUFFER_BYTES);
    let position = start;
    while (position < end) {
      const wanted = Math.min(BUFFER_BYTES, end - position);
      const length = readOrNothing(this.#source!.file, buffer, wanted, position);
      if (length === 0) {
        yield* withoutStart(cellLines(cells, indentation), position - start);
        return;
      }
      yield buffer.subarray(0, length);
      position += length;
    }
  }
}

/**
 * Some disks count in whole seconds, so that another editor's copy could pass for this one's. The same goes for
 * times that were set by hand.
 */
function tellsChanges({ changedAt }: FileState): boolean {
  return changedAt % NANOSECONDS_IN_MILLISECOND !== 0n;
}

/** The copy before may be cut off or out of reach by now, which must not keep the next one from being written. */
function readOrNothing(file: FileHandle, buffer: Buffer, length: number, position: number): number {
  try {
    return readSync(file.fd, buffer, 0, length, position);
  } catch {
    return 0;
  }
}

function* withoutStart(pieces: Iterable<Uint8Array>, length: number): Generator<Uint8Array> {
  let left = length;
  for (const piece of pieces) {
    if (left < piece.length) yield piece.subarray(left);
    left = Math.max(0, left - piece.length);
  }
}
