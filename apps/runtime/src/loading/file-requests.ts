import type { Asset } from "@halvane/shared/model/assets";
import { MissingFile, readBytes, readPicture } from "./retry-while-offline";

/** As it travels: a sound is decoded by the game that plays it. */
export type GameFile = HTMLImageElement | ArrayBuffer;
/** Nothing for an asset without a file to load. */
export type FindAddress = (asset: Asset) => string | undefined | Promise<string | undefined>;

/** So many travel at a time while nobody waits for them: whoever then needs another one gets it soon. */
const BESIDE_PLAY = 4;

/** Fetches the files of a game, each one once, whether for the game or ahead of it. */
export class FileRequests {
  readonly #findAddress: FindAddress;
  readonly #files = new Map<string, Promise<GameFile>>();

  constructor(findAddress: FindAddress) {
    this.#findAddress = findAddress;
  }

  /** Fails when the file can't be had, and asks anew when it is wanted again. */
  fetch(asset: Asset): Promise<GameFile> {
    let file = this.#files.get(asset.id);
    if (!file) {
      file = this.#read(asset);
      this.#files.set(asset.id, file);
      file.catch(() => this.forget(asset));
    }
    return file;
  }

  /** Whoever has the file keeps it himself. */
  forget({ id }: Asset): void {
    this.#files.delete(id);
  }

  async #read(asset: Asset): Promise<GameFile> {
    const address = await this.#findAddress(asset);
    if (!address) throw new MissingFile(`"${asset.name}" has no file.`);
    return asset.type === "image" ? readPicture(address) : readBytes(address);
  }
}

/** Does the same with all of them in their order, a few at a time, until it is no longer wanted. */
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
      // Much of it may be there already, and to look the next ones up takes a while: frames come first.
      await new Promise((resolve) => setTimeout(resolve));
    }
  };
  await Promise.all(Array.from({ length: BESIDE_PLAY }, workOn));
}
