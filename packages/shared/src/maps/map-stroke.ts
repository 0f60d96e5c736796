import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import type { CollisionEdit, RegionEdit, TileEdit } from "./cell-edits";
import { boundRegion, type Cell, copyCells, EMPTY_TILE, mapIndex, NO_REGION } from "./cells";
import { type CellRange, noteCopy } from "./copied-cells";
import type { CellRect } from "./map-points";
import { retileCellsInPlace } from "./terrain/contour-retiling";

/**
 * A map while the author drags a brush over it. Copying the cells of a large map takes far longer than a
 * frame, so each list is copied once in a stroke and then painted in place. The map the stroke began with
 * stays as it was; when the stroke ends, `map` takes its place and the stroke must not be used again.
 *
 * Each operation answers the area to redraw, or nothing when it changed nothing. Cells off the map are
 * skipped.
 */
export class MapStroke {
  #map: GameMap;
  readonly #tileset: Tileset | undefined;
  readonly #copiedLayers = new Set<string>();
  readonly #written = new Map<readonly unknown[], CellRange>();
  #collision: boolean[] | undefined;
  #regions: number[] | undefined;

  readonly #copy: typeof copyCells;

  /**
   * With a tileset, painted cells and their neighbours take the edges that it draws between materials.
   * `copy` may hand out copies that were made beforehand.
   */
  constructor(start: GameMap, tileset?: Tileset, copy = copyCells) {
    this.#map = start;
    this.#tileset = tileset;
    this.#copy = copy;
  }

  /** A new record whenever a further list has been copied; otherwise the same one, with new cells. */
  get map(): GameMap {
    return this.#map;
  }

  paintTiles(layerId: string, edits: readonly TileEdit[]): CellRect | undefined {
    const area = this.#areaOf(edits);
    const data = area && this.#tilesOf(layerId);
    if (!data) return undefined;
    this.#write(data, area, edits, (edit) => edit.tileId);
    if (!this.#tileset) return area;
    retileCellsInPlace(data, this.#map, this.#tileset, area);
    const retiled = this.#widen(area);
    this.#noteWritten(data, retiled);
    return retiled;
  }

  paintCollision(edits: readonly CollisionEdit[]): CellRect | undefined {
    const area = this.#areaOf(edits);
    if (!area) return undefined;
    if (!this.#collision) {
      this.#collision = this.#copyOf(this.#map.collision, false);
      this.#map = { ...this.#map, collision: this.#collision };
    }
    this.#write(this.#collision, area, edits, (edit) => edit.blocked);
    return area;
  }

  paintRegions(edits: readonly RegionEdit[]): CellRect | undefined {
    const area = this.#areaOf(edits);
    if (!area) return undefined;
    if (!this.#regions) {
      this.#regions = this.#copyOf(this.#map.regions, NO_REGION);
      this.#map = { ...this.#map, regions: this.#regions };
    }
    this.#write(this.#regions, area, edits, (edit) => boundRegion(edit.regionId));
    return area;
  }

  get #cellCount(): number {
    return this.#map.width * this.#map.height;
  }

  /** The layer's own copy of its cells, or nothing when it is locked or missing. */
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
    const copy = this.#copy(cells, this.#cellCount, empty);
    const written = { start: copy.length, end: 0 };
    this.#written.set(copy, written);
    noteCopy(copy, cells, written);
    return copy;
  }

  #noteWritten(cells: readonly unknown[], { x, y, width, height }: CellRect): void {
    const written = this.#written.get(cells)!;
    written.start = Math.min(written.start, mapIndex(this.#map, x, y));
    written.end = Math.max(written.end, mapIndex(this.#map, x + width - 1, y + height - 1) + 1);
  }

  #write<E extends Cell, T>(cells: T[], area: CellRect, edits: readonly E[], valueFor: (edit: E) => T): void {
    this.#noteWritten(cells, area);
    for (const edit of edits) {
      const index = mapIndex(this.#map, edit.x, edit.y);
      if (index >= 0) cells[index] = valueFor(edit);
    }
  }

  #areaOf(edits: readonly Cell[]): CellRect | undefined {
    const cells = edits.filter((edit) => mapIndex(this.#map, edit.x, edit.y) >= 0);
    const first = cells[0];
    if (!first) return undefined;
    let { x: left, y: top } = first;
    let { x: right, y: bottom } = first;
    for (const { x, y } of cells) {
      left = Math.min(left, x);
      right = Math.max(right, x);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y);
    }
    return { x: left, y: top, width: right - left + 1, height: bottom - top + 1 };
  }

  /** Re-tiling reaches one cell further than the painted area. */
  #widen(area: CellRect): CellRect {
    const x = Math.max(0, area.x - 1);
    const y = Math.max(0, area.y - 1);
    return {
      x,
      y,
      width: Math.min(this.#map.width, area.x + area.width + 1) - x,
      height: Math.min(this.#map.height, area.y + area.height + 1) - y,
    };
  }
}
