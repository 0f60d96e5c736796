/*
 * Paints the cells of one tile layer into chunk pictures and keeps those near the view. While a
 * chunk is built, its cells are sorted by roof region, so the opacity of one roof can change later
 * without painting again. As the view moves, chunks are shown, hidden or dropped. Roof opacities
 * and taken out cells are stored apart from the chunks, so a chunk that is dropped and built again
 * comes back with the same look.
 */
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import type { ChunkTextures } from "./chunk-textures";
import { type ChunkGrid, type ChunkWindow, distanceFrom } from "./chunk-window";
import type { TileAnimations } from "./tile-animations";
import { ChunkPart } from "./tile-chunk";
import type { TilePainter } from "./tile-painter";

const NO_ROOF = 0;

export interface ChunkSource {
  scene: Phaser.Scene;
  map: GameMap;
  painter: TilePainter;
  animations: TileAnimations;
  textures: ChunkTextures;
  grid: ChunkGrid;
  /** Cells along one side of a chunk. */
  chunkCells: { across: number; along: number };
}

/** Roof region → its part of the chunk; cells under no roof are in part 0. */
type Chunk = Map<number, ChunkPart>;

/** Draws one tile layer, chunk by chunk, as the camera comes near. */
export class TileLayerView {
  readonly layer: TileLayer;
  readonly #source: ChunkSource;
  readonly #depth: number;
  /** Regions whose cells fade on their own. */
  readonly #roofRegions: ReadonlySet<number>;
  readonly #roofAlphas = new Map<number, number>();
  /**
   * The key is row * columns + column, and `follow` turns it back. With 5 columns, column 3 of row
   * 2 has key 13: 13 % 5 is 3 and 13 / 5 rounds down to 2.
   */
  readonly #chunks = new Map<number, Chunk>();
  /** Cells that changed in play are drawn on their own. */
  readonly #takenOut = new Set<number>();

  constructor(source: ChunkSource, layer: TileLayer, depth: number, roofRegions: ReadonlySet<number>) {
    this.#source = source;
    this.layer = layer;
    this.#depth = depth;
    this.#roofRegions = roofRegions;
  }

  hasChunk(column: number, row: number): boolean {
    return this.#chunks.has(row * this.#source.grid.columns + column);
  }

  buildChunk(column: number, row: number): void {
    const chunk: Chunk = new Map();
    const { map, chunkCells, grid, scene, textures } = this.#source;
    const firstX = column * chunkCells.across;
    const firstY = row * chunkCells.along;
    // The last chunk can be cut short. With a map 50 cells wide and 16 cells across a chunk,
    // column 3 covers x 48 and 49. Going on to 63 would read cells of the next map row.
    const endX = Math.min(map.width, firstX + chunkCells.across);
    const endY = Math.min(map.height, firstY + chunkCells.along);
    for (let y = firstY; y < endY; y += 1) {
      for (let x = firstX; x < endX; x += 1) {
        const cell = y * map.width + x;
        // A cell that the data doesn't reach counts as empty, like any negative id. Id 0 is a real
        // tile.
        const tileId = this.layer.data[cell] ?? -1;
        if (tileId < 0 || this.#takenOut.has(cell)) continue;
        const region = this.regionOf(cell);
        let part = chunk.get(region);
        if (!part) {
          part = new ChunkPart(
            scene,
            textures,
            column * grid.chunkWidth,
            row * grid.chunkHeight,
            this.#depth,
          );
          chunk.set(region, part);
        }
        this.#drawCell(part, tileId, (x - firstX) * map.tileWidth, (y - firstY) * map.tileHeight);
      }
    }
    // `alphaOf` reads what `setRoofAlpha` stored, so a roof that has already faded doesn't flash
    // up when its chunk is built.
    for (const [region, part] of chunk) part.finish(this.alphaOf(region));
    // A chunk without tiles is stored too, as an empty map. `hasChunk` is then true and nobody
    // needs to build it again.
    this.#chunks.set(row * grid.columns + column, chunk);
  }

  /** Hides what is out of view and drops what is far from it. */
  follow(window: ChunkWindow, keptDistance: number): void {
    const { columns } = this.#source.grid;
    for (const [key, chunk] of this.#chunks) {
      const distance = distanceFrom(window, key % columns, Math.floor(key / columns));
      // Chunks at a distance from 1 to `keptDistance` are only hidden, so coming back to them
      // needs no painting. Deleting the current entry of a Map while looping over it is allowed.
      if (distance > keptDistance) this.#dropChunk(key, chunk);
      else for (const part of chunk.values()) part.setVisible(distance === 0);
    }
  }

  animate(): void {
    for (const chunk of this.#chunks.values()) for (const part of chunk.values()) part.animate();
  }

  /** Leaves a cell to be drawn by somebody else. */
  takeOut(cell: number): void {
    if (this.#takenOut.has(cell)) return;
    this.#takenOut.add(cell);
    const { map, chunkCells, grid } = this.#source;
    const column = Math.floor((cell % map.width) / chunkCells.across);
    const row = Math.floor(Math.floor(cell / map.width) / chunkCells.along);
    const chunk = this.#chunks.get(row * grid.columns + column);
    if (!chunk) return;
    // The old parts have to go first. `buildChunk` stores the new chunk under the same key, and
    // nothing would then be left to destroy the old ones by.
    this.#dropChunk(row * grid.columns + column, chunk);
    this.buildChunk(column, row);
  }

  regionOf(cell: number): number {
    const region = this.#source.map.regions[cell] ?? NO_ROOF;
    return this.#roofRegions.has(region) ? region : NO_ROOF;
  }

  alphaOf(region: number): number {
    return this.#roofAlphas.get(region) ?? this.layer.opacity;
  }

  setRoofAlpha(region: number, alpha: number): void {
    // Stored even if no chunk shows the region yet, for the chunks that are built later.
    this.#roofAlphas.set(region, alpha);
    for (const chunk of this.#chunks.values()) chunk.get(region)?.setAlpha(alpha);
  }

  destroy(): void {
    for (const [key, chunk] of this.#chunks) this.#dropChunk(key, chunk);
  }

  #drawCell(part: ChunkPart, tileId: number, x: number, y: number): void {
    const { painter, animations } = this.#source;
    const tile = painter.tile(tileId);
    if (!tile) return;
    const motion = animations.motionOf(tile);
    if (motion && animations.textureKey) part.addAnimated(animations.textureKey, motion, x, y);
    else painter.drawTile(part.context, tile, x, y);
  }

  #dropChunk(key: number, chunk: Chunk): void {
    for (const part of chunk.values()) part.destroy();
    this.#chunks.delete(key);
  }
}
