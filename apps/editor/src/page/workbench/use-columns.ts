import { type RefObject, useLayoutEffect, useState } from "react";

/** As many columns of the given width as an element has room for. */
export const columnsIn = (element: HTMLElement, width: number, least = 1) =>
  Math.max(least, Math.floor(element.clientWidth / width));

/** The same, kept up to date while the container's width changes. */
export function useColumns(container: RefObject<HTMLElement | null>, width: number, least = 1): number {
  const [columns, setColumns] = useState(least);
  useLayoutEffect(() => {
    const element = container.current!;
    const count = () => setColumns(columnsIn(element, width, least));
    // The observer reports the first size too, but only after a paint.
    count();
    const observer = new ResizeObserver(count);
    observer.observe(element);
    return () => observer.disconnect();
  }, [container, width, least]);
  return columns;
}
