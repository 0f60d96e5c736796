import { mapIndex } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { recordsOf } from "../../core/project-records";
import { pictureOf } from "../assets/picture-file";
import { DEPTH, layerDepth } from "../figures/depths";
import type { ScreenPins } from "../screen/screen-pins";
import { ChunkTextures } from "./chunk-textures";
import { type ChunkWindow, distanceFrom, moveWindow } from "./chunk-window";
import { RepaintedTiles } from "./repainted-tiles";
import { TileAnimations } from "./tile-animations";
import { type ChunkSource, TileLayerView } from "./tile-layer-view";
import { TilePainter } from "./tile-painter";

/** Not a power of two, or the textures would wrap around at their edges. */
const CHUNK_PIXELS = 250;
/** Chunks drawn ahead of the camera in one frame. */
const CHUNKS_AHEAD_PER_FRAME = 2;
const PREPARED_DISTANCE = 1;
const KEPT_DISTANCE = 2;
/** Keeps layers of one depth in their order. */
const DEPTH_PER_LAYER = 0.0001;
const NO_REGIONS: ReadonlySet<number> = new Set();

/** The drawn tiles of the roof regions, for whoever fades them. */
export interface RoofTiles {
  /** `amount` 0 shows the tiles as authored, 1 at the opacity. */
  fade(regionId: number, amount: number, opacity: number): void;
  /** The opacity that the region's tiles have now. */
  opacityOf(regionId: number): number;
}

interface DrawnMap {
  source: ChunkSource;
  layers: readonly TileLayerView[];
  window: ChunkWindow;
  repainted: RepaintedTiles;
  startedAt: number;
  /** Every chunk around the view is drawn. */
  settled: boolean;
}

