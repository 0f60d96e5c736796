import type Phaser from "phaser";
import { addDrawnTexture, createDrawing, drawAgain } from "../assets/drawn-texture";

export interface ChunkDrawing {
  readonly context: CanvasRenderingContext2D;
  /** Set once the drawing has been shown. */
  texture?: Phaser.Textures.Texture;
}

/** A pool of equally large drawings, so that walking allocates none. */
export class ChunkTextures {
  readonly #scene: Phaser.Scene;
  readonly #width: number;
  readonly #height: number;
  readonly #onCleared: () => void;
  readonly #keys: string[] = [];
  readonly #free: ChunkDrawing[] = [];

  /** `onCleared` is called after a reset of the graphics card, which clears all drawings. */
  constructor(scene: Phaser.Scene, width: number, height: number, onCleared: () => void) {
    this.#scene = scene;
    this.#width = width;
    this.#height = height;
    this.#onCleared = onCleared;
  }

  /** Returns an empty drawing. */
  take(): ChunkDrawing {
    const free = this.#free.pop();
    free?.context.clearRect(0, 0, this.#width, this.#height);
    return free ?? this.#create();
  }

  /** Updates the drawing's texture and returns its key. */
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

  #create(): ChunkDrawing {
    const context = createDrawing(this.#width, this.#height);
    context.canvas.addEventListener("contextrestored", this.#onCleared);
    return { context };
  }

  release(drawing: ChunkDrawing): void {
    this.#free.push(drawing);
  }

  destroy(): void {
    for (const key of this.#keys) this.#scene.textures.remove(key);
  }
}
