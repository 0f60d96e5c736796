import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { LISTS_AHEAD, type ListAhead, type OpenedProject } from "../../bridge/operations";
import type { OnListRead } from "../project/read-project";

type Records = ProjectBundle[ListAhead];

/** Brings the long lists of a project to the page while the host still reads the others. */
export class ListsAhead {
  readonly #waiting = new Map<string, (records: Records | null) => void>();

  take(opening: string, list: ListAhead): Promise<Records | null> {
    return new Promise((resolve) => this.#waiting.set(keyOf(opening, list), resolve));
  }

  /** Runs an opening; its answer lacks the lists that the page has already. */
  async during<Opened extends OpenedProject | null>(
    opening: string | undefined,
    open: (onListRead: OnListRead) => Promise<Opened>,
  ): Promise<Opened> {
    if (opening === undefined) return open(() => {});
    const sent = new Map<unknown, Records>();
    try {
      const opened = await open((list, records) => {
        if (this.#answer(opening, list, records)) sent.set(list, records);
      });
      if (!opened) return opened;
      const rest = Object.entries(opened.bundle).filter(([list, records]) => sent.get(list) !== records);
      return { ...opened, bundle: Object.fromEntries(rest) };
    } finally {
      for (const list of LISTS_AHEAD) this.#answer(opening, list, null);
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
