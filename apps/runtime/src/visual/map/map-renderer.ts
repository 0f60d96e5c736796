import { mapIndex } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { recordsOf } from "../../core/project-records";
import { pictureOf } from "../assets/undrawn-pictures";
import { DEPTH } from "../figures/depths";
import type { ScreenPins } from "../screen/screen-pins";
import { ChunkTextures } from "./chunk-textures";
import { type ChunkWindow, distanceFrom, moveWindow } from "./chunk-window";
import { planesOf } from "./map-planes";
import { TileAnimations } from "./tile-animations";
import { TilePainter } from "./tile-painter";
import { type ChunkSource, TilePlane } from "./tile-plane";

/**
 * Not a power of two, because textures of such a size would repeat at their edges. A chunk of three large tiles isn't
 * a power of two either.
 */
const CHUNK_PIXELS = 250;
const LEAST_TILES_ACROSS = 3;
/** The number of chunks drawn ahead of the camera per frame. */
const CHUNKS_AHEAD_PER_FRAME = 2;
const PREPARED_DISTANCE = 1;
const KEPT_DISTANCE = 2;

/** The drawn roof tiles, for `RoofFading`. */
export interface RoofTiles {
  /** Fades the tiles between their own opacity (`amount` 0) and `opacity` (`amount` 1). */
  fade(regionId: number, amount: number, opacity: number): void;
  /** The current opacity of the region's tiles. */
  opacityOf(regionId: number): number;
}

const NO_CHUNKS: ChunkWindow = { left: 0, top: 0, right: -1, bottom: -1 };

interface DrawnMap {
  source: ChunkSource;
  planes: readonly TilePlane[];
  roofs: RoofTiles;
  /** An event has changed one of the map's tiles. */
  changed: boolean;
  window: ChunkWindow;
  startedAt: number;
  /** Every chunk around the view is drawn. */
  settled: boolean;
}

/** Draws the current map in chunks: those in the camera's view and those just outside. */
export class MapRenderer {
  readonly #scene: Phaser.Scene;
  readonly #bundle: ProjectBundle;
  readonly #pins: ScreenPins;
  #drawn: DrawnMap | undefined;
  #backdrop: Phaser.GameObjects.Image | undefined;

  constructor(scene: Phaser.Scene, bundle: ProjectBundle, pins: ScreenPins) {
    this.#scene = scene;
    this.#bundle = bundle;
    this.#pins = pins;
  }

