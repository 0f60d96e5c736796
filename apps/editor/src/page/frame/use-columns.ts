import { type RefObject, useLayoutEffect, useState } from "react";

/** As many columns of the given width as a container has room for. */
export function useColumns(container: RefObject<HTMLElement | null>, width: number, least = 1): number {
  const [columns, setColumns] = useState(least);
  useLayoutEffect(() => {
    const element = container.current!;
    const observer = new ResizeObserver(() => {
      setColumns(Math.max(least, Math.floor(element.clientWidth / width)));
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [container, width, least]);
  return columns;
}
