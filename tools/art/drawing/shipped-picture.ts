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
/** Of no interest to anybody else: previews, and what this machine has drawn already. */
const CACHE = resolve(REPOSITORY, ".cache/art");

export const digest = (content: string | Uint8Array) => createHash("sha256").update(content).digest("hex");

/** By asset id. Sizes and digests always come from the files as written. */
export type PictureTable = Record<string, PictureFacts>;

/** The file of a starter picture follows from its asset id. */
export const shippedPath = (assetId: string): string =>
  resolve(STARTER_PROJECT, `assets/renaissance/${assetId.replace(/^asset-/, "")}.png`);
export const packFile = (packId: string, path: string): string =>
  resolve(REPOSITORY, "templates", packAssetRoot(packId), path);

/** Where the record builders read the facts of a family of starter pictures, and those of a pack. */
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

/** Whoever reads the table meanwhile finds it whole. */
export function writeTable(path: string, rows: object): void {
  const sorted = Object.fromEntries(Object.entries(rows).sort(([a], [b]) => (a < b ? -1 : 1)));
  mkdirSync(dirname(path), { recursive: true });
  const draft = `${path}.${process.pid}`;
  writeFileSync(draft, `${JSON.stringify(sorted, null, 2)}\n`);
  renameSync(draft, path);
}

/** Several families of one pack may be drawn at the same time; each changes only its own rows. */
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
  throw new Error(`Another run holds the table of pictures. If none is running, delete ${folder}.`);
}

/** Writes a picture that is only for looking at while drawing; the folder is ignored. */
export function writePreview(name: string, image: ImageBuffer): string {
  const path = resolve(CACHE, `${name}.png`);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, encodePng(image));
  return path;
}

/** What this machine drew of a family, and from what. */
export const ledgerPath = (family: string): string => resolve(CACHE, `drawn-${family}.json`);
