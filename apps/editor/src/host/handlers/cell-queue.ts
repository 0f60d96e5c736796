import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { shortened } from "../../bridge/cell-runs";
import type { CellsAhead } from "../../bridge/operations";

/** The cells of a project's large maps on their way to the page: it takes one list while the host reads the next. */
export class CellQueue {
  readonly #names = new Map<PackedCells, string>();
  readonly #waiting: PackedCells[] = [];
  #isWhole = false;
  #isAbandoned = false;
  #onChange = () => {};

  /** Cells that were added before keep their name. */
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

  /** Whoever takes from it hears that nothing more will come. */
  abandon(): void {
    this.#isAbandoned = true;
    this.#waiting.length = 0;
    this.#onChange();
  }

  /** Answers null behind the last ones. */
  async take(): Promise<CellsAhead | null> {
    while (this.#waiting.length === 0 && !this.#isWhole && !this.#isAbandoned) {
      await new Promise<void>((resolve) => {
        this.#onChange = resolve;
      });
    }
    if (this.#isAbandoned) throw new Error("Another project has been opened meanwhile.");
    const cells = this.#waiting.shift();
    return cells ? { name: this.#names.get(cells)!, cells: shortened(cells) } : null;
  }
}
