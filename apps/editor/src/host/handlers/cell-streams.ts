import type { CellsAhead, OpenedProject } from "../../bridge/operations";
import { nameCells } from "../../bridge/packed-cells";
import type { OnCells } from "../files/large-json";
import { CellQueue } from "./cell-queue";

/** Streams the cells of a project's large maps to the page while the host still reads other maps. */
export class CellStreams {
  /** The queues by the `opening` of the page's requests, see `HalvaneBridge`. */
  readonly #queues = new Map<string, CellQueue>();

  async take(opening: string): Promise<CellsAhead | null> {
    const queue = this.#queues.get(opening) ?? new CellQueue();
    this.#queues.set(opening, queue);
    let cells: CellsAhead | null = null;
    try {
      cells = await queue.take();
    } finally {
      if (!cells) this.#queues.delete(opening);
    }
    return cells;
  }

  /**
   * Drops the cells of all other openings once a project is open: they are no longer needed and would fill the
   * memory.
   */
  cancelOthers(opening?: string): void {
    for (const [name, queue] of this.#queues) if (name !== opening) queue.abandon();
  }

  /**
   * Opens a project. In the result, names replace the cells of large maps, and the page requests these cells
   * separately.
   */
  async stream<Opened extends Pick<OpenedProject, "bundle"> | null>(
    opening: string | undefined,
    open: (onCells?: OnCells) => Promise<Opened>,
  ): Promise<Opened> {
    const cells = this.#queues.get(opening ?? "");
    if (!cells) return open();
    const add = (list: Parameters<OnCells>[0]) => cells.add(list);
    try {
      const opened = await open(add);
      return opened && { ...opened, bundle: { ...opened.bundle, maps: nameCells(opened.bundle.maps, add) } };
    } finally {
      cells.end();
    }
  }
}
