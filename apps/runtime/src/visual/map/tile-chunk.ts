import type Phaser from "phaser";
import type { ChunkDrawing, ChunkTextures } from "./chunk-textures";
import type { TileMotion } from "./tile-animations";

interface AnimatedCell {
  bob: Phaser.GameObjects.Bob;
  motion: TileMotion;
  step: number;
}

/** The cells of one chunk that lie in one roof region, or in none: a drawn picture and its moving tiles. */
export class ChunkPart {
  readonly #scene: Phaser.Scene;
  readonly #textures: ChunkTextures;
  readonly #x: number;
  readonly #y: number;
  readonly #depth: number;
  readonly #animated: AnimatedCell[] = [];
  #drawing: ChunkDrawing | undefined;
  #image: Phaser.GameObjects.Image | undefined;
  #blitter: Phaser.GameObjects.Blitter | undefined;

  constructor(scene: Phaser.Scene, textures: ChunkTextures, x: number, y: number, depth: number) {
    this.#scene = scene;
    this.#textures = textures;
    this.#x = x;
    this.#y = y;
    this.#depth = depth;
  }

  /** Where the still tiles are drawn. */
  get context(): CanvasRenderingContext2D {
    this.#drawing ??= this.#textures.take();
    return this.#drawing.context;
  }

  addAnimated(textureKey: string, motion: TileMotion, x: number, y: number): void {
    this.#blitter ??= this.#scene.add.blitter(this.#x, this.#y, textureKey).setDepth(this.#depth);
    const bob = this.#blitter.create(x, y, motion.frames[motion.step]);
    this.#animated.push({ bob, motion, step: motion.step });
  }

  finish(alpha: number): void {
    if (this.#drawing) {
      this.#image = this.#scene.add.image(this.#x, this.#y, this.#textures.show(this.#drawing)).setOrigin(0);
      this.#image.setDepth(this.#depth);
    }
    this.setAlpha(alpha);
  }

  animate(): void {
    for (const cell of this.#animated) {
      if (cell.step === cell.motion.step) continue;
      cell.step = cell.motion.step;
      cell.bob.setFrame(cell.motion.frames[cell.step]);
    }
  }

  setAlpha(alpha: number): void {
    this.#image?.setAlpha(alpha);
    this.#blitter?.setAlpha(alpha);
  }

  setVisible(visible: boolean): void {
    this.#image?.setVisible(visible);
    this.#blitter?.setVisible(visible);
  }

  destroy(): void {
    this.#image?.destroy();
    this.#blitter?.destroy();
    if (this.#drawing) this.#textures.release(this.#drawing);
  }
}
