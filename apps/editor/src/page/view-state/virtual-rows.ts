import { useVirtualizer, type VirtualItem } from "@tanstack/react-virtual";
import { type RefObject, useEffect } from "react";
import { createViewState } from "./create-view-state";
import { useSelectionInSightOnResize } from "./list-memory";
import { scrollTopOf, useScrollMemory } from "./scroll-memory";

const useMeasuredRows = createViewState<Record<string, VirtualItem[]>>({});

type RowOptions = Omit<
  Parameters<typeof useVirtualizer<HTMLElement, HTMLElement>>[0],
  "getScrollElement" | "initialOffset" | "initialMeasurementsCache"
>;

/**
 * `useVirtualizer` with a saved scroll position and a selected row that stays visible when the list shrinks. The
 * measured row heights are saved too: without them, the same scroll position would show different rows.
 */
export function useVirtualRows(scroller: RefObject<HTMLElement | null>, name: string, options: RowOptions) {
  const rows = useVirtualizer<HTMLElement, HTMLElement>({
    ...options,
    getScrollElement: () => scroller.current,
    initialOffset: scrollTopOf(name),
    initialMeasurementsCache: useMeasuredRows.getState()[name] ?? [],
  });
  useScrollMemory(scroller, name);
  useSelectionInSightOnResize(scroller);
  useEffect(() => () => useMeasuredRows.setState({ [name]: rows.takeSnapshot() }), [name, rows]);
  return rows;
}

/**
 * Scrolls to a row. Brings a distant row to the top: after an import, the first new entry is selected, and the others
 * are below it.
 */
export function showRow(rows: ReturnType<typeof useVirtualRows>, row: number): void {
  const { startIndex = 0, endIndex = -1 } = rows.range ?? {};
  const isNear = row >= startIndex - 1 && row <= endIndex + 1;
  rows.scrollToIndex(row, { align: isNear ? "auto" : "start" });
}
