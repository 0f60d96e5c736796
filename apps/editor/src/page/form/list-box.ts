import type { KeyboardEvent, MouseEvent, RefObject } from "react";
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
  /** Called when the author presses Enter. */
  onOpen?: () => void;
}

const typedName = new TypedName();

/**
 * Returns the attributes of a long list with one selected entry; `listBoxEntry` returns those of its entries. The
 * list itself has the focus, so that Tab moves past it and the focus isn't lost when an entry scrolls out of view.
 */
export function listBox({ label, entries, chosen, columns, onChoose, onOpen }: ListBox) {
  return {
    role: "listbox",
    "aria-label": label,
    "aria-activedescendant": entries[chosen] && entryId(entries[chosen].id),
    tabIndex: 0,
    onKeyDown(event: KeyboardEvent) {
      if (event.key === "Enter" && onOpen) {
        event.preventDefault();
        onOpen();
        return;
      }
      const next =
        stepInList(event.key, chosen, entries.length, columns, rowsOnPage(event.currentTarget)) ??
        typedName.find(event, entries, chosen);
      if (next === undefined) return;
      event.preventDefault();
      onChoose(entries[next]!.id);
    },
  } as const;
}

/**
 * Returns the key handler for a list's search field. Enter and the down arrow move to the list. If no match is
 * selected yet, they also select the first one.
 */
export function moveToList(
  { entries, chosen, onChoose }: Pick<ListBox, "entries" | "chosen" | "onChoose">,
  list: RefObject<HTMLElement | null>,
) {
  return (event: KeyboardEvent) => {
    const leaves = ["Enter", "ArrowDown"].includes(event.key) && !event.nativeEvent.isComposing;
    if (!leaves || !entries[0]) return;
    event.preventDefault();
    if (chosen < 0) onChoose(entries[0].id);
    list.current?.focus({ preventScroll: true });
  };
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
