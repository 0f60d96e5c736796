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
  /** The place of the chosen one; -1 without any. */
  chosen: number;
  columns?: number;
  onChoose: (id: string) => void;
}

const typedName = new TypedName();

/**
 * The attributes of a long list in which one entry is chosen, and those of its entries below. The list itself has the
 * focus, so that Tab leads past it and no entry that scrolls away takes it along.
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
