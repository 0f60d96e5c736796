import { type RefObject, useEffect, useLayoutEffect } from "react";
import { keepSelectedInSight } from "../form/keep-in-sight";
import { textSearch } from "../form/text-search";
import { createViewState } from "./create-view-state";
import { useScrollMemory } from "./scroll-memory";

type Selected = string | number | undefined;

const useSelections = createViewState<Record<string, Selected>>({});

/**
 * Scrolls to the selected entry of a list or canvas with `show`, if it's another one than when this name was last on show:
 * a new one, or one that was selected elsewhere. Where the author has scrolled away from it, the view stays there.
 */
export function useSelectionInSight(name: string, selected: Selected, show: () => void): void {
  useLayoutEffect(() => {
    const isNew = useSelections.getState()[name] !== selected;
    useSelections.setState({ [name]: selected });
    if (isNew && selected !== undefined) show();
  }, [name, selected]);
}

/** For an entry that the author presses in the list itself: the list doesn't scroll, so the entry stays under the pointer. */
export const selectInPlace = (name: string, selected: Selected) =>
  useSelections.setState({ [name]: selected });

/** `useScrollMemory` with `useSelectionInSight`. Lists that only build the rows in sight scroll with a `show` of their own. */
export function useListMemory(
  list: RefObject<HTMLElement | null>,
  name: string,
  selected: Selected,
  show = keepSelectedInSight,
): void {
  useScrollMemory(list, name);
  useSelectionInSight(name, selected, () => list.current && show(list.current));
}

interface Search {
  text: string;
  /** The selected entry; the search goes on while its name is changed. */
  selectedId?: string | undefined;
}

const useSearches = createViewState<Record<string, Search>>({});

/**
 * Restores the text that a list was searched for. The search ends when an entry is selected that the text doesn't find,
 * such as a new one.
 */
export function useListSearch(name: string, selected: { id: string; name: string } | undefined) {
  const { text, selectedId } = useSearches((searches) => searches[name]) ?? { text: "" };
  const id = selected?.id;
  const isOver = selected && id !== selectedId && !textSearch(text)(selected.name);
  const search = isOver ? "" : text;
  const setSearch = (typed: string) => useSearches.setState({ [name]: { text: typed, selectedId: id } });
  useEffect(() => {
    if (text && id !== selectedId) useSearches.setState({ [name]: { text: search, selectedId: id } });
  }, [name, text, search, id, selectedId]);
  return [search, setSearch] as const;
}
