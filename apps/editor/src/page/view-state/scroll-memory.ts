import { type RefObject, useLayoutEffect } from "react";
import { createViewState } from "./create-view-state";

const useScrollPositions = createViewState<Record<string, { left: number; top: number }>>({});

/** The saved scroll position of this name, for the `initialOffset` of a virtual list. */
export const scrollTopOf = (name: string) => useScrollPositions.getState()[name]?.top ?? 0;

/**
 * Restores the scroll position that the element had when it was last shown under this name. Lists call it before the
 * effect that scrolls to their selected entry, so that a new selection is always visible. Without a name, nothing is
 * saved.
 */
export function useScrollMemory(scroller: RefObject<HTMLElement | null>, name: string | undefined): void {
  useLayoutEffect(() => {
    const element = scroller.current;
    if (!element || !name) return;
    const { left, top } = useScrollPositions.getState()[name] ?? { left: 0, top: 0 };
    element.scrollTo({ left, top, behavior: "instant" });
    const remember = () =>
      useScrollPositions.setState({ [name]: { left: element.scrollLeft, top: element.scrollTop } });
    element.addEventListener("scroll", remember, { passive: true });
    return () => element.removeEventListener("scroll", remember);
  }, [scroller, name]);
}
