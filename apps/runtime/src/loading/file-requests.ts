import type { Asset } from "@halvane/shared/model/assets";
import { MissingFile, readBytes, readPicture } from "./retry-while-offline";

/** A file as downloaded. Sounds are still encoded: the game that plays them decodes them. */
export type GameFile = HTMLImageElement | ArrayBuffer;
/** Returns undefined for an asset without a file. */
export type FindAddress = (asset: Asset) => string | undefined | Promise<string | undefined>;

/** The concurrency limit for preloading. It is low so that a file that the game suddenly needs loads soon. */
const CONCURRENCY_LIMIT = 4;

/** Fetches each of a game's files once, whether the game or the preloader asks first. */
export class FileRequests {
  readonly #findAddress: FindAddress;
  readonly #files = new Map<string, Promise<GameFile>>();

  constructor(findAddress: FindAddress) {
    this.#findAddress = findAddress;
  }

  /** Fails if the file can't be loaded; the next call then tries again. */
  fetch(asset: Asset): Promise<GameFile> {
    let file = this.#files.get(asset.id);
    if (!file) {
      file = this.#read(asset);
      this.#files.set(asset.id, file);
      file.catch(() => this.forget(asset));
    }
    return file;
  }

  /** Frees the memory once the game has its own copy of the file. */
  forget({ id }: Asset): void {
    this.#files.delete(id);
  }

  async #read(asset: Asset): Promise<GameFile> {
    const address = await this.#findAddress(asset);
    if (!address) throw new MissingFile(`"${asset.name}" has no file.`);
    return asset.type === "image" ? readPicture(address) : readBytes(address);
  }
}

/** Processes the entries in order with a concurrency limit, until `isWanted` returns false. */
export async function fewAtATime<Entry>(
  entries: Iterable<Entry>,
  work: (entry: Entry) => Promise<unknown>,
  isWanted: () => boolean,
): Promise<void> {
  const left = entries[Symbol.iterator]();
  const workOn = async () => {
    while (isWanted()) {
      const next = left.next();
      if (next.done) return;
      await work(next.value);
      // Let the browser draw in between. Many entries may be loaded already, and searching for the next missing entry
      // takes time.
      await new Promise((resolve) => setTimeout(resolve));
    }
  };
  await Promise.all(Array.from({ length: CONCURRENCY_LIMIT }, workOn));
}
