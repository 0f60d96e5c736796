import { randomUUID } from "node:crypto";
import { constants } from "node:fs";
import { lstat, readFile, rm } from "node:fs/promises";
import path from "node:path";
import { crc32 } from "node:zlib";
import { arePackedBooleans, type PackedCells } from "@halvane/shared/model/cell-lists";
import { isLongList } from "../../bridge/packed-cells";
import { isTemporaryName, writeNewFile } from "../files/atomic-write";
import { parseJson, utf8Text } from "../files/file-text";
import { flushFolder, flushTogether } from "../files/flush";
import { areCells, cellsOf, holds } from "../files/json-text";
import { inLargePieces } from "../files/large-pieces";

/** A part's file name may contain the checksum of the file's content. Earlier versions of the editor wrote none. */
const PART_NAME = /^[0-9a-f-]{36}(?:\.([0-9a-f]{8}))?\.(?:int8|int16|int32|json)$/;

/** Texts of at least this length are cached. */
const LONG_TEXT = 2000;
/**
 * Longer records always get a separate file. Shorter records only get one if they stay unchanged between two copies,
 * because the record that the author is editing changes all the time.
 */
const LONGEST_IN_TEXT = 100_000;
/** An edit creates these lists anew, but changes only one record in them. */
const LISTS_OF_LONG_RECORDS = ["maps", "tilesets"];

const textsOfRecords = new WeakMap<object, Buffer>();

/** Cells, or the long text of a record. Neither is ever changed in place. */
type Part = PackedCells | Buffer;

/**
 * The main file of a recovery copy. It names the large parts of the project, which are in separate files. The copy is
 * written whenever the author pauses. A brush stroke changes only one list of cells, so most parts, up to hundreds of
 * megabytes, aren't written again.
 */
export class RecoveryText {
  readonly #folder: string;
  readonly #present: ReadonlySet<string>;
  readonly #written: WeakMap<Part, string>;
  readonly #named = new Map<Part, string>();

  /** `present` lists the folder's files; `written` maps the parts of earlier copies in this folder to their files. */
  constructor(folder: string, present: readonly string[], written: WeakMap<Part, string>) {
    this.#folder = folder;
    this.#present = new Set(present);
    this.#written = written;
  }

  /** Returns the text in pieces that share one buffer: use each piece before you request the next. */
  pieces(copied: object): Iterable<Uint8Array> {
    return inLargePieces(this.#textOf(copied));
  }

  *#textOf(value: unknown, place: readonly string[] = []): Generator<string | Uint8Array> {
    const cells = cellsOf(value);
    const known = textsOfRecords.get(Object(value));
    if (cells) yield `["${this.#nameOf(cells)}"]`;
    else if (known) yield this.#recordText(known);
    else if (isDivided(value, place)) {
      const isList = Array.isArray(value);
      yield isList ? "[" : "{";
      let separator = "";
      for (const [key, entry] of Object.entries(value)) {
        if (entry === undefined && !isList) continue;
        yield isList ? separator : `${separator}${JSON.stringify(key)}:`;
        yield* this.#textOf(entry ?? null, [...place, key]);
        separator = ",";
      }
      yield isList ? "]" : "}";
    } else {
      const text = Buffer.from(JSON.stringify(value));
      if (text.length >= LONG_TEXT) textsOfRecords.set(Object(value), text);
      yield text.length < LONG_TEXT ? text : this.#recordText(text);
    }
  }

  #recordText(text: Buffer): string | Uint8Array {
    if (text.length > LONGEST_IN_TEXT || this.#written.has(text)) return `["${this.#nameOf(text)}"]`;
    this.#written.set(text, "");
    return text;
  }

