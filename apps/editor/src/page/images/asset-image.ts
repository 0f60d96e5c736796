import type { Asset } from "@halvane/shared/model/assets";
import { create } from "zustand";
import { fitRecords } from "./fit-records";

export interface AssetImage {
  image: HTMLImageElement;
  file: Blob;
  /** A short address of the picture, for styles. */
  url: string;
  /** How often the editor had written the file when it was read. */
  revision: number;
}

interface Reading {
  revision: number;
  image: Promise<AssetImage>;
  loaded?: AssetImage;
}

const readings = new WeakMap<Asset, Reading>();

const unusedUrls = new FinalizationRegistry<string>((url) => URL.revokeObjectURL(url));

/** How often the editor itself has written a picture's file since it started, by path. */
export const usePictureRevisions = create<Readonly<Record<string, number>>>()(() => ({}));

const pictureRevision = (path: string) => usePictureRevisions.getState()[path] ?? 0;

/**
 * The file holds another picture now: whoever shows it reads it again. Answers the new picture's revision; `file` is
 * what was written, where the page has it, so that it need not come back from the disk to be shown.
 */
export function pictureWritten(asset: Asset, file?: Blob): number {
  const revision = pictureRevision(asset.path) + 1;
  // Kept with the record: another project can have a picture at the same path.
  if (file) keepReading(asset, revision, decodeFile(file, revision, kindOf(asset)));
  usePictureRevisions.setState({ [asset.path]: revision });
  return revision;
}

/**
 * Reads and decodes a picture of the project. Asset records are replaced when they change, so the record
 * and the writes to its file tell whether the picture at hand is still the right one.
 */
export async function assetImage(asset: Asset): Promise<AssetImage> {
  const revision = pictureRevision(asset.path);
  const known = readings.get(asset);
  const isKnown = known?.revision === revision;
  const loaded = await (isKnown ? known.image : keepReading(asset, revision, readImage(asset, revision)));
  fitRecords(asset, loaded.image);
  return loaded;
}

function keepReading(asset: Asset, revision: number, image: Promise<AssetImage>): Promise<AssetImage> {
  const reading: Reading = { revision, image };
  readings.set(asset, reading);
  image.then(
    (loaded) => {
      reading.loaded = loaded;
    },
    () => {
      // Its disk or folder can come back.
      if (readings.get(asset) === reading) readings.delete(asset);
    },
  );
  return image;
}

/** Reads a picture of a project that is about to be opened, for `keepImage`. */
export async function readImageAhead(projectPath: string, path: string): Promise<AssetImage> {
  const revision = pictureRevision(path);
  return decodeFile(await readAssetBlob(path, projectPath), revision);
}

/** Saves the picture from being read again when its record is there. */
export function keepImage(asset: Asset, image: AssetImage): void {
  if (image.revision === pictureRevision(asset.path))
    keepReading(asset, image.revision, Promise.resolve(image));
}

/** The picture, if it has been read already. */
export function loadedImage(asset: Asset): AssetImage | undefined {
  return readings.get(asset)?.loaded;
}

const readImage = async (asset: Asset, revision: number): Promise<AssetImage> =>
  decodeFile(await readAssetBlob(asset.path), revision, kindOf(asset));

/** The picture as its file is now, which another program may have written. */
export const readImageAnew = (asset: Asset): Promise<AssetImage> =>
  readImage(asset, pictureRevision(asset.path));

export async function readAssetBlob(path: string, projectPath?: string): Promise<Blob> {
  const { bytes, mimeType } = await window.halvane.readAssetFile(path, projectPath);
  return new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mimeType });
}

/** For the author who reads that it can't be decoded. */
const kindOf = ({ metadata }: Asset) => (metadata.frameWidth ? "sprite sheet" : undefined);

async function decodeFile(file: Blob, revision: number, kind?: string): Promise<AssetImage> {
  const url = URL.createObjectURL(file);
  try {
    const image = await loadImage(url, kind);
    const loaded = { image, file, url, revision };
    unusedUrls.register(loaded, url);
    return loaded;
  } catch (failure) {
    URL.revokeObjectURL(url);
    throw failure;
  }
}

export async function loadImage(url: string, kind = "image preview"): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = url;
  try {
    await image.decode();
  } catch {
    throw new Error(`The ${kind} could not be decoded.`);
  }
  return image;
}
