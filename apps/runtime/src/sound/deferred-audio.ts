import type Phaser from "phaser";
import { readBytes } from "../arrival/read-patiently";

/** Finds out where a piece lies when it is first played. */
export type DeferredAddress = () => Promise<string | undefined> | string | undefined;

/**
 * A minute of music takes 20 MB once it is decoded, and a game can have hours of it. These are enough to come back
 * from a fight or a house without a pause.
 */
const KEPT_PIECES = 6;

/**
 * Music and ambience, which are read when they are played; those that were not played for longest are forgotten.
 * A piece that there isn't is not asked for again.
 */
export class DeferredAudio {
  readonly #cache: Phaser.Cache.BaseCache;
  readonly #context: BaseAudioContext;
  readonly #addresses: ReadonlyMap<string, DeferredAddress>;
  readonly #reads = new Map<string, Promise<boolean>>();
  /** What lies in the cache, the piece played last at the end. */
  readonly #kept = new Set<string>();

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
    if (this.#kept.delete(assetId)) this.#kept.add(assetId);
  }

  async #read(assetId: string): Promise<boolean> {
    try {
      const address = await this.#addresses.get(assetId)?.();
      if (!address) return false;
      this.#cache.add(assetId, await this.#context.decodeAudioData(await readBytes(address)));
      this.#keep(assetId);
      return true;
    } catch {
      return false;
    }
  }

  /** Whatever still sounds holds its own music. */
  #keep(assetId: string): void {
    this.#kept.add(assetId);
    const [oldest] = this.#kept;
    if (this.#kept.size <= KEPT_PIECES || oldest === undefined) return;
    this.#kept.delete(oldest);
    this.#reads.delete(oldest);
    this.#cache.remove(oldest);
  }
}
