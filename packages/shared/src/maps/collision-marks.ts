import type { GameMap } from "../model/maps";
import { copyCells } from "./cells";
import { type CellRange, recordCopy } from "./copied-cells";

/** Changes a map's collision with copy-on-write: the list is copied at the first change. */
export class CollisionMarks {
  /** The map's own list until the first change. */
  cells: boolean[];
  readonly #map: GameMap;
  readonly #written: CellRange;

  constructor(map: GameMap) {
    this.cells = map.collision;
    this.#map = map;
    this.#written = { start: map.collision.length, end: 0 };
  }

  set(index: number, isClosed: boolean): void {
    if (this.cells[index] === isClosed) return;
    const { width, height, collision } = this.#map;
    if (this.cells === collision) {
      this.cells = copyCells(collision, width * height, false);
      recordCopy(this.cells, collision, this.#written);
    }
    this.cells[index] = isClosed;
    this.#written.start = Math.min(this.#written.start, index);
    this.#written.end = Math.max(this.#written.end, index + 1);
  }
}
