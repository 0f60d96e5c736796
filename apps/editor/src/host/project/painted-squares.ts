import { createHash } from "node:crypto";
import { lstat, readdir, readFile, stat } from "node:fs/promises";
import path from "node:path";
import { promisify } from "node:util";
import { constants, gunzip, gzip } from "node:zlib";
import { z } from "zod";
import type { PaintedSquare, RecoveredRest } from "../../bridge/operations";
import { atomicWrite } from "../files/atomic-write";
import { flushFolder } from "../files/flush";
import { inProjectFolder } from "../files/held-folder";
import { listFolder } from "../files/list-folder";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import { removeInside } from "../files/remove-inside";
import { type NewEntry, newFile } from "../files/replace-files-together";

/** In an editor's recovery copy: a folder for each painted sheet, with a file for each square that was painted on. */
const PAINTED_FOLDER = "painted";
const SQUARE_NAME = /^\d+-\d+\.gz$/;
/** Comes beside unsaved work with the save that takes it: it counts no longer, and waits to be removed. */
export const SAVED_NAME = "saved";

/** Much more than any square takes; what is not ours must not fill the memory. */
const MOST_BYTES = 64 * 1024 * 1024;
/** Of pixels: a reply that holds the window up for no more than a moment. */
const REPLY_BYTES = 8 * 1024 * 1024;

const size = z.int().min(1).max(65_536);
const position = z.int().min(0).max(65_536);
/** The first line of a square's file; its pixels follow, and then what was there before. */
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

/** The compressed file carries a checksum of its own. */
export async function writePaintedSquare(copyFolder: string, square: PaintedSquare): Promise<void> {
  const { pixels, before = new Uint8Array(), ...head } = square;
  const content = Buffer.concat([Buffer.from(`${JSON.stringify(head)}\n`), pixels, before]);
  const file = await promisify(gzip)(content, { level: constants.Z_BEST_SPEED });
  const folder = sheetFolder(copyFolder, square.sheet.path);
  // Squares of an earlier save that could not be removed then. What is painted now must count.
  if (await pathExists(path.join(folder, SAVED_NAME)))
    await removePaintedSheet(copyFolder, square.sheet.path);
  await makeFolder(folder);
  await inProjectFolder(copyFolder, folder, (held) =>
    atomicWrite(path.join(held, `${square.x}-${square.y}.gz`), file),
  );
}

/** What has to come into the project in the same step as what is saved, so that the copy of it never outlasts a save. */
export async function markAsSaved(rootPath: string, folder: string, work = folder): Promise<NewEntry[]> {
  if (!(await pathExists(work))) return [];
  return [newFile(path.relative(rootPath, path.join(folder, SAVED_NAME)), "")];
}

export async function removePaintedSheet(copyFolder: string, sheetPath: string): Promise<void> {
  const folder = sheetFolder(copyFolder, sheetPath);
  // Before the mark that makes them harmless.
  for (const name of await readdir(folder).catch(() => [])) {
    if (SQUARE_NAME.test(name)) await removeInside(copyFolder, path.join(folder, name));
  }
  await flushFolder(folder);
  await removeInside(copyFolder, folder);
  await flushFolder(path.dirname(folder));
  if ((await sheetFolders(copyFolder)).length > 0) return;
  await removeInside(copyFolder, path.join(copyFolder, PAINTED_FOLDER));
}

/** When the newest square was written; nothing when no sheet was painted on. */
export async function paintedAtMs(copyFolder: string): Promise<number | undefined> {
  const files = await squareFiles(copyFolder);
  const times = await Promise.all(files.map(async (file) => (await stat(file)).mtimeMs));
  return times.length > 0 ? Math.max(...times) : undefined;
}

/** Reads as many as fit into one reply, beginning with the given one. */
export async function readPaintedSquares(
  rootPath: string,
  copyFolder: string,
  first: number,
): Promise<RecoveredRest> {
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
          `What you painted on ${square.sheet.path}: the sheet has been changed since, and this copy, which an earlier version made, doesn't tell which of its pixels are yours.`,
        );
      }
    } catch (error) {
      console.warn(`Painted pixels can't be read: ${file}`, error);
      losses.add("Some of the painted pixels: gone.");
    }
  }
  return { squares, losses: [...losses], next, count: files.length };
}

/** Whether the sheet was last written before anything in the folder was. */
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

/** The sheet's path can be longer than a file's name. */
export function sheetFolder(copyFolder: string, sheetPath: string): string {
  const name = createHash("sha256").update(sheetPath).digest("hex").slice(0, 32);
  return path.join(copyFolder, PAINTED_FOLDER, name);
}

/** Links are left out: they could lead anywhere. */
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

/** Always in the same order, those of one sheet after another. */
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
