import type { Asset } from "@halvane/shared/model/assets";
import { type FileRequests, fewAtATime, type GameFile } from "./file-requests";

/** Adds a file to the game's cache. Fails if the file can't be decoded. */
type AddToCache = (asset: Asset, file: GameFile) => Promise<void> | void;

/** Loads a game's pictures and sounds, and tracks which are loaded, loading or missing. */
export class AssetLoader {
  readonly #requests: FileRequests;
  readonly #addToCache: AddToCache;
  readonly #loaded = new Set<Asset>();
  readonly #missing = new Set<Asset>();
  readonly #pending = new Map<Asset, Promise<void>>();
  /** The assets to preload during play. A new order replaces the previous one. */
  #order: Iterable<Asset> | undefined;
  #hasEnded = false;

  constructor(requests: FileRequests, addToCache: AddToCache) {
    this.#requests = requests;
    this.#addToCache = addToCache;
  }

  /**
   * Returns undefined if there is nothing to wait for. Otherwise the promise resolves once every asset is loaded or
   * has failed. `onShare` receives the progress, from 0 to 1.
   */
  need(assets: readonly Asset[], onShare: (share: number) => void): Promise<void> | undefined {
    const absent = assets.filter((asset) => !this.isSettled(asset));
    if (absent.length === 0) return undefined;
    let arrived = 0;
    const arrivals = absent.map(async (asset) => {
      await this.#load(asset);
      arrived += 1;
      onShare(arrived / absent.length);
    });
    return Promise.all(arrivals).then(() => {});
  }

  /** Whether the asset is loaded or has failed to load. */
  isSettled(asset: Asset): boolean {
    return this.#loaded.has(asset) || this.#missing.has(asset);
  }

  /** Whether the asset is loaded. If not, the game shows a placeholder. */
  isThere(asset: Asset): boolean {
    return this.#loaded.has(asset);
  }

  /** Preloads the assets in this order while the game runs. Resolves to false if another order has replaced it. */
  async preload(assets: Iterable<Asset>): Promise<boolean> {
    this.#order = assets;
    const isWanted = () => this.#order === assets;
    await fewAtATime(assets, (asset) => this.#load(asset), isWanted);
    return isWanted();
  }

  /** Stops loading: files that still arrive are dropped, and promises that wait for them never resolve. */
  end(): void {
    this.#hasEnded = true;
    this.#order = undefined;
  }

  #load(asset: Asset): Promise<void> {
    if (this.isSettled(asset)) return Promise.resolve();
    let arrival = this.#pending.get(asset);
    if (!arrival) {
      arrival = this.#fetch(asset);
      this.#pending.set(asset, arrival);
    }
    return arrival;
  }

  async #fetch(asset: Asset): Promise<void> {
    try {
      const file = await this.#requests.fetch(asset);
      this.#requests.forget(asset);
      if (!this.#hasEnded) await this.#addToCache(asset, file);
      this.#loaded.add(asset);
    } catch {
      this.#missing.add(asset);
    }
    this.#pending.delete(asset);
    if (this.#hasEnded) await new Promise(() => {});
  }
}
