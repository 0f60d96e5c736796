import Phaser from "phaser";

/** A stand-in for a file in Phaser's loader: the scene starts only after `wait()` has ended. */
export class AwaitedFile extends Phaser.Loader.File {
  readonly #wait: () => Promise<unknown>;

  constructor(loader: Phaser.Loader.LoaderPlugin, key: string, wait: () => Promise<unknown>) {
    super(loader, { type: "awaited", key, cache: loader.cacheManager.text });
    this.#wait = wait;
  }

  override load(): void {
    this.state = Phaser.Loader.FILE_LOADING;
    void this.#wait().then(() => {
      this.state = Phaser.Loader.FILE_LOADED;
      this.loader.nextFile(this, true);
    });
  }

  override onProcess(): void {
    this.onProcessComplete();
  }

  override addToCache(): void {}
}
