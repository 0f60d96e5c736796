import { randomUUID } from "node:crypto";
import { lstat, readdir, readFile, rm } from "node:fs/promises";
import path from "node:path";
import { arePackedTruthValues, type PackedCells } from "@halvane/shared/model/cell-lists";
import { writeNewFile } from "../files/atomic-write";
import { flushFile, flushFolder } from "../files/flush";
import type { TextMemory } from "../files/json-text";

const CELL_FILE_NAME = /^[0-9a-f-]{36}\.(int8|int16|int32)$/;

const records: TextMemory["records"] = new WeakMap();

/**
 * The text of one recovery copy. The cells of large maps lie in files of their own beside it, which the text names: a
 * copy is written at every pause of the author's, and a stroke changes one list of cells. All others, most of a
 * large project, stay where they are.
 */
export class RecoveryText implements TextMemory {
  readonly records = records;
  readonly #folder: string;
  readonly #present: ReadonlySet<string>;
  readonly #written: WeakMap<PackedCells, string>;
  readonly #named = new Map<PackedCells, string>();

  private constructor(folder: string, present: readonly string[], written: WeakMap<PackedCells, string>) {
    this.#folder = folder;
    this.#present = new Set(present);
    this.#written = written;
  }

  /** `written` names the files of the cells that earlier texts of this folder brought there. */
  static async begin(folder: string, written: WeakMap<PackedCells, string>): Promise<RecoveryText> {
    return new RecoveryText(folder, await readdir(folder), written);
  }

  *cells(cells: PackedCells, indentation: string): Generator<Uint8Array> {
    const name = this.#named.get(cells) ?? this.#fileThere(cells) ?? `${randomUUID()}.${kindOf(cells)}`;
    this.#named.set(cells, name);
    yield Buffer.from(`\n${indentation}"${name}"`);
  }

  /** Must be done before the text takes the place of the one before. */
  async writeCells(): Promise<void> {
    for (const [cells, name] of this.#named) {
      if (this.#present.has(name)) continue;
      const filePath = path.join(this.#folder, name);
      await writeNewFile(filePath, Buffer.from(cells.buffer, cells.byteOffset, cells.byteLength));
      await flushFile(filePath);
      this.#written.set(cells, name);
    }
    await flushFolder(this.#folder);
  }

  /** For a text that is in place: takes away the cells that only earlier ones named. */
  async removeOtherCells(): Promise<void> {
    const named = new Set(this.#named.values());
    const others = [...this.#present].filter((name) => CELL_FILE_NAME.test(name) && !named.has(name));
    for (const name of others) await rm(path.join(this.#folder, name), { force: true });
  }

  #fileThere(cells: PackedCells): string | undefined {
    const name = this.#written.get(cells);
    return name !== undefined && this.#present.has(name) ? name : undefined;
  }
}

function kindOf(cells: PackedCells): string {
  if (arePackedTruthValues(cells)) return "int8";
  return cells instanceof Int16Array ? "int16" : "int32";
}

interface NamedCells {
  holder: Record<string, unknown>;
  key: string;
  name: string;
}

/** Puts the cells where the parsed text of a recovery copy names their files. Anyone may have written that text. */
export async function fillInCells(value: unknown, folder: string): Promise<void> {
  for (const { holder, key, name } of namedCells(value))
    holder[key] = await readCells(path.join(folder, name));
}

function* namedCells(value: unknown): Generator<NamedCells> {
  if (typeof value !== "object" || value === null || ArrayBuffer.isView(value)) return;
  const holder = value as Record<string, unknown>;
  for (const [key, entry] of Object.entries(holder)) {
    const name: unknown = Array.isArray(entry) && entry.length === 1 && entry[0];
    if (typeof name === "string" && CELL_FILE_NAME.test(name)) yield { holder, key, name };
    else yield* namedCells(entry);
  }
}

async function readCells(filePath: string): Promise<PackedCells> {
  try {
    // A link could lead anywhere.
    if (!(await lstat(filePath)).isFile()) throw new Error("It is not a file.");
    const bytes = Uint8Array.from(await readFile(filePath));
    if (filePath.endsWith("int8")) return bytes;
    return filePath.endsWith("int16") ? new Int16Array(bytes.buffer) : new Int32Array(bytes.buffer);
  } catch (cause) {
    throw new Error(`A part of the recovery copy can't be read: ${filePath}`, { cause });
  }
}
