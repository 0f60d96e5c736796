import type Phaser from "phaser";
import { readBytes } from "../loading/retry-while-offline";

/** Returns the file's address. Called whenever the piece has to be loaded. */
export type DeferredAddress = () => Promise<string | undefined> | string | undefined;

/**
 * The size of the LRU cache. A minute of decoded music takes 20 MB, and a game can have hours of it. Twelve minutes
 * are enough to return from a battle or a house without a pause.
 */
const KEPT_SECONDS = 12 * 60;

/**
 * Lazy loading for music and ambience: files load when they are first played, into an LRU cache. A missing file is
 * not requested again.
 */
export class DeferredAudio {
  readonly #cache: Phaser.Cache.BaseCache;
  readonly #context: BaseAudioContext;
  readonly #addresses: ReadonlyMap<string, DeferredAddress>;
  readonly #reads = new Map<string, Promise<boolean>>();
  /** Asset id → length in seconds, for each piece in the cache, least recently played first. */
  readonly #kept = new Map<string, number>();

  constructor(
    cache: Phaser.Cache.BaseCache,
    context: BaseAudioContext,
    addresses: ReadonlyMap<string, DeferredAddress>,
  ) {
    this.#cache = cache;
    this.#context = context;
    this.#addresses = addresses;
  }

  knows(assetId: string): boolean {
    return this.#addresses.has(assetId);
  }

  /** Resolves to whether the piece can be played now. */
  load(assetId: string): Promise<boolean> {
    let read = this.#reads.get(assetId);
    if (!read) {
      read = this.#read(assetId);
      this.#reads.set(assetId, read);
    }
    return read;
  }

  /** Marks the piece as the most recently played. */
  played(assetId: string): void {
    const seconds = this.#kept.get(assetId);
    if (seconds !== undefined) this.#keep(assetId, seconds);
  }

  async #read(assetId: string): Promise<boolean> {
    try {
      const address = await this.#addresses.get(assetId)?.();
      if (!address) return false;
      const piece = await this.#context.decodeAudioData(await readBytes(address));
      this.#cache.add(assetId, piece);
      this.#keep(assetId, piece.duration);
      return true;
    } catch {
      return false;
    }
  }

  /**
   * Adds the piece and evicts the least recently played pieces. An evicted piece that is still playing continues,
   * because its sound has its own reference to the music.
   */
  #keep(assetId: string, seconds: number): void {
    this.#kept.delete(assetId);
    let total = seconds;
    for (const length of this.#kept.values()) total += length;
    for (const [oldest, length] of this.#kept) {
      if (total <= KEPT_SECONDS) break;
      total -= length;
      this.#kept.delete(oldest);
      this.#reads.delete(oldest);
      this.#cache.remove(oldest);
    }
    this.#kept.set(assetId, seconds);
  }
}
