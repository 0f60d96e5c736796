import Phaser from "phaser";
import { drawPlainly } from "../plain-pictures";
import { type CellRectangle, cellRectangles } from "./cell-rectangles";
import type { ChunkDrawing, ChunkTextures } from "./chunk-textures";
import { keepOnWholePixels } from "./on-whole-pixels";
import { stepAt, type TileMotion } from "./tile-animations";

interface AnimatedCell {
  /** In pixels, from the chunk's upper left corner. */
  x: number;
  y: number;
  opacity: number;
  motion: TileMotion;
  /** Set for a tile that an event placed: its animation starts then. */
  startedAt: number | undefined;
  step: number;
  bob?: Phaser.GameObjects.Bob;
}

/** Static tiles with animated tiles above them. Static tiles above animated ones are on the next level. */
interface Level {
  drawing?: ChunkDrawing;
  /** The cells that have static tiles. */
  cells: Set<number>;
  animated: AnimatedCell[];
}

export interface ChunkPlace {
  x: number;
  y: number;
  depth: number;
}

export interface ChunkGeometry {
  across: number;
  along: number;
  tileWidth: number;
  tileHeight: number;
}

/** The cells of one chunk that belong to the same roof region, or to none. */
export class ChunkPart {
  readonly #scene: Phaser.Scene;
  readonly #textures: ChunkTextures;
  readonly #geometry: ChunkGeometry;
  readonly #place: ChunkPlace;
  readonly #levels: Level[] = [];
  readonly #objects: Phaser.GameObjects.Blitter[] = [];

  constructor(scene: Phaser.Scene, textures: ChunkTextures, geometry: ChunkGeometry, place: ChunkPlace) {
    this.#scene = scene;
    this.#textures = textures;
    this.#geometry = geometry;
    this.#place = place;
  }

  /** Returns the canvas for a level's static tiles; `cell` is the index within the chunk. */
  contextAt(level: number, cell: number): CanvasRenderingContext2D {
    const found = this.#levelAt(level);
    found.drawing ??= this.#textures.take();
    found.cells.add(cell);
    return found.drawing.context;
  }

  addAnimated(level: number, cell: Omit<AnimatedCell, "step">): void {
    this.#levelAt(level).animated.push({ ...cell, step: cell.motion.step });
  }

  finish(alpha: number, animatedTexture: string | undefined, now: number): void {
    for (const { drawing, cells, animated } of this.#levels) {
      if (drawing) this.#addPictures(drawing, cells);
      if (animatedTexture && animated.length > 0) this.#addAnimations(animatedTexture, animated);
    }
    this.animate(now);
    this.setAlpha(alpha);
  }

  animate(now: number): void {
    for (const { animated } of this.#levels) {
      for (const cell of animated) {
        const { motion, startedAt } = cell;
        const step = startedAt === undefined ? motion.step : stepAt(motion, now - startedAt);
        if (step === cell.step) continue;
        cell.step = step;
        cell.bob?.setFrame(motion.frames[step]);
      }
    }
  }

  setAlpha(alpha: number): void {
    for (const object of this.#objects) object.setAlpha(alpha);
  }

  setVisible(visible: boolean): void {
    for (const object of this.#objects) object.setVisible(visible);
  }

  destroy(): void {
    for (const object of this.#objects) object.destroy();
    for (const { drawing } of this.#levels) if (drawing) this.#textures.release(drawing);
  }

  #levelAt(index: number): Level {
    while (this.#levels.length <= index) this.#levels.push({ cells: new Set(), animated: [] });
    return this.#levels[index]!;
  }

  /** Adds only the cells with tiles, because drawing empty ones would cost time, too. */
  #addPictures(drawing: ChunkDrawing, cells: ReadonlySet<number>): void {
    const { across, along, tileWidth, tileHeight } = this.#geometry;
    const key = this.#textures.show(drawing);
    const pictures = this.#addBlitter(key);
    drawPlainly(pictures);
    for (const rectangle of cellRectangles(cells, across, along)) {
      pictures.create(rectangle.x * tileWidth, rectangle.y * tileHeight, this.#frameOf(key, rectangle));
    }
  }

  #frameOf(key: string, { x, y, width, height }: CellRectangle): Phaser.Textures.Frame {
    const { tileWidth, tileHeight } = this.#geometry;
    const texture = this.#scene.textures.get(key);
    return new Phaser.Textures.Frame(
      texture,
      "",
      0,
      x * tileWidth,
      y * tileHeight,
      width * tileWidth,
      height * tileHeight,
    );
  }

  #addAnimations(texture: string, animated: readonly AnimatedCell[]): void {
    const tiles = this.#addBlitter(texture);
    for (const cell of animated) {
      cell.bob = tiles.create(cell.x, cell.y, cell.motion.frames[cell.step]);
      cell.bob.setAlpha(cell.opacity);
    }
  }

  #addBlitter(texture: string): Phaser.GameObjects.Blitter {
    const { x, y, depth } = this.#place;
    const blitter = this.#scene.add.blitter(x, y, texture).setDepth(depth);
    keepOnWholePixels(blitter);
    // Without WebGL, Phaser would apply the scroll position twice.
    if (this.#scene.sys.renderer.type === Phaser.CANVAS) blitter.setScrollFactor(0);
    this.#objects.push(blitter);
    return blitter;
  }
}