  /** Writes the new parts. Wait for it before you replace the main file. */
  async writeParts(): Promise<void> {
    const missing = [...this.#named].filter(([, name]) => !this.#present.has(name));
    for (const [part, name] of missing) {
      await writeNewFile(path.join(this.#folder, name), bytesOf(part));
      this.#written.set(part, name);
    }
    await flushTogether(missing.map(([, name]) => path.join(this.#folder, name)));
    await flushFolder(this.#folder);
  }

  /**
   * Removes the new parts after a failed write. On a full disk the copy is retried again and again, and the parts
   * would use up the last free space.
   */
  async removeNewParts(): Promise<void> {
    for (const [part, name] of this.#named) {
      if (this.#present.has(name)) continue;
      this.#written.delete(part);
      await rm(path.join(this.#folder, name), { force: true });
    }
  }

  /** Removes parts that only earlier copies used. Call it after the main file has been replaced. */
  async removeOtherParts(): Promise<void> {
    const named = new Set(this.#named.values());
    const others = [...this.#present].filter(
      (name) => isTemporaryName(name) || (PART_NAME.test(name) && !named.has(name)),
    );
    for (const name of others) await rm(path.join(this.#folder, name), { force: true });
  }

  #nameOf(part: Part): string {
    const written = this.#written.get(part);
    const isThere = written !== undefined && this.#present.has(written);
    const name = this.#named.get(part) ?? (isThere ? written : newNameOf(part));
    this.#named.set(part, name);
    return name;
  }
}

/**
 * Whether to write a value entry by entry. A project and its database are new objects after each edit, but most of
 * their entries are the same.
 */
function isDivided(value: unknown, place: readonly string[]): value is object {
  if (typeof value !== "object" || value === null || isLongList(value)) return false;
  const isNew = Array.isArray(value) ? LISTS_OF_LONG_RECORDS.includes(place.join()) : place.length < 2;
  return isNew || holds(value, areCells);
}

const bytesOf = ({ buffer, byteOffset, byteLength }: Part) => Buffer.from(buffer, byteOffset, byteLength);

const newNameOf = (part: Part) => `${randomUUID()}.${checksumOf(bytesOf(part))}.${kindOf(part)}`;

const checksumOf = (bytes: Uint8Array) => crc32(bytes).toString(16).padStart(8, "0");

function kindOf(part: Part): string {
  if (Buffer.isBuffer(part)) return "json";
  if (arePackedBooleans(part)) return "int8";
  return part instanceof Int16Array ? "int16" : "int32";
}

interface NamedPart {
  holder: Record<string, unknown>;
  place: readonly (string | number)[];
  name: string;
}

/**
 * Fills in the parts that the parsed text of a recovery copy names. The text is untrusted. Missing or damaged parts
 * become null, and their places are returned.
 */
export async function fillInParts(value: unknown, folder: string): Promise<NamedPart["place"][]> {
  const lost: NamedPart["place"][] = [];
  for (const { holder, place, name } of namedParts(value)) {
    const part = await readPart(path.join(folder, name)).catch((error) => {
      console.warn(`Part of the recovery copy could not be read: ${name}`, error);
      lost.push(place);
      return null;
    });
    holder[place.at(-1)!] = part;
  }
  return lost;
}

function* namedParts(value: unknown, place: NamedPart["place"] = []): Generator<NamedPart> {
  if (typeof value !== "object" || value === null || ArrayBuffer.isView(value)) return;
  const holder = value as Record<string, unknown>;
  for (const [key, entry] of Object.entries(holder)) {
    const name: unknown = Array.isArray(entry) && entry.length === 1 && entry[0];
    const entryPlace = [...place, Array.isArray(value) ? Number(key) : key];
    if (typeof name === "string" && PART_NAME.test(name)) yield { holder, place: entryPlace, name };
    else yield* namedParts(entry, entryPlace);
  }
}

async function readPart(filePath: string): Promise<unknown> {
  // `lstat`, because a symlink could lead anywhere. Another user could create one after this check.
  if (!(await lstat(filePath)).isFile()) throw new Error("It is not a file.");
  const flag = constants.O_RDONLY | constants.O_NOFOLLOW;
  const bytes = Uint8Array.from(await readFile(filePath, { flag }));
  const checksum = PART_NAME.exec(path.basename(filePath))?.[1];
  if (checksum !== undefined && checksum !== checksumOf(bytes)) throw new Error("It has changed.");
  if (filePath.endsWith("json")) return parseJson(utf8Text(Buffer.from(bytes.buffer)));
  if (filePath.endsWith("int8")) return bytes;
  return filePath.endsWith("int16") ? new Int16Array(bytes.buffer) : new Int32Array(bytes.buffer);
}
