import { createHash } from "node:crypto";
import { lstat, readdir, readFile, rm, stat } from "node:fs/promises";
import path from "node:path";
import { promisify } from "node:util";
import { constants, gunzip, gzip } from "node:zlib";
import { z } from "zod";
import type { PaintedSquare } from "../../bridge/operations";
import { atomicWrite } from "../files/atomic-write";
import { flushFolder } from "../files/flush";

/** In an editor's recovery copy: a folder for each painted sheet, with a file for each square that was painted on. */
const PAINTED_FOLDER = "painted";
const SQUARE_NAME = /^\d+-\d+\.gz$/;

/** Much more than any square takes; what is not ours must not fill the memory. */
const MOST_BYTES = 64 * 1024 * 1024;

const size = z.int().min(1).max(65_536);
const position = z.int().min(0).max(65_536);
const SheetSchema = z.object({ path: z.string().min(1).max(1024), width: size, height: size });
const PlaceSchema = z.object({ x: position, y: position, width: size, height: size });
export const PaintedSquareSchema = PlaceSchema.extend({
  sheet: SheetSchema,
  pixels: z.instanceof(Uint8Array),
}).refine(fitsSheet, "The pixels don't fit the sheet.");
/** The first line of a square's file; its pixels follow. */
const HeadSchema = PlaceSchema.extend({ sheet: SheetSchema });

function fitsSheet({ sheet, x, y, width, height, pixels }: PaintedSquare): boolean {
  return x + width <= sheet.width && y + height <= sheet.height && pixels.length === width * height * 4;
}

/** The compressed file carries a checksum of its own. */
export async function writePaintedSquare(copyFolder: string, square: PaintedSquare): Promise<void> {
  const { pixels, ...head } = square;
  const content = Buffer.concat([Buffer.from(`${JSON.stringify(head)}\n`), pixels]);
  const file = await promisify(gzip)(content, { level: constants.Z_BEST_SPEED });
  await atomicWrite(
    path.join(sheetFolder(copyFolder, square.sheet.path), `${square.x}-${square.y}.gz`),
    file,
  );
}

export async function removePaintedSheet(copyFolder: string, sheetPath: string): Promise<void> {
  const folder = sheetFolder(copyFolder, sheetPath);
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  await flushFolder(path.dirname(folder));
  if ((await sheetFolders(copyFolder)).length > 0) return;
  await rm(path.join(copyFolder, PAINTED_FOLDER), { recursive: true, force: true, maxRetries: 5 });
}

/** When the newest square was written; nothing when no sheet was painted on. */
export async function paintedAtMs(copyFolder: string): Promise<number | undefined> {
  const files = await squareFiles(copyFolder);
  const times = await Promise.all(files.map(async (file) => (await stat(file)).mtimeMs));
  return times.length > 0 ? Math.max(...times) : undefined;
}

/** Answers also how many squares are damaged. */
export async function readPaintedSquares(
  copyFolder: string,
): Promise<{ squares: PaintedSquare[]; damaged: number }> {
  const squares: PaintedSquare[] = [];
  let damaged = 0;
  for (const file of await squareFiles(copyFolder)) {
    try {
      squares.push(await readSquare(file));
    } catch (error) {
      console.warn(`Painted pixels can't be read: ${file}`, error);
      damaged += 1;
    }
  }
  return { squares, damaged };
}

async function readSquare(filePath: string): Promise<PaintedSquare> {
  const content = await promisify(gunzip)(await readFile(filePath), { maxOutputLength: MOST_BYTES });
  const headEnd = content.indexOf("\n");
  const head = HeadSchema.parse(JSON.parse(content.toString("utf8", 0, headEnd)));
  return PaintedSquareSchema.parse({ ...head, pixels: Uint8Array.from(content.subarray(headEnd + 1)) });
}

/** The sheet's path can be longer than a file's name. */
export function sheetFolder(copyFolder: string, sheetPath: string): string {
  const name = createHash("sha256").update(sheetPath).digest("hex").slice(0, 32);
  return path.join(copyFolder, PAINTED_FOLDER, name);
}

/** Links are left out: they could lead anywhere. */
async function sheetFolders(copyFolder: string): Promise<string[]> {
  const folder = path.join(copyFolder, PAINTED_FOLDER);
  const isFolder = await lstat(folder).then(
    (entry) => entry.isDirectory(),
    () => false,
  );
  if (!isFolder) return [];
  const entries = await readdir(folder, { withFileTypes: true });
  return entries.filter((entry) => entry.isDirectory()).map(({ name }) => path.join(folder, name));
}

async function squareFiles(copyFolder: string): Promise<string[]> {
  const folders = await sheetFolders(copyFolder);
  const files = await Promise.all(
    folders.map(async (folder) =>
      (await readdir(folder, { withFileTypes: true }))
        .filter((entry) => entry.isFile() && SQUARE_NAME.test(entry.name))
        .map(({ name }) => path.join(folder, name)),
    ),
  );
  return files.flat();
}
