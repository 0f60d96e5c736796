/*
 * Paints several tile layers into shared chunk pictures, band by band from the bottom up. For each
 * cell it puts still tiles that lie over an animated one on a higher level of the chunk's part,
 * which keeps the order of the layers. A changed tile is recorded for its cell and the chunk
 * around it is built again. Changes and roof opacities outlive the chunks, so every later build
 * takes them into account.
 */
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import type { TileInPlay } from "../../core/tileset-in-play";
import type { ChunkTextures } from "./chunk-textures";
import { type ChunkGrid, type ChunkWindow, distanceFrom } from "./chunk-window";
import type { TileAnimations } from "./tile-animations";
import { type ChunkGeometry, ChunkPart } from "./tile-chunk";
import type { TilePainter } from "./tile-painter";

const NO_ROOF = 0;

export interface ChunkSource {
  scene: Phaser.Scene;
  map: GameMap;
  painter: TilePainter;
  animations: TileAnimations;
  textures: ChunkTextures;
  grid: ChunkGrid;
  geometry: ChunkGeometry;
}

/** A cell that an event has changed. */
interface ChangedTile {
  /**
   * Compared by reference, so it has to be the very object that the bands contain.
   */
  layer: TileLayer;
  /** If undefined, the cell is empty. */
  tile: TileInPlay | undefined;
  /**
   * In the scene's time. It is passed on as the start of the tile's animation; unchanged tiles
   * have no start of their own.
   */
  changedAt: number;
}

export interface PlaneContent {
  depth: number;
  /** From bottom to top. Within a band, the latest change is on top. */
  bands: readonly (readonly TileLayer[])[];
  /** Only for a foreground layer: the regions whose cells fade separately. */
  roofRegions?: ReadonlySet<number>;
}

/** Roof region → its part of the chunk. Cells without a roof are in part 0. */
type Chunk = Map<number, ChunkPart>;

/** Draws adjacent layers as one, chunk by chunk, as the camera comes near. */
export class TilePlane {
  readonly #source: ChunkSource;
  readonly #content: PlaneContent;
  readonly #roofAlphas = new Map<number, number>();
  readonly #chunks = new Map<number, Chunk>();
  /**
   * Cell index → its changes, oldest first, with at most one for each layer.
   */
  readonly #changes = new Map<number, ChangedTile[]>();

  constructor(source: ChunkSource, content: PlaneContent) {
    this.#source = source;
    this.#content = content;
  }

  layer(layerId: string): TileLayer | undefined {
    return this.#content.bands.flat().find(({ id }) => id === layerId);
  }

  hasChunk(column: number, row: number): boolean {
    return this.#chunks.has(row * this.#source.grid.columns + column);
  }

  buildChunk(column: number, row: number): void {
    const chunk: Chunk = new Map();
    const { map, geometry, grid, animations, scene } = this.#source;
    const firstX = column * geometry.across;
    const firstY = row * geometry.along;
    const endX = Math.min(map.width, firstX + geometry.across);
    const endY = Math.min(map.height, firstY + geometry.along);
    for (let y = firstY; y < endY; y += 1) {
      for (let x = firstX; x < endX; x += 1) this.#drawCell(chunk, x, y, firstX, firstY);
    }
    const { now } = scene.time;
    for (const [region, part] of chunk) part.finish(this.alphaOf(region), animations.textureKey, now);
    this.#chunks.set(row * grid.columns + column, chunk);
  }

  /** Hides chunks outside the view and drops distant ones. */
  follow(window: ChunkWindow, keptDistance: number): void {
    const { columns } = this.#source.grid;
    for (const [key, chunk] of this.#chunks) {
      const distance = distanceFrom(window, key % columns, Math.floor(key / columns));
      if (distance > keptDistance) this.#dropChunk(key, chunk);
      else for (const part of chunk.values()) part.setVisible(distance === 0);
    }
  }

