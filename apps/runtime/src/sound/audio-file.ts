import Phaser from "phaser";
import { readSound } from "./read-sound";

/** A sound that arrives as a data address: the engine would fetch it, which the editor's page forbids. */
class DataAudioFile extends Phaser.Loader.File {
  readonly #address: string;
  readonly #context: AudioContext;

  constructor(loader: Phaser.Loader.LoaderPlugin, key: string, address: string, context: AudioContext) {
    super(loader, { type: "audio", cache: loader.cacheManager.audio, key, url: "data:" });
    this.#address = address;
    this.#context = context;
  }

  override load(): void {
    this.state = Phaser.Loader.FILE_LOADED;
    this.loader.nextFile(this, true);
  }

  override onProcess(): void {
    this.state = Phaser.Loader.FILE_PROCESSING;
    readSound(this.#context, this.#address).then(
      (sound) => {
        this.data = sound;
        this.onProcessComplete();
      },
      () => this.onProcessError(),
    );
  }
}

/** Queues a sound under the key, wherever its address leads. */
export function queueAudio(scene: Phaser.Scene, key: string, address: string): void {
  const { sound, load } = scene;
  if (address.startsWith("data:") && sound instanceof Phaser.Sound.WebAudioSoundManager) {
    load.addFile(new DataAudioFile(load, key, address, sound.context));
  } else {
    load.audio(key, address);
  }
}
