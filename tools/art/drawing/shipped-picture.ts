import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, renameSync, rmdirSync, writeFileSync } from "node:fs";
import { dirname, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import type { PictureFacts } from "@halvane/shared/content/original-picture";
import { packAssetRoot } from "@halvane/shared/content/packs/pack-paths";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { encodePng } from "./png";

export const REPOSITORY = fileURLToPath(new URL("../../../", import.meta.url));
export const STARTER_PROJECT = resolve(REPOSITORY, "templates/sample-action-rpg");
/** Local cache: previews, and digests of the pictures drawn on this machine. */
const CACHE = resolve(REPOSITORY, ".cache/art");

export const digest = (content: string | Uint8Array) => createHash("sha256").update(content).digest("hex");

/** Size and digest of each written file, by asset id. */
export type PictureTable = Record<string, PictureFacts>;

export const shippedPath = (assetId: string): string =>
  resolve(STARTER_PROJECT, `assets/renaissance/${assetId.replace(/^asset-/, "")}.png`);
export const packFile = (packId: string, path: string): string =>
  resolve(REPOSITORY, "templates", packAssetRoot(packId), path);

/** The metadata tables: one for each family of starter pictures, one for each pack. */
export const pictureTablePath = (family: string): string =>
  resolve(REPOSITORY, `packages/shared/src/content/starter/pictures/${family}.json`);
export const packPictureTable = (packId: string): string =>
  resolve(REPOSITORY, `packages/shared/src/content/packs/${packId}/pictures.json`);

export function shipPicture(path: string, image: ImageBuffer): PictureFacts {
  const file = encodePng(image);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, file);
  return { width: image.width, height: image.height, sha256: digest(file) };
}

export const readTable = <T extends object>(path: string): Partial<T> =>
  existsSync(path) ? JSON.parse(readFileSync(path, "utf8")) : {};

/** Writes to a temporary file and renames it, so that other processes never read a partial table. */
export function writeTable(path: string, rows: object): void {
  const sorted = Object.fromEntries(Object.entries(rows).sort(([a], [b]) => (a < b ? -1 : 1)));
  mkdirSync(dirname(path), { recursive: true });
  const draft = `${path}.${process.pid}`;
  writeFileSync(draft, `${JSON.stringify(sorted, null, 2)}\n`);
  renameSync(draft, path);
}

/** Updates a pack's metadata table under a lock, because several families of a pack can be drawn in parallel. */
export async function updatePictureTable(
  path: string,
  drawn: Readonly<PictureTable>,
  gone: readonly string[],
): Promise<void> {
  const lock = resolve(CACHE, `lock-${digest(path).slice(0, 8)}`);
  const release = await takeLock(lock);
  try {
    const rows = { ...readTable<PictureTable>(path), ...drawn };
    for (const assetId of gone) delete rows[assetId];
    writeTable(path, rows);
  } finally {
    release();
  }
}

async function takeLock(folder: string): Promise<() => void> {
  mkdirSync(dirname(folder), { recursive: true });
  for (let attempt = 0; attempt < 200; attempt++) {
    try {
      mkdirSync(folder);
      return () => rmdirSync(folder);
    } catch (failure) {
      if ((failure as NodeJS.ErrnoException).code !== "EEXIST") throw failure;
    }
    await new Promise((resume) => setTimeout(resume, 50));
  }
  throw new Error(`Another run has locked the table of pictures. If none is running, delete ${folder}.`);
}

/** Writes a preview picture to a folder that git ignores. */
export function writePreview(name: string, image: ImageBuffer): string {
  const path = resolve(CACHE, `${name}.png`);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, encodePng(image));
  return path;
}

/** The ledger records how each picture of a family was last drawn, so that unchanged pictures aren't drawn again. */
export const ledgerPath = (family: string): string => resolve(CACHE, `drawn-${family}.json`);
