import type { Asset } from "@halvane/shared/model/assets";
import { create } from "zustand";
import { fitRecords } from "./fit-records";

export interface AssetImage {
  image: HTMLImageElement;
  file: Blob;
  /** A short URL of the picture, for CSS. */
  url: string;
  /** The revision of the file when this picture was read, see `usePictureRevisions`. */
  revision: number;
}

interface Reading {
  revision: number;
  image: Promise<AssetImage>;
  loaded?: AssetImage;
}

const readings = new WeakMap<Asset, Reading>();

const unusedUrls = new FinalizationRegistry<string>((url) => URL.revokeObjectURL(url));

/**
 * How many times each picture's file has changed since the editor started, by path. Includes changes by other
 * programs.
 */
export const usePictureRevisions = create<Readonly<Record<string, number>>>()(() => ({}));

export const pictureRevision = (path: string) => usePictureRevisions.getState()[path] ?? 0;

/**
 * Reloads a picture everywhere after its file has been written, and returns its new revision. `file` is the written
 * content. If it is passed, the picture isn't read from the disk again.
 */
export function pictureWritten(asset: Asset, file?: Blob): number {
  const revision = pictureRevision(asset.path) + 1;
  // Cached by record: another project can have a picture at the same path.
  if (file) keepReading(asset, revision, decodeFile(file, revision, kindOf(asset)));
  usePictureRevisions.setState({ [asset.path]: revision });
  return revision;
}

/**
 * Reads and decodes a picture of the project, once per record and revision. A changed asset gets a new record, and a
 * changed file gets a new revision, so the cached picture is always current.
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
      // Allows a retry, because the disk or folder may become available again.
      if (readings.get(asset) === reading) readings.delete(asset);
    },
  );
  return image;
}

/** Reads a picture of a project that is about to open, for `keepImage`. */
export async function readImageAhead(projectPath: string, path: string): Promise<AssetImage> {
  const revision = pictureRevision(path);
  return decodeFile(await readAssetBlob(path, projectPath), revision);
}

/** Caches a picture that was read before its record existed. */
export function keepImage(asset: Asset, image: AssetImage): void {
  if (image.revision === pictureRevision(asset.path))
    keepReading(asset, image.revision, Promise.resolve(image));
}

/** The picture, if it is in the cache. */
export function loadedImage(asset: Asset): AssetImage | undefined {
  return readings.get(asset)?.loaded;
}

const readImage = async (asset: Asset, revision: number): Promise<AssetImage> =>
  decodeFile(await readAssetBlob(asset.path), revision, kindOf(asset));

/** Reads a picture's file without the cache, because another program may have changed the file. */
export const readImageUncached = (asset: Asset): Promise<AssetImage> =>
  readImage(asset, pictureRevision(asset.path));

export async function readAssetBlob(path: string, projectPath?: string): Promise<Blob> {
  const { bytes, mimeType } = await window.halvane.readAssetFile(path, projectPath);
  return new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mimeType });
}

/** The word for the picture in error messages. */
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
