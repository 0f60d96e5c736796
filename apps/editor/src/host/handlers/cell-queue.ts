import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { encodeRuns } from "../../bridge/cell-runs";
import type { CellsAhead } from "../../bridge/operations";

/** A queue of the cells of a project's large maps: the page takes one list while the host reads the next. */
export class CellQueue {
  readonly #names = new Map<PackedCells, string>();
  readonly #waiting: PackedCells[] = [];
  #isWhole = false;
  #isAbandoned = false;
  #onChange = () => {};

  /** Adds cells to the queue and returns their name. Cells that were added before keep their name. */
  add(cells: PackedCells): string {
    const known = this.#names.get(cells);
    if (known !== undefined) return known;
    const name = crypto.randomUUID();
    this.#names.set(cells, name);
    if (!this.#isAbandoned) this.#waiting.push(cells);
    this.#onChange();
    return name;
  }

  end(): void {
    this.#isWhole = true;
    this.#onChange();
  }

  /** Ends the queue. Later and waiting calls of `take` fail. */
  abandon(): void {
    this.#isAbandoned = true;
    this.#waiting.length = 0;
    this.#onChange();
  }

  /** Returns the next cells, or null after the last ones. */
  async take(): Promise<CellsAhead | null> {
    while (this.#waiting.length === 0 && !this.#isWhole && !this.#isAbandoned) {
      await new Promise<void>((resolve) => {
        this.#onChange = resolve;
      });
    }
    if (this.#isAbandoned) throw new Error("Another project has been opened.");
    const cells = this.#waiting.shift();
    return cells ? { name: this.#names.get(cells)!, cells: encodeRuns(cells) } : null;
  }
}
