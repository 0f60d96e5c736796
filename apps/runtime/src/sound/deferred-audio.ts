import type Phaser from "phaser";
import { readBytes } from "../loading/retry-while-offline";

/** Finds out where a piece lies when it is first played. */
export type DeferredAddress = () => Promise<string | undefined> | string | undefined;

/**
 * A minute of music takes 20 MB once it is decoded, and a game can have hours of it. These are enough to come back
 * from a fight or a house without a pause.
 */
const KEPT_SECONDS = 12 * 60;

/**
 * Music and ambience, which are read when they are played; those that were not played for longest are forgotten.
 * A piece that there isn't is not asked for again.
 */
export class DeferredAudio {
  readonly #cache: Phaser.Cache.BaseCache;
  readonly #context: BaseAudioContext;
  readonly #addresses: ReadonlyMap<string, DeferredAddress>;
  readonly #reads = new Map<string, Promise<boolean>>();
  /** What lies in the cache, with its length in seconds, the piece played last at the end. */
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

  /** Answers whether the piece can be played now. */
  load(assetId: string): Promise<boolean> {
    let read = this.#reads.get(assetId);
    if (!read) {
      read = this.#read(assetId);
      this.#reads.set(assetId, read);
    }
    return read;
  }

  /** The piece is being played again. */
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

  /** Whatever still sounds holds its own music. */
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