  /**
   * Draws a map. If the same map is entered again, for example after a battle, its chunks are kept, because drawing
   * them again would be visible.
   */
  render(map: GameMap): RoofTiles {
    if (this.#drawn && !this.#drawn.changed && this.#drawn.source.map.layers === map.layers) {
      const { roofs } = this.#drawn;
      for (const { regionId } of map.roofRegions) roofs.fade(regionId, 0, 1);
      return roofs;
    }
    this.clear();
    const tileset = recordsOf(this.#bundle).tilesets.get(map.tilesetId);
    if (!tileset) throw new Error(`Tileset "${map.tilesetId}" does not exist.`);
    const sheet = tileset.assetId ? pictureOf(this.#scene.textures, tileset.assetId) : undefined;
    const painter = new TilePainter(map, tileset, sheet);
    const across = Math.max(LEAST_TILES_ACROSS, Math.floor(CHUNK_PIXELS / map.tileWidth));
    const along = Math.max(1, Math.floor(CHUNK_PIXELS / map.tileHeight));
    const chunkWidth = across * map.tileWidth;
    const chunkHeight = along * map.tileHeight;
    const animations = new TileAnimations(this.#scene, "engine:animated-tiles", tileset, painter);
    const window = { ...NO_CHUNKS };
    // The next frame draws the chunks in the view again.
    const redraw = () => {
      for (const plane of planes) plane.dropChunks();
      Object.assign(window, NO_CHUNKS);
    };
    const source: ChunkSource = {
      scene: this.#scene,
      map,
      painter,
      animations,
      textures: new ChunkTextures(this.#scene, chunkWidth, chunkHeight, redraw),
      grid: {
        columns: Math.ceil(map.width / across),
        rows: Math.ceil(map.height / along),
        chunkWidth,
        chunkHeight,
      },
      geometry: { across, along, tileWidth: map.tileWidth, tileHeight: map.tileHeight },
    };
    const planes = planesOf(map).map((content) => new TilePlane(source, content));
    const roofs: RoofTiles = {
      fade(regionId, amount, opacity) {
        for (const plane of planes) plane.fadeRoof(regionId, amount, opacity);
      },
      opacityOf: (regionId) => planes.at(-1)?.alphaOf(regionId) ?? 1,
    };
    this.#drawn = {
      source,
      planes,
      roofs,
      changed: false,
      window,
      startedAt: this.#scene.time.now,
      settled: false,
    };
    return roofs;
  }

  /** Call this every frame: draws the chunks that come into view, and advances the animated tiles. */
  update(camera: Phaser.Cameras.Scene2D.Camera): void {
    const drawn = this.#drawn;
    if (!drawn) return;
    const { source, window } = drawn;
    // A shaking camera shows more than its view.
    const width = (camera.width + 2 * this.#pins.margin) / camera.zoom;
    const height = (camera.height + 2 * this.#pins.margin) / camera.zoom;
    const x = camera.scrollX + (camera.width - width) / 2;
    const y = camera.scrollY + (camera.height - height) / 2;
    if (moveWindow(window, source.grid, x, y, width, height)) {
      for (const plane of drawn.planes) {
        for (let row = window.top; row <= window.bottom; row += 1) {
          for (let column = window.left; column <= window.right; column += 1) {
            if (!plane.hasChunk(column, row)) plane.buildChunk(column, row);
          }
        }
        plane.follow(window, KEPT_DISTANCE);
      }
      drawn.settled = false;
    } else if (!drawn.settled) {
      drawn.settled = this.#prepareAhead(drawn);
    }
    const now = this.#scene.time.now;
    const moved = source.animations.advance(now - drawn.startedAt);
    for (const plane of drawn.planes) plane.animate(now, moved);
  }

  /**
   * Changes the tile of one cell; a negative id empties it. Returns false if the layer, the cell or the tile doesn't
   * exist.
   */
  setTile(map: GameMap, layerId: string, x: number, y: number, tileId: number): boolean {
    const drawn = this.#drawn;
    const plane = drawn?.planes.find((candidate) => candidate.layer(layerId));
    const layer = plane?.layer(layerId);
    if (!drawn || !plane || !layer || mapIndex(map, x, y) < 0) return false;
    const tile = drawn.source.painter.tile(tileId);
    drawn.changed = true;
    plane.changeTile(layer, x, y, tile);
    return tileId < 0 || tile !== undefined;
  }

  /** Replaces the map with a background, for a battle in a separate arena. */
  showBattleBackground(assetId: string | undefined, width: number, height: number): void {
    this.clear();
    if (!assetId || !this.#scene.textures.exists(assetId)) return;
    const backdrop = this.#scene.add.image(0, 0, assetId).setOrigin(0).setScrollFactor(0);
    backdrop.setDepth(DEPTH.battleBackground);
    this.#pins.pin(backdrop, 0, 0, width / backdrop.width, height / backdrop.height);
    this.#backdrop = backdrop;
  }

  clear(): void {
    if (this.#drawn) {
      const { planes, source } = this.#drawn;
      for (const plane of planes) plane.dropChunks();
      source.textures.destroy();
      source.animations.destroy();
    }
    this.#drawn = undefined;
    this.#backdrop?.destroy();
    this.#backdrop = undefined;
  }

  /** Draws a few of the chunks just outside the view. Returns true if none is left. */
  #prepareAhead({ planes, window, source }: DrawnMap): boolean {
    let left = CHUNKS_AHEAD_PER_FRAME;
    const { columns, rows } = source.grid;
    for (let row = Math.max(0, window.top - 1); row <= Math.min(rows - 1, window.bottom + 1); row += 1) {
      const lastColumn = Math.min(columns - 1, window.right + 1);
      for (let column = Math.max(0, window.left - 1); column <= lastColumn; column += 1) {
        if (distanceFrom(window, column, row) !== PREPARED_DISTANCE) continue;
        for (const plane of planes) {
          if (plane.hasChunk(column, row)) continue;
          if (left === 0) {
            for (const other of planes) other.follow(window, KEPT_DISTANCE);
            return false;
          }
          plane.buildChunk(column, row);
          left -= 1;
        }
      }
    }
    for (const other of planes) other.follow(window, KEPT_DISTANCE);
    return true;
  }
}
