/*
 * Turns the animated tiles of a tileset into frames of one shared texture and works out which
 * frame is due. The first request for a tile's motion draws the frames of all animated tiles at
 * once; later requests return the stored motion. `advance` then moves the shared step of every
 * motion handed out so far, and callers with their own start time use `stepAt` directly.
 */
import type Phaser from "phaser";
import type { TileInPlay, TilesetInPlay } from "../../core/tileset-in-play";
import { addDrawnTexture, createDrawing } from "../assets/drawn-texture";
import type { TilePainter } from "./tile-painter";

const DEFAULT_FRAME_MS = 180;

/** Surrounds each frame with a copy of its own edge, because smoothing blends in neighboring pixels. */
const BORDER = 1;
const AROUND = [-BORDER, 0, BORDER];

function drawWithBorder(
  context: CanvasRenderingContext2D,
  painter: TilePainter,
  sheetIndex: number,
  x: number,
  y: number,
): void {
  for (const aside of AROUND) {
    for (const below of AROUND) painter.drawSheetCell(context, sheetIndex, x + aside, y + below);
  }
  // The nine shifted copies overlap inside the cell, where translucent pixels would add up.
  // Clearing it leaves just their outer edge, and the tile is then drawn once.
  context.clearRect(x, y, painter.tileWidth, painter.tileHeight);
  painter.drawSheetCell(context, sheetIndex, x, y);
}

/** One animated tile of the map's tileset. All its cells show the same frame, except those that an event placed. */
export interface TileMotion {
  readonly frames: readonly Phaser.Textures.Frame[];
  readonly frameDurationMs: number;
  readonly loop: boolean;
  step: number;
}

/**
 * Needs at least one frame. With three frames of 180 ms, 600 ms is step 3: a loop wraps to frame
 * 0, and an animation without a loop stays on frame 2.
 */
export function stepAt(motion: TileMotion, elapsedMs: number): number {
  const step = Math.floor(elapsedMs / motion.frameDurationMs);
  return motion.loop ? step % motion.frames.length : Math.min(step, motion.frames.length - 1);
}

/**
 * The frames of a tileset's animated tiles, side by side in one texture. The texture is drawn when a map first shows an
 * animated tile.
 */
export class TileAnimations {
  readonly #scene: Phaser.Scene;
  readonly #key: string;
  readonly #tileset: TilesetInPlay;
  readonly #painter: TilePainter;
  readonly #motions = new Map<number, TileMotion>();
  #texture: Phaser.Textures.Texture | undefined;

  constructor(scene: Phaser.Scene, key: string, tileset: TilesetInPlay, painter: TilePainter) {
    this.#scene = scene;
    this.#key = key;
    this.#tileset = tileset;
    this.#painter = painter;
  }

  /**
   * Undefined until `motionOf` has met its first animated tile.
   */
  get textureKey(): string | undefined {
    return this.#texture?.key;
  }

  motionOf(tile: TileInPlay): TileMotion | undefined {
    // `#draw` selects tiles with the same check, so the frames looked up below are in the texture.
    if (!tile.animation || !this.#painter.isAnimated(tile)) return undefined;
    let motion = this.#motions.get(tile.id);
    if (!motion) {
      this.#texture ??= this.#draw();
      const texture = this.#texture;
      motion = {
        frames: this.#sheetIndexes(tile).map((index) => texture.get(String(index))),
        frameDurationMs: tile.animation.frameDurationMs ?? DEFAULT_FRAME_MS,
        loop: tile.animation.loop ?? true,
        step: 0,
      };
      this.#motions.set(tile.id, motion);
    }
    return motion;
  }

  /** Returns whether any tile now shows a different frame. */
  advance(elapsedMs: number): boolean {
    let changed = false;
    for (const motion of this.#motions.values()) {
      const step = stepAt(motion, elapsedMs);
      if (step === motion.step) continue;
      motion.step = step;
      changed = true;
    }
    return changed;
  }

  destroy(): void {
    if (this.#texture) this.#texture.manager.remove(this.#texture.key);
  }

  #draw(): Phaser.Textures.Texture {
    const painter = this.#painter;
    const animated = this.#tileset.tiles.filter((tile) => painter.isAnimated(tile));
    // The set drops repeats, so a frame used by several tiles, or twice in one animation, is drawn
    // once.
    const indexes = new Set(animated.flatMap((tile) => this.#sheetIndexes(tile)));
    // Keeps the texture nearly square: five frames give 3 columns and 2 rows. With tiles of 16
    // pixels, places are 18 apart, so the fourth frame starts at 1, 19.
    const columns = Math.ceil(Math.sqrt(indexes.size));
    const { tileWidth, tileHeight } = painter;
    const rows = Math.ceil(indexes.size / columns);
    const stepX = tileWidth + 2 * BORDER;
    const stepY = tileHeight + 2 * BORDER;
    const places = [...indexes].map((index, place) => ({
      index,
      x: (place % columns) * stepX + BORDER,
      y: Math.floor(place / columns) * stepY + BORDER,
    }));
    const drawing = createDrawing(columns * stepX, rows * stepY, (context) => {
      for (const { index, x, y } of places) drawWithBorder(context, painter, index, x, y);
    });
    const texture = addDrawnTexture(this.#scene, this.#key, drawing);
    // The frame leaves out the border, which matters just for smoothing. Its name is the sheet
    // index, by which `motionOf` finds it.
    for (const { index, x, y } of places) texture.add(index, 0, x, y, tileWidth, tileHeight);
    return texture;
  }

  #sheetIndexes(tile: TileInPlay): number[] {
    return (tile.animation?.frameTileIds ?? []).map((tileId) => this.#painter.sheetIndex(tileId));
  }
}
