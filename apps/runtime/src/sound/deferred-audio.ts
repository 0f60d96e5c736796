import type Phaser from "phaser";
import { readSound } from "./read-sound";

/** Where a piece lies, or how to find out when it is first played. */
export type DeferredAddress = string | (() => Promise<string>);

/** Music and ambience, which are read when they are first played. A piece that cannot be read is not tried again. */
export class DeferredAudio {
  readonly #cache: Phaser.Cache.BaseCache;
  readonly #context: BaseAudioContext;
  readonly #addresses: ReadonlyMap<string, DeferredAddress>;
  readonly #reads = new Map<string, Promise<boolean>>();

  constructor(
    cache: Phaser.Cache.BaseCache,
    context: BaseAudioContext,
    addresses: ReadonlyMap<string, DeferredAddress>,
  ) {
    this.#cache = cache;
    this.#context = context;
    this.#addresses = addresses;
  }

  /** Answers whether the piece can be played now. */
  load(assetId: string): Promise<boolean> {
    let read = this.#reads.get(assetId);
    if (!read) {
      read = this.#read(assetId);
      this.#reads.set(assetId, read);
    }
    return read;
  }

  async #read(assetId: string): Promise<boolean> {
    const address = this.#addresses.get(assetId);
    if (address === undefined) return false;
    try {
      const found = typeof address === "string" ? address : await address();
      this.#cache.add(assetId, await readSound(this.#context, found));
      return true;
    } catch {
      return false;
    }
  }
}
