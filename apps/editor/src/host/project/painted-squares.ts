import { createHash } from "node:crypto";
import { lstat, readdir, readFile, stat } from "node:fs/promises";
import path from "node:path";
import { promisify } from "node:util";
import { constants, gunzip, gzip } from "node:zlib";
import { z } from "zod";
import type { PaintedSquare, RecoveredPixels } from "../../bridge/operations";
import { atomicWrite } from "../files/atomic-write";
import { flushFolder } from "../files/flush";
import { inProjectFolder } from "../files/held-folder";
import { listFolder } from "../files/list-folder";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import { removeInside } from "../files/remove-inside";
import { type NewEntry, newFile } from "../files/replace-files-together";

/**
 * A folder in an editor's recovery copy. It has a folder for each painted sheet, with a file for each painted square.
 */
const PAINTED_FOLDER = "painted";
const SQUARE_NAME = /^\d+-\d+\.gz$/;
/**
 * This file marks the changes in a recovery copy as saved. Even if the copy can't be removed, they aren't offered
 * again.
 */
export const SAVED_NAME = "saved";

/** A limit far above any painted square's size, so that another program's file can't fill the memory. */
const MOST_BYTES = 64 * 1024 * 1024;
/** The most pixel data in one reply; more would freeze the window noticeably. */
const REPLY_BYTES = 8 * 1024 * 1024;

const size = z.int().min(1).max(65_536);
const position = z.int().min(0).max(65_536);
/** The first line of a square's file. The painted pixels follow, then the pixels that they replaced. */
const HeadSchema = z.object({
  x: position,
  y: position,
  width: size,
  height: size,
  sheet: z.object({ path: z.string().min(1).max(1024), width: size, height: size }),
});
export const PaintedSquareSchema = HeadSchema.extend({
  pixels: z.instanceof(Uint8Array),
  before: z.instanceof(Uint8Array).optional(),
}).refine(fitsSheet, "The pixels don't fit the sheet.");

function fitsSheet({ sheet, x, y, width, height, pixels, before = pixels }: PaintedSquare): boolean {
  const bytes = width * height * 4;
  const isWhole = pixels.length === bytes && before.length === bytes;
  return x + width <= sheet.width && y + height <= sheet.height && isWhole;
}

/** Writes a painted square, compressed by gzip, which includes a checksum. */
export async function writePaintedSquare(copyFolder: string, square: PaintedSquare): Promise<void> {
  const { pixels, before = new Uint8Array(), ...head } = square;
  const content = Buffer.concat([Buffer.from(`${JSON.stringify(head)}\n`), pixels, before]);
  const file = await promisify(gzip)(content, { level: constants.Z_BEST_SPEED });
  const folder = sheetFolder(copyFolder, square.sheet.path);
  // An earlier save has marked this sheet's squares as saved, but could not remove them. The mark must not apply to
  // new painting.
  if (await pathExists(path.join(folder, SAVED_NAME)))
    await removePaintedSheet(copyFolder, square.sheet.path);
  await makeFolder(folder);
  await inProjectFolder(copyFolder, folder, (held) =>
    atomicWrite(path.join(held, `${square.x}-${square.y}.gz`), file),
  );
}

/**
 * Returns the entry that marks a recovery copy as saved. The mark is written in the same step as the save, so that
 * saved changes are never offered as unsaved.
 */
export async function markAsSaved(rootPath: string, folder: string, work = folder): Promise<NewEntry[]> {
  if (!(await pathExists(work))) return [];
  return [newFile(path.relative(rootPath, path.join(folder, SAVED_NAME)), "")];
}

export async function removePaintedSheet(copyFolder: string, sheetPath: string): Promise<void> {
  const folder = sheetFolder(copyFolder, sheetPath);
  // The mark is removed last: without it, the remaining squares would count as unsaved.
  for (const name of await readdir(folder).catch(() => [])) {
    if (SQUARE_NAME.test(name)) await removeInside(copyFolder, path.join(folder, name));
  }
  await flushFolder(folder);
  await removeInside(copyFolder, folder);
  await flushFolder(path.dirname(folder));
  if ((await sheetFolders(copyFolder)).length > 0) return;
  await removeInside(copyFolder, path.join(copyFolder, PAINTED_FOLDER));
}

