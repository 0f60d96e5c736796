/*
 * Keeps one image per changed cell, stored under the caller's key, and draws it above the map's
 * own layers by the depth it is given. An animated tile takes its frames from the texture that it
 * shares with the map's animations, but runs on its own clock from the moment it was placed. A
 * still tile gets a small texture of its own, which later placements of the same tile reuse until
 * everything is destroyed.
 */
import type { TileDefinition } from "@halvane/shared/model/tilesets";
import type Phaser from "phaser";
import { addDrawnTexture, createDrawing } from "../assets/drawn-texture";
import { stepAt, type TileAnimations, type TileMotion } from "./tile-animations";
import type { TilePainter } from "./tile-painter";

interface Placement {
  x: number;
  y: number;
  depth: number;
  alpha: number;
  layerId: string;
  /** The roof region that the tile fades with; 0 for none. */
  region: number;
}

interface RepaintedTile extends Placement {
  image: Phaser.GameObjects.Image;
  motion?: TileMotion;
  startedAt: number;
  step: number;
}

const STILL_TILE_KEY = "engine:repainted-tile-";

/** The cells that events have changed: few, so each is a picture of its own on top of its layers. */
export class RepaintedTiles {
  readonly #scene: Phaser.Scene;
  readonly #painter: TilePainter;
  readonly #animations: TileAnimations;
  readonly #tiles = new Map<string, RepaintedTile>();
  readonly #textureKeys = new Set<string>();

  constructor(scene: Phaser.Scene, painter: TilePainter, animations: TileAnimations) {
    this.#scene = scene;
    this.#painter = painter;
    this.#animations = animations;
  }

  /**
   * The key must be free: a second `set` would drop the last reference to the earlier image, which
   * would then stay on the screen.
   */
  add(key: string, tile: TileDefinition, placement: Placement): void {
    // Ask for the motion before reading `textureKey`, because the first request draws the texture,
    // and the key is undefined until then.
    const motion = this.#animations.motionOf(tile);
    const image =
      motion && this.#animations.textureKey
        ? this.#scene.add.image(placement.x, placement.y, this.#animations.textureKey, motion.frames[0]!.name)
        : this.#scene.add.image(placement.x, placement.y, this.#stillTexture(tile));
    image.setOrigin(0).setDepth(placement.depth).setAlpha(placement.alpha);
    this.#tiles.set(key, {
      ...placement,
      image,
      startedAt: this.#scene.time.now,
      step: 0,
      ...(motion && { motion }),
    });
  }

  remove(key: string): void {
    this.#tiles.get(key)?.image.destroy();
    this.#tiles.delete(key);
  }

  setAlpha(layerId: string, region: number, alpha: number): void {
    for (const tile of this.#tiles.values()) {
      if (tile.layerId === layerId && tile.region === region) tile.image.setAlpha(alpha);
    }
  }

  /** Each starts with its own first frame. */
  animate(now: number): void {
    // `now` must be on the same clock as `scene.time.now`, which set `startedAt`.
    for (const tile of this.#tiles.values()) {
      if (!tile.motion) continue;
      const step = stepAt(tile.motion, now - tile.startedAt);
      if (step === tile.step) continue;
      tile.step = step;
      tile.image.setFrame(tile.motion.frames[step]!.name);
    }
  }

  destroy(): void {
    for (const { image } of this.#tiles.values()) image.destroy();
    this.#tiles.clear();
    for (const key of this.#textureKeys) this.#scene.textures.remove(key);
  }

  #stillTexture(tile: TileDefinition): string {
    const key = `${STILL_TILE_KEY}${tile.id}`;
    // Textures are kept per tile id and outlive `remove`, so placing the same tile again draws
    // nothing new.
    if (!this.#textureKeys.has(key)) {
      const { tileWidth, tileHeight } = this.#painter;
      const drawing = createDrawing(tileWidth, tileHeight);
      this.#painter.drawTile(drawing, tile, 0, 0);
      addDrawnTexture(this.#scene, key, drawing);
      this.#textureKeys.add(key);
    }
    return key;
  }
}
