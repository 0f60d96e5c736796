import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type CellsAhead, LISTS_AHEAD, type ListAhead, type OpenedProject } from "../../bridge/operations";
import { nameCells } from "../../bridge/packed-cells";
import type { OnListRead } from "../project/read-project";
import { CellQueue } from "./cell-queue";

type Records = ProjectBundle[ListAhead];

/** Brings the long lists of a project to the page while the host still reads the others. */
export class ListsAhead {
  readonly #waiting = new Map<string, (records: Records | null) => void>();
  /** By opening. */
  readonly #cells = new Map<string, CellQueue>();

  take(opening: string, list: ListAhead): Promise<Records | null> {
    return new Promise((resolve) => this.#waiting.set(keyOf(opening, list), resolve));
  }

  async takeCells(opening: string): Promise<CellsAhead | null> {
    const queue = this.#cells.get(opening) ?? new CellQueue();
    this.#cells.set(opening, queue);
    let cells: CellsAhead | null = null;
    try {
      cells = await queue.take();
    } finally {
      if (!cells) this.#cells.delete(opening);
    }
    return cells;
  }

  /** For a project that is open now: nobody needs what is left of others, and it would fill the memory. */
  abandonOthers(opening?: string): void {
    for (const [name, queue] of this.#cells) if (name !== opening) queue.abandon();
  }

  /** Runs an opening; its answer lacks the lists that the page has already, and names the cells that it takes. */
  async during<Opened extends Pick<OpenedProject, "bundle"> | null>(
    opening: string | undefined,
    open: (onListRead: OnListRead) => Promise<Opened>,
  ): Promise<Opened> {
    if (opening === undefined) return open(() => {});
    const sent = new Map<unknown, Records>();
    const cells = this.#cells.get(opening);
    try {
      const opened = await open((list, records) => {
        if (list === "cells") cells?.add(records);
        else if (this.#answer(opening, list, records)) sent.set(list, records);
      });
      if (!opened) return opened;
      const rest = Object.entries(opened.bundle).filter(([list, records]) => sent.get(list) !== records);
      const maps = cells ? nameCells(opened.bundle.maps, (list) => cells.add(list)) : opened.bundle.maps;
      return { ...opened, bundle: { ...Object.fromEntries(rest), maps } };
    } finally {
      for (const list of LISTS_AHEAD) this.#answer(opening, list, null);
      cells?.end();
    }
  }

  #answer(opening: string, list: ListAhead, records: Records | null): boolean {
    const key = keyOf(opening, list);
    const answer = this.#waiting.get(key);
    this.#waiting.delete(key);
    answer?.(records);
    return answer !== undefined;
  }
}

const keyOf = (opening: string, list: ListAhead) => `${list} of ${opening}`;