/** When the newest square was written; undefined if there is none. */
export async function paintedAtMs(copyFolder: string): Promise<number | undefined> {
  const files = await squareFiles(copyFolder);
  const times = await Promise.all(files.map(async (file) => (await stat(file)).mtimeMs));
  return times.length > 0 ? Math.max(...times) : undefined;
}

/** Reads as many squares as fit into one reply, starting at index `first`. */
export async function readPaintedSquares(
  rootPath: string,
  copyFolder: string,
  first: number,
): Promise<RecoveredPixels> {
  const files = await squareFiles(copyFolder);
  const squares: PaintedSquare[] = [];
  const losses = new Set<string>();
  let next = first;
  for (let bytes = 0; next < files.length && bytes < REPLY_BYTES; next += 1) {
    const file = files[next]!;
    try {
      const square = await readSquare(file);
      bytes += square.pixels.length;
      if (square.before || (await isOlder(path.join(rootPath, square.sheet.path), path.dirname(file)))) {
        squares.push(square);
      } else {
        losses.add(
          `Your painting on ${square.sheet.path}: the sheet has changed since, and a recovery copy from an earlier version of the editor can't be merged into it.`,
        );
      }
    } catch (error) {
      console.warn(`Painted pixels could not be read: ${file}`, error);
      losses.add("Some painted pixels: damaged.");
    }
  }
  return { squares, losses: [...losses], next, count: files.length };
}

/** Whether the sheet was last written before all files in the folder. */
async function isOlder(sheetPath: string, folder: string): Promise<boolean> {
  const sheet = await stat(sheetPath).catch(() => undefined);
  const squares = await Promise.all((await filesOf(folder)).map((file) => stat(file)));
  return !sheet || squares.every(({ mtimeMs }) => mtimeMs >= sheet.mtimeMs);
}

async function readSquare(filePath: string): Promise<PaintedSquare> {
  const content = await promisify(gunzip)(await readFile(filePath), { maxOutputLength: MOST_BYTES });
  const headEnd = content.indexOf("\n");
  const head = HeadSchema.parse(JSON.parse(content.toString("utf8", 0, headEnd)));
  const pixelsEnd = headEnd + 1 + head.width * head.height * 4;
  const pixels = Uint8Array.from(content.subarray(headEnd + 1, pixelsEnd));
  const before = Uint8Array.from(content.subarray(pixelsEnd));
  return PaintedSquareSchema.parse({ ...head, pixels, ...(before.length > 0 && { before }) });
}

/** The folder's name is a hash, because a sheet's path can be too long for a file name. */
export function sheetFolder(copyFolder: string, sheetPath: string): string {
  const name = createHash("sha256").update(sheetPath).digest("hex").slice(0, 32);
  return path.join(copyFolder, PAINTED_FOLDER, name);
}

/** Symlinks are left out: they could lead anywhere. */
async function sheetFolders(copyFolder: string): Promise<string[]> {
  const folder = path.join(copyFolder, PAINTED_FOLDER);
  const found = await lstat(folder).catch(() => undefined);
  if (!found?.isDirectory()) return [];
  const entries = await listFolder(folder);
  return entries
    .filter(({ kind }) => kind === "folder")
    .map(({ name }) => path.join(folder, name))
    .sort();
}

/** Lists the squares' files sheet by sheet, always in the same order. */
async function squareFiles(copyFolder: string): Promise<string[]> {
  return (await Promise.all((await sheetFolders(copyFolder)).map(filesOf))).flat();
}

async function filesOf(folder: string): Promise<string[]> {
  const entries = await listFolder(folder);
  if (entries.some(({ name }) => name === SAVED_NAME)) return [];
  return entries
    .filter(({ name, kind }) => kind === "file" && SQUARE_NAME.test(name))
    .map(({ name }) => path.join(folder, name))
    .sort();
}
