import { type RefObject, useEffect, useLayoutEffect } from "react";
import { textSearch } from "../form/plain-letters";
import { createViewState } from "./create-view-state";
import { useScrollMemory } from "./scroll-memory";

type Selected = string | number | undefined;

const useSelections = createViewState<Record<string, Selected>>({});

/**
 * Restores a list's scroll position as `useScrollMemory` does. Where another entry is selected than when the list was last
 * shown under this name, `show` scrolls to it.
 */
export function useListMemory(
  list: RefObject<HTMLElement | null>,
  name: string,
  selected: Selected,
  show: (list: HTMLElement) => void,
): void {
  useScrollMemory(list, name);
  useLayoutEffect(() => {
    const isNew = useSelections.getState()[name] !== selected;
    useSelections.setState({ [name]: selected });
    if (isNew && list.current) show(list.current);
  }, [list, name, selected]);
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
