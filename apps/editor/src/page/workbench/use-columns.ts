import { type RefObject, useLayoutEffect, useState } from "react";

/** The number of columns of this width that fit into an element. */
export const columnsIn = (element: HTMLElement, width: number, least = 1) =>
  Math.max(least, Math.floor(element.clientWidth / width));

/** `columnsIn` as a hook that updates when the container's width changes. */
export function useColumns(container: RefObject<HTMLElement | null>, width: number, least = 1): number {
  const [columns, setColumns] = useState(least);
  useLayoutEffect(() => {
    const element = container.current!;
    const count = () => setColumns(columnsIn(element, width, least));
    // Counts at once, because the `ResizeObserver` would only update the columns after the first paint.
    count();
    const observer = new ResizeObserver(count);
    observer.observe(element);
    return () => observer.disconnect();
  }, [container, width, least]);
  return columns;
}
