import type { Asset } from "@halvane/shared/model/assets";
import { type FileRequests, fewAtATime, type GameFile } from "./file-requests";

/** Adds a file to the game's cache. Fails if it isn't a picture or a sound. */
type TakeIn = (asset: Asset, file: GameFile) => Promise<void> | void;

/** Loads a game's pictures and sounds, and tracks which are loaded, loading or missing. */
export class AssetLoader {
  readonly #requests: FileRequests;
  readonly #takeIn: TakeIn;
  readonly #there = new Set<Asset>();
  readonly #missing = new Set<Asset>();
  readonly #onTheirWay = new Map<Asset, Promise<void>>();
  /** The assets to preload during play. A new order replaces the previous one. */
  #order: Iterable<Asset> | undefined;
  #hasEnded = false;

  constructor(requests: FileRequests, takeIn: TakeIn) {
    this.#requests = requests;
    this.#takeIn = takeIn;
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
      await this.#bring(asset);
      arrived += 1;
      onShare(arrived / absent.length);
    });
    return Promise.all(arrivals).then(() => {});
  }

  /** The asset is loaded, or has failed to load. */
  isSettled(asset: Asset): boolean {
    return this.#there.has(asset) || this.#missing.has(asset);
  }

  /** The asset is loaded. The game shows a placeholder for any other. */
  isThere(asset: Asset): boolean {
    return this.#there.has(asset);
  }

  /** Preloads the assets in this order while the game runs. Resolves to false if another order has replaced it. */
  async bringAll(assets: Iterable<Asset>): Promise<boolean> {
    this.#order = assets;
    const isWanted = () => this.#order === assets;
    await fewAtATime(assets, (asset) => this.#bring(asset), isWanted);
    return isWanted();
  }

  /** Stops loading: files that still arrive are dropped, and promises that wait for them never resolve. */
  end(): void {
    this.#hasEnded = true;
    this.#order = undefined;
  }

  #bring(asset: Asset): Promise<void> {
    if (this.isSettled(asset)) return Promise.resolve();
    let arrival = this.#onTheirWay.get(asset);
    if (!arrival) {
      arrival = this.#fetch(asset);
      this.#onTheirWay.set(asset, arrival);
    }
    return arrival;
  }

  async #fetch(asset: Asset): Promise<void> {
    try {
      const file = await this.#requests.fetch(asset);
      this.#requests.forget(asset);
      if (!this.#hasEnded) await this.#takeIn(asset, file);
      this.#there.add(asset);
    } catch {
      this.#missing.add(asset);
    }
    this.#onTheirWay.delete(asset);
    if (this.#hasEnded) await new Promise(() => {});
  }
}
