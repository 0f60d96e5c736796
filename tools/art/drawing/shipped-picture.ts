import { createHash } from "node:crypto";
import { mkdirSync, writeFileSync } from "node:fs";
import { dirname, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { encodePng } from "./png";

const REPOSITORY = fileURLToPath(new URL("../../../", import.meta.url));
export const STARTER_PROJECT = resolve(REPOSITORY, "templates/sample-action-rpg");

/** What the asset records tell about a file. Sizes and digests always come from the file as written. */
export interface PictureFacts {
  readonly width: number;
  readonly height: number;
  readonly sha256: string;
}

/** The file name of a picture follows from its asset id. */
export const shippedPath = (assetId: string): string =>
  resolve(STARTER_PROJECT, `assets/renaissance/${assetId.replace(/^asset-/, "")}.png`);

/** Writes a picture of the starter art set. */
export function shipPicture(assetId: string, image: ImageBuffer): PictureFacts {
  const file = encodePng(image);
  const path = shippedPath(assetId);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, file);
  return {
    width: image.width,
    height: image.height,
    sha256: createHash("sha256").update(file).digest("hex"),
  };
}

export const pictureTablePath = (name: string): string =>
  resolve(REPOSITORY, `packages/shared/src/content/starter/pictures/${name}.json`);

/** Writes the facts of a family of pictures, by asset id, where the record builders read them. */
export function writePictureTable(name: string, facts: Readonly<Record<string, PictureFacts>>): void {
  const sorted = Object.fromEntries(Object.entries(facts).sort(([a], [b]) => (a < b ? -1 : 1)));
  const path = pictureTablePath(name);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, `${JSON.stringify(sorted, null, 2)}\n`);
}

/** Writes a picture that is only for looking at while drawing; the folder is ignored. */
export function writePreview(name: string, image: ImageBuffer): string {
  const path = resolve(REPOSITORY, `.cache/art/${name}.png`);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, encodePng(image));
  return path;
}