  /** `moved`: an animated tile has changed its frame. */
  animate(now: number, moved: boolean): void {
    // Changed tiles have their own start times, so they may need a new frame even when `moved` is
    // false. A single change anywhere is enough to go through all chunks.
    if (!moved && this.#changes.size === 0) return;
    for (const chunk of this.#chunks.values()) for (const part of chunk.values()) part.animate(now);
  }

  changeTile(layer: TileLayer, x: number, y: number, tile: TileInPlay | undefined): void {
    const { map, geometry, grid, scene } = this.#source;
    const cell = y * map.width + x;
    // A layer's earlier change is taken out and the new one goes to the end, which puts it on top
    // of its band. Changing layers A, B and then A again leaves B, A.
    const others = (this.#changes.get(cell) ?? []).filter((change) => change.layer !== layer);
    this.#changes.set(cell, [...others, { layer, tile, changedAt: scene.time.now }]);
    const column = Math.floor(x / geometry.across);
    const row = Math.floor(y / geometry.along);
    const chunk = this.#chunks.get(row * grid.columns + column);
    // A chunk that isn't built needs nothing now, because `#drawCell` will find the change when it
    // is.
    if (!chunk) return;
    this.#dropChunk(row * grid.columns + column, chunk);
    this.buildChunk(column, row);
  }

  /** Fades a roof between its own opacity (`amount` 0) and `opacity` (`amount` 1). */
  fadeRoof(region: number, amount: number, opacity: number): void {
    if (!this.#content.roofRegions?.has(region)) return;
    const own = this.#opacity();
    // With an own opacity of 0.8, an `opacity` of 0.2 and an `amount` of 0.5, the roof gets 0.8 +
    // (0.2 - 0.8) * 0.5 = 0.5.
    this.#roofAlphas.set(region, own + (opacity - own) * amount);
    for (const chunk of this.#chunks.values()) chunk.get(region)?.setAlpha(this.alphaOf(region));
  }

  alphaOf(region: number): number {
    return this.#roofAlphas.get(region) ?? this.#opacity();
  }

  dropChunks(): void {
    for (const [key, chunk] of this.#chunks) this.#dropChunk(key, chunk);
  }

  #drawCell(chunk: Chunk, x: number, y: number, firstX: number, firstY: number): void {
    const { map, painter, animations, geometry } = this.#source;
    const cell = y * map.width + x;
    const changes = this.#changes.get(cell);
    // Counts in full chunk rows, even where the map's edge cuts the chunk short. With 16 cells
    // across and a chunk starting at x 16, y 0, the cell at x 18, y 2 is number 2 * 16 + 2 = 34.
    const chunkCell = (y - firstY) * geometry.across + x - firstX;
    const left = (x - firstX) * map.tileWidth;
    const top = (y - firstY) * map.tileHeight;
    // Both start anew for each cell. A still tile, an animated one and another still one get
    // levels 0, 0 and 1. Without the step up, the last tile would be painted into the same picture
    // as the first, although an animated tile lies between them.
    let level = 0;
    let overAnimated = false;
    const draw = (tile: TileInPlay, { opacity }: TileLayer, startedAt?: number) => {
      const part = this.#partAt(chunk, cell, firstX, firstY);
      const motion = animations.motionOf(tile);
      // A roof's opacity is set on its whole part by `alphaOf`. Painting its tiles with it as well
      // would apply it twice: 0.5 would look like 0.25.
      const ownOpacity = this.#content.roofRegions ? 1 : opacity;
      if (motion) {
        part.addAnimated(level, { x: left, y: top, opacity: ownOpacity, motion, startedAt });
      } else {
        if (overAnimated) level += 1;
        const context = part.contextAt(level, chunkCell);
        context.globalAlpha = ownOpacity;
        painter.drawTile(context, tile, left, top);
        // The same context is used for other cells, which must not inherit this opacity.
        context.globalAlpha = 1;
      }
      overAnimated = motion !== undefined;
    };
    for (const band of this.#content.bands) {
      for (const layer of band) {
        // A change replaces the layer's original tile in this cell, even if the change leaves the
        // cell empty.
        if (!layer.visible || changes?.some((change) => change.layer === layer)) continue;
        const tile = painter.tile(layer.data[cell] ?? -1);
        if (tile) draw(tile, layer);
      }
      // Changes come after the band's unchanged tiles, so a change in the band's lowest layer
      // covers the layers above it. The next band still covers them all.
      for (const { layer, tile, changedAt } of changes ?? []) {
        if (tile && band.includes(layer)) draw(tile, layer, changedAt);
      }
    }
  }

  #partAt(chunk: Chunk, cell: number, firstX: number, firstY: number): ChunkPart {
    const { map, scene, textures, geometry } = this.#source;
    const painted = map.regions[cell] ?? NO_ROOF;
    const region = this.#content.roofRegions?.has(painted) ? painted : NO_ROOF;
    let part = chunk.get(region);
    // Parts are made for the first tile that needs them, so a region without tiles in this chunk
    // has none.
    if (!part) {
      const place = { x: firstX * map.tileWidth, y: firstY * map.tileHeight, depth: this.#content.depth };
      part = new ChunkPart(scene, textures, geometry, place);
      chunk.set(region, part);
    }
    return part;
  }

  /** A roof layer's opacity applies to the whole roof; elsewhere it applies to each tile. */
  #opacity(): number {
    // The first layer of the lowest band speaks for the whole roof. On other planes the result is
    // 1, because the tiles are already painted with their layer's opacity.
    return this.#content.roofRegions ? (this.#content.bands[0]?.[0]?.opacity ?? 1) : 1;
  }

  #dropChunk(key: number, chunk: Chunk): void {
    for (const part of chunk.values()) part.destroy();
    this.#chunks.delete(key);
  }
}
