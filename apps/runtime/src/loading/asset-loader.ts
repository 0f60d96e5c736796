import type { Asset } from "@halvane/shared/model/assets";
import { type FileRequests, fewAtATime, type GameFile } from "./file-requests";

/** Puts a file where the game finds it. Fails when it is no picture, or no sound. */
type TakeIn = (asset: Asset, file: GameFile) => Promise<void> | void;

/** What of a game's pictures and sounds is there, and what is still on its way. */
export class AssetLoader {
  readonly #requests: FileRequests;
  readonly #takeIn: TakeIn;
  readonly #there = new Set<Asset>();
  readonly #missing = new Set<Asset>();
  readonly #onTheirWay = new Map<Asset, Promise<void>>();
  /** Those that come while one plays. Each takes the place of the one before. */
  #order: Iterable<Asset> | undefined;
  #hasEnded = false;

  constructor(requests: FileRequests, takeIn: TakeIn) {
    this.#requests = requests;
    this.#takeIn = takeIn;
  }

  /**
   * Nothing when there is nothing to wait for; else it settles once all of them are there or can't be had. `onShare`
   * hears meanwhile how much has come, from 0 to 1.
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

  /** It is there, or nobody will ever have it. */
  isSettled(asset: Asset): boolean {
    return this.#there.has(asset) || this.#missing.has(asset);
  }

  /** The game shows a stand-in for what isn't. */
  isThere(asset: Asset): boolean {
    return this.#there.has(asset);
  }

  /** Lets all of them come while one plays, the first ones first. False: another order has taken over. */
  async bringAll(assets: Iterable<Asset>): Promise<boolean> {
    this.#order = assets;
    const isWanted = () => this.#order === assets;
    await fewAtATime(assets, (asset) => this.#bring(asset), isWanted);
    return isWanted();
  }

  /** Whatever is still on its way reaches nobody, and whoever waits for it goes on no more. */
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
