import type { KeyboardEvent, MouseEvent } from "react";
import { stepInList } from "./step-in-list";
import { TypedName } from "./typed-name";

interface Entry {
  id: string;
  name: string;
}

interface ListBox {
  label: string;
  entries: readonly Entry[];
  /** The index of the selected entry, or -1. */
  chosen: number;
  columns?: number;
  onChoose: (id: string) => void;
}

const typedName = new TypedName();

/**
 * Returns the attributes of a long list with one selected entry; `listBoxEntry` returns those of its entries. The
 * list itself has the focus, so that Tab moves past it and the focus isn't lost when an entry scrolls out of view.
 */
export function listBox({ label, entries, chosen, columns, onChoose }: ListBox) {
  return {
    role: "listbox",
    "aria-label": label,
    "aria-activedescendant": entries[chosen] && entryId(entries[chosen].id),
    tabIndex: 0,
    onKeyDown(event: KeyboardEvent) {
      const next =
        stepInList(event.key, chosen, entries.length, columns, rowsOnPage(event.currentTarget)) ??
        typedName.find(event, entries, chosen);
      if (next === undefined) return;
      event.preventDefault();
      onChoose(entries[next]!.id);
    },
  } as const;
}

export function listBoxEntry(id: string, isChosen: boolean, onChoose: (id: string) => void) {
  return {
    type: "button",
    role: "option",
    id: entryId(id),
    tabIndex: -1,
    "aria-selected": isChosen,
    onClick({ currentTarget }: MouseEvent) {
      onChoose(id);
      currentTarget.closest<HTMLElement>("[role=listbox]")?.focus({ preventScroll: true });
    },
  } as const;
}

function rowsOnPage(list: Element): number {
  const entryHeight = list.querySelector("[role=option]")?.clientHeight || list.clientHeight;
  return Math.max(1, Math.floor(list.clientHeight / entryHeight));
}

const entryId = (id: string) => `entry-${id}`;
