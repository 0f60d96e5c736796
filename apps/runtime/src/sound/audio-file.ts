import Phaser from "phaser";
import { readSound } from "./read-sound";

/** A sound that is there, decoded, before the game begins. */
class AudioFile extends Phaser.Loader.File {
  readonly #address: string;
  readonly #context: AudioContext;

  constructor(loader: Phaser.Loader.LoaderPlugin, key: string, address: string, context: AudioContext) {
    super(loader, { type: "audio", cache: loader.cacheManager.audio, key, url: address });
    this.#address = address;
    this.#context = context;
  }

  override load(): void {
    this.state = Phaser.Loader.FILE_LOADING;
    readSound(this.#context, this.#address).then(
      (sound) => {
        this.data = sound;
        this.state = Phaser.Loader.FILE_LOADED;
        this.loader.nextFile(this, true);
      },
      () => {
        this.state = Phaser.Loader.FILE_ERRORED;
        this.loader.nextFile(this, false);
      },
    );
  }

  override onProcess(): void {
    this.onProcessComplete();
  }
}

/** Queues a sound under the key, wherever its address leads. Where the browser has no sound, the game is silent. */
export function queueAudio({ sound, load }: Phaser.Scene, key: string, address: string): void {
  if ("context" in sound) load.addFile(new AudioFile(load, key, address, sound.context));
}