/** Draws the current map: only what the camera shows, and what it will show next. */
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

  render(map: GameMap): RoofTiles {
    this.clear();
    const tileset = recordsOf(this.#bundle).tilesets.get(map.tilesetId);
    if (!tileset) throw new Error(`Tileset "${map.tilesetId}" does not exist.`);
    const sheet = tileset.assetId ? pictureOf(this.#scene.textures, tileset.assetId) : undefined;
    const painter = new TilePainter(map, tileset, sheet);
    const across = Math.max(1, Math.floor(CHUNK_PIXELS / map.tileWidth));
    const along = Math.max(1, Math.floor(CHUNK_PIXELS / map.tileHeight));
    const chunkWidth = across * map.tileWidth;
    const chunkHeight = along * map.tileHeight;
    const animations = new TileAnimations(this.#scene, "engine:animated-tiles", tileset, painter);
    const source: ChunkSource = {
      scene: this.#scene,
      map,
      painter,
      animations,
      textures: new ChunkTextures(this.#scene, chunkWidth, chunkHeight),
      grid: {
        columns: Math.ceil(map.width / across),
        rows: Math.ceil(map.height / along),
        chunkWidth,
        chunkHeight,
      },
      chunkCells: { across, along },
    };
    const roofRegions = new Set(map.roofRegions.map(({ regionId }) => regionId));
    const layers = map.layers.map((layer, index) => {
      const depth = layerDepth(layer.role, 0) + index * DEPTH_PER_LAYER;
      return new TileLayerView(source, layer, depth, layer.role === "foreground" ? roofRegions : NO_REGIONS);
    });
    this.#drawn = {
      source,
      layers,
      window: { left: 0, top: 0, right: -1, bottom: -1 },
      repainted: new RepaintedTiles(this.#scene, painter, animations),
      startedAt: this.#scene.time.now,
      settled: false,
    };
    return {
      fade: (regionId, amount, opacity) => this.#fade(regionId, amount, opacity),
      opacityOf: (regionId) => this.#opacityOf(regionId),
    };
  }

  /** Once a frame: draws what the camera has come near to, and moves the animated tiles on. */
  update(camera: Phaser.Cameras.Scene2D.Camera): void {
    const drawn = this.#drawn;
    if (!drawn) return;
    const { source, window } = drawn;
    const width = camera.width / camera.zoom;
    const height = camera.height / camera.zoom;
    const x = camera.scrollX + (camera.width - width) / 2;
    const y = camera.scrollY + (camera.height - height) / 2;
    if (moveWindow(window, source.grid, x, y, width, height)) {
      for (const layer of drawn.layers) {
        if (!layer.layer.visible) continue;
        for (let row = window.top; row <= window.bottom; row += 1) {
          for (let column = window.left; column <= window.right; column += 1) {
            if (!layer.hasChunk(column, row)) layer.buildChunk(column, row);
          }
        }
        layer.follow(window, KEPT_DISTANCE);
      }
      drawn.settled = false;
    } else if (!drawn.settled) {
      drawn.settled = this.#prepareAhead(drawn);
    }
    const now = this.#scene.time.now;
    if (source.animations.advance(now - drawn.startedAt)) for (const layer of drawn.layers) layer.animate();
    drawn.repainted.animate(now);
  }

  /** Shows another tile in one cell; below 0 none. False: the map has no such cell, or the tileset no such tile. */
  setTile(map: GameMap, layerId: string, x: number, y: number, tileId: number): boolean {
    const drawn = this.#drawn;
    const view = drawn?.layers.find(({ layer }) => layer.id === layerId);
    const cell = mapIndex(map, x, y);
    if (!drawn || !view || cell < 0) return false;
    view.takeOut(cell);
    const key = `${layerId}:${cell}`;
    drawn.repainted.remove(key);
    if (tileId < 0) return true;
    const tile = drawn.source.painter.tile(tileId);
    if (!tile) return false;
    const { role } = view.layer;
    const region = role === "foreground" ? view.regionOf(cell) : 0;
    drawn.repainted.add(key, tile, {
      x: x * map.tileWidth,
      y: y * map.tileHeight,
      depth: layerDepth(role, (y + 1) * map.tileHeight) + drawn.layers.length * DEPTH_PER_LAYER,
      alpha: view.alphaOf(region),
      layerId,
      region,
    });
    return true;
  }

  /** Takes the map away for a battle in an arena of its own. */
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
      const { layers, repainted, source } = this.#drawn;
      for (const layer of layers) layer.destroy();
      repainted.destroy();
      source.textures.destroy();
      source.animations.destroy();
    }
    this.#drawn = undefined;
    this.#backdrop?.destroy();
    this.#backdrop = undefined;
  }

  /** Draws a few of the chunks just outside the view; true when none was left. */
  #prepareAhead({ layers, window, source }: DrawnMap): boolean {
    let left = CHUNKS_AHEAD_PER_FRAME;
    const { columns, rows } = source.grid;
    for (let row = Math.max(0, window.top - 1); row <= Math.min(rows - 1, window.bottom + 1); row += 1) {
      const lastColumn = Math.min(columns - 1, window.right + 1);
      for (let column = Math.max(0, window.left - 1); column <= lastColumn; column += 1) {
        if (distanceFrom(window, column, row) !== PREPARED_DISTANCE) continue;
        for (const layer of layers) {
          if (!layer.layer.visible || layer.hasChunk(column, row)) continue;
          if (left === 0) {
            for (const view of layers) view.follow(window, KEPT_DISTANCE);
            return false;
          }
          layer.buildChunk(column, row);
          left -= 1;
        }
      }
    }
    for (const view of layers) view.follow(window, KEPT_DISTANCE);
    return true;
  }

  #fade(regionId: number, amount: number, opacity: number): void {
    const drawn = this.#drawn;
    for (const view of drawn?.layers ?? []) {
      if (view.layer.role !== "foreground") continue;
      const alpha = view.layer.opacity + (opacity - view.layer.opacity) * amount;
      view.setRoofAlpha(regionId, alpha);
      drawn?.repainted.setAlpha(view.layer.id, regionId, alpha);
    }
  }

  #opacityOf(regionId: number): number {
    const roof = this.#drawn?.layers.find(({ layer }) => layer.role === "foreground" && layer.visible);
    return roof?.alphaOf(regionId) ?? 1;
  }
}
