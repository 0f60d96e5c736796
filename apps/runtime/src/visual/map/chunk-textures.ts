import type Phaser from "phaser";
import { addDrawnTexture, createDrawing, drawAgain } from "../assets/drawn-texture";

export interface ChunkDrawing {
  readonly context: CanvasRenderingContext2D;
  /** Once it has been shown. */
  texture?: Phaser.Textures.Texture;
}

/** Drawings of one size that are handed out and taken back, so that walking allocates none. */
export class ChunkTextures {
  readonly #scene: Phaser.Scene;
  readonly #width: number;
  readonly #height: number;
  readonly #keys: string[] = [];
  readonly #free: ChunkDrawing[] = [];

  constructor(scene: Phaser.Scene, width: number, height: number) {
    this.#scene = scene;
    this.#width = width;
    this.#height = height;
  }

  /** An empty drawing. */
  take(): ChunkDrawing {
    const free = this.#free.pop();
    free?.context.clearRect(0, 0, this.#width, this.#height);
    return free ?? { context: createDrawing(this.#width, this.#height) };
  }

  /** Answers the key of the texture that shows the drawing as it is now. */
  show(drawing: ChunkDrawing): string {
    if (drawing.texture) {
      drawAgain(drawing.texture);
    } else {
      const key = `engine:map-chunk-${this.#keys.length}`;
      drawing.texture = addDrawnTexture(this.#scene, key, drawing.context);
      this.#keys.push(key);
    }
    return drawing.texture.key;
  }

  release(drawing: ChunkDrawing): void {
    this.#free.push(drawing);
  }

  destroy(): void {
    for (const key of this.#keys) this.#scene.textures.remove(key);
  }
}
