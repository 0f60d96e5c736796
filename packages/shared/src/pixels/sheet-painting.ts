import type { Point } from "../model/identifiers";
import type { ImageBuffer } from "./image-buffer";
import { ColorCounts, type PaletteEntry } from "./palette";
import { inside, type PixelRegion, packColor, packedPixels, type RgbaColor } from "./pixel-buffer";

const TILE_SIZE = 64;
const UNDO_LIMIT = 50;

/** The pixels that changed tiles had before a step, by the tile's number. */
type Step = Map<number, Uint32Array>;

/**
 * A sheet while it is being painted. It is changed in place; a step back keeps only the squares of the sheet
 * that the step changed, so that a large sheet paints as fast as a small one.
 */
export class SheetPainting {
  readonly image: ImageBuffer;
  readonly #pixels: Uint32Array;
  readonly #tilesAcross: number;
  readonly #colors = new ColorCounts();
  #undoSteps: Step[] = [];
  #redoSteps: Step[] = [];
  #open: Step = new Map();

  /** The painting takes the image over. */
  constructor(image: ImageBuffer) {
    this.image = image;
    this.#pixels = packedPixels(image);
    this.#tilesAcross = Math.ceil(image.width / TILE_SIZE);
    this.#colors.add(this.#pixels);
  }

  get canUndo(): boolean {
    return this.#undoSteps.length > 0;
  }

  get canRedo(): boolean {
    return this.#redoSteps.length > 0;
  }

  palette(limit: number): PaletteEntry[] {
    return this.#colors.palette(limit);
  }

  /** Belongs to the step that the next `commit` ends. */
  paint(points: readonly Point[], color: RgbaColor): void {
    const packed = packColor(color);
    for (const { x, y } of points) {
      if (!inside(this.image, x, y)) continue;
      this.#keep(Math.floor(y / TILE_SIZE) * this.#tilesAcross + Math.floor(x / TILE_SIZE));
      this.#pixels[y * this.image.width + x] = packed;
    }
  }

  commit(): void {
    for (const [tile, before] of this.#open) this.#recount(tile, before);
    this.#undoSteps = [...this.#undoSteps, this.#open].slice(-UNDO_LIMIT);
    this.#redoSteps = [];
    this.#open = new Map();
  }

  /** Takes over another image of the same size as one step. */
  replace(next: ImageBuffer): PixelRegion[] {
    const pixels = packedPixels(next);
    if (next !== this.image) {
      const tiles = this.#tilesAcross * Math.ceil(this.image.height / TILE_SIZE);
      for (let tile = 0; tile < tiles; tile += 1) {
        if (!this.#rows(tile).some(([start, end]) => this.#differs(pixels, start, end))) continue;
        this.#keep(tile);
        for (const [start, end] of this.#rows(tile)) this.#pixels.set(pixels.subarray(start, end), start);
      }
    }
    const changed = [...this.#open.keys()].map((tile) => this.#region(tile));
    this.commit();
    return changed;
  }

  /** Answers what changed. */
  undo(): PixelRegion[] {
    return this.#step(this.#undoSteps, this.#redoSteps);
  }

  redo(): PixelRegion[] {
    return this.#step(this.#redoSteps, this.#undoSteps);
  }

  /** What was painted so far can no longer be taken back. */
  forgetSteps(): void {
    this.#undoSteps = [];
    this.#redoSteps = [];
  }

  #step(from: Step[], to: Step[]): PixelRegion[] {
    const step = from.pop();
    if (!step) return [];
    const reverse: Step = new Map();
    for (const [tile, pixels] of step) {
      const current = this.#copy(tile);
      reverse.set(tile, current);
      let offset = 0;
      for (const [start, end] of this.#rows(tile)) {
        this.#pixels.set(pixels.subarray(offset, offset + end - start), start);
        offset += end - start;
      }
      this.#recount(tile, current);
    }
    to.push(reverse);
    return [...step.keys()].map((tile) => this.#region(tile));
  }

  #keep(tile: number): void {
    if (!this.#open.has(tile)) this.#open.set(tile, this.#copy(tile));
  }

  #recount(tile: number, before: Uint32Array): void {
    this.#colors.add(this.#copy(tile));
    this.#colors.add(before, -1);
  }

  #differs(pixels: Uint32Array, start: number, end: number): boolean {
    for (let index = start; index < end; index += 1) if (pixels[index] !== this.#pixels[index]) return true;
    return false;
  }

  #copy(tile: number): Uint32Array {
    const { width, height } = this.#region(tile);
    const copy = new Uint32Array(width * height);
    this.#rows(tile).forEach(([start, end], row) => {
      copy.set(this.#pixels.subarray(start, end), row * width);
    });
    return copy;
  }

  /** Where the tile's rows begin and end among the pixels. */
  #rows(tile: number): [start: number, end: number][] {
    const { x, y, width, height } = this.#region(tile);
    return Array.from({ length: height }, (_, row) => {
      const start = (y + row) * this.image.width + x;
      return [start, start + width];
    });
  }

  #region(tile: number): PixelRegion {
    const x = (tile % this.#tilesAcross) * TILE_SIZE;
    const y = Math.floor(tile / this.#tilesAcross) * TILE_SIZE;
    return {
      x,
      y,
      width: Math.min(TILE_SIZE, this.image.width - x),
      height: Math.min(TILE_SIZE, this.image.height - y),
    };
  }
}
