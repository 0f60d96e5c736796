import type Phaser from "phaser";
import { createDrawnTexture } from "./drawn-texture";

/** Textures of one size that are handed out and taken back, so that walking allocates none. */
export class ChunkTextures {
  readonly #scene: Phaser.Scene;
  readonly #width: number;
  readonly #height: number;
  readonly #all: Phaser.Textures.CanvasTexture[] = [];
  readonly #free: Phaser.Textures.CanvasTexture[] = [];

  constructor(scene: Phaser.Scene, width: number, height: number) {
    this.#scene = scene;
    this.#width = width;
    this.#height = height;
  }

  /** A clear texture; after drawing into it call `refresh`. */
  take(): Phaser.Textures.CanvasTexture {
    const free = this.#free.pop();
    if (free) {
      free.context.clearRect(0, 0, this.#width, this.#height);
      return free;
    }
    const key = `engine:map-chunk-${this.#all.length}`;
    const texture = createDrawnTexture(this.#scene, key, this.#width, this.#height);
    this.#all.push(texture);
    return texture;
  }

  release(texture: Phaser.Textures.CanvasTexture): void {
    this.#free.push(texture);
  }

  destroy(): void {
    for (const { key } of this.#all) this.#scene.textures.remove(key);
  }
}
