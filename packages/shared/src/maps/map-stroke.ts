import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { type CollisionEdit, editsOnMap, type RegionEdit, type TileEdit } from "./cell-edits";
import { boundRegion, type Cell, copyCells, EMPTY_TILE, mapIndex, NO_REGION } from "./cells";
import { type CellRange, recordCopy } from "./copied-cells";
import { type CellRect, regionFromCorners } from "./map-points";
import { retileCellsInPlace } from "./terrain/contour-retiling";

/**
 * Edits a map during a brush stroke. Copying the cells of a large map takes much longer than a frame, so each list is
 * copied once per stroke and then edited in place. The original map doesn't change. When the stroke ends, replace the
 * original with `map`, and don't use the stroke again. Each method returns the area to redraw, or undefined if it
 * wrote no cells. Cells outside the map are skipped.
 */
export class MapStroke {
  #map: GameMap;
  readonly #tileset: Tileset | undefined;
  readonly #copiedLayers = new Set<string>();
  readonly #written = new Map<readonly unknown[], CellRange>();
  #collision: boolean[] | undefined;
  #regions: number[] | undefined;

  /** If a tileset is given, painted cells and their neighbors get its edges between materials. */
  constructor(start: GameMap, tileset?: Tileset) {
    this.#map = start;
    this.#tileset = tileset;
  }

  /**
   * The edited map. It becomes a new object each time a list is copied. Between copies, its cells change in place.
   */
  get map(): GameMap {
    return this.#map;
  }

  paintTiles(layerId: string, edits: readonly TileEdit[]): CellRect | undefined {
    const cells = editsOnMap(this.#map, edits);
    const data = cells.length > 0 ? this.#tilesOf(layerId) : undefined;
    if (!data) return undefined;
    const tileset = this.#tileset;
    const area = this.#write(data, cells, ({ tileId }) => tileId, tileset ? 1 : 0);
    if (tileset) for (const cell of cells) retileCellsInPlace(data, this.#map, tileset, cell);
    return area;
  }

  paintCollision(edits: readonly CollisionEdit[]): CellRect | undefined {
    const cells = editsOnMap(this.#map, edits);
    if (cells.length === 0) return undefined;
    if (!this.#collision) {
      this.#collision = this.#copyOf(this.#map.collision, false);
      this.#map = { ...this.#map, collision: this.#collision };
    }
    return this.#write(this.#collision, cells, ({ blocked }) => blocked);
  }

  paintRegions(edits: readonly RegionEdit[]): CellRect | undefined {
    const cells = editsOnMap(this.#map, edits);
    if (cells.length === 0) return undefined;
    if (!this.#regions) {
      this.#regions = this.#copyOf(this.#map.regions, NO_REGION);
      this.#map = { ...this.#map, regions: this.#regions };
    }
    return this.#write(this.#regions, cells, ({ regionId }) => boundRegion(regionId));
  }

  get #cellCount(): number {
    return this.#map.width * this.#map.height;
  }

  /** The stroke's copy of a layer's cells. Undefined if the layer is locked or missing. */
  #tilesOf(layerId: string): number[] | undefined {
    const layer = this.#map.layers.find((candidate) => candidate.id === layerId);
    if (!layer || layer.locked) return undefined;
    if (this.#copiedLayers.has(layerId)) return layer.data;
    const data = this.#copyOf(layer.data, EMPTY_TILE);
    const layers = this.#map.layers.map((candidate) =>
      candidate === layer ? { ...layer, data } : candidate,
    );
    this.#map = { ...this.#map, layers };
    this.#copiedLayers.add(layerId);
    return data;
  }

  #copyOf<T>(cells: readonly T[], empty: T): T[] {
    const copy = copyCells(cells, this.#cellCount, empty);
    const written = { start: copy.length, end: 0 };
    this.#written.set(copy, written);
    recordCopy(copy, cells, written);
    return copy;
  }

  /**
   * Writes the cells and returns the area that can change. Edges between materials reach one cell further than the
   * edits.
   */
  #write<E extends Cell, T>(cells: T[], edits: readonly E[], valueFor: (edit: E) => T, reach = 0): CellRect {
    for (const edit of edits) cells[mapIndex(this.#map, edit.x, edit.y)] = valueFor(edit);
    const columns = edits.map(({ x }) => x);
    const rows = edits.map(({ y }) => y);
    const { width, height } = this.#map;
    const left = Math.max(0, Math.min(...columns) - reach);
    const top = Math.max(0, Math.min(...rows) - reach);
    const right = Math.min(width - 1, Math.max(...columns) + reach);
    const bottom = Math.min(height - 1, Math.max(...rows) + reach);
    const written = this.#written.get(cells)!;
    written.start = Math.min(written.start, mapIndex(this.#map, left, top));
    written.end = Math.max(written.end, mapIndex(this.#map, right, bottom) + 1);
    return regionFromCorners(left, top, right, bottom);
  }
}
