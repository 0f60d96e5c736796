import { type RefObject, useLayoutEffect, useRef } from "react";

/** The middle of the view as a fraction of the content's width and height, with that size. */
function middleIn(content: Element) {
  const view = content.parentElement!.getBoundingClientRect();
  const { left, top, width, height } = content.getBoundingClientRect();
  const x = (view.left + view.width / 2 - left) / width;
  const y = (view.top + view.height / 2 - top) / height;
  return { x, y, width, height };
}

/** Keeps the middle of a scrolled view in place while its content is zoomed. `centered` starts in the middle of the content. */
export function useKeptMiddle(content: RefObject<HTMLElement | null>, zoom: number, centered = false): void {
  const seen = useRef(centered ? { zoom: 0, x: 0.5, y: 0.5 } : undefined);
  useLayoutEffect(() => {
    const shown = content.current!;
    const view = shown.parentElement!;
    const remember = () => {
      seen.current = { zoom, ...middleIn(shown) };
    };
    if (seen.current && seen.current.zoom !== zoom) {
      const { x, y, width, height } = middleIn(shown);
      view.scrollBy((seen.current.x - x) * width, (seen.current.y - y) * height);
    }
    remember();
    view.addEventListener("scroll", remember);
    return () => view.removeEventListener("scroll", remember);
  });
}
