import { type RefObject, useLayoutEffect, useRef } from "react";
import { createViewState } from "./create-view-state";

interface Middle {
  zoom: number;
  /** Fractions of the content's width and height. */
  x: number;
  y: number;
}

const useMiddles = createViewState<Record<string, Middle>>({});

/** The middle of the view as a fraction of the content's size, together with that size. */
function middleIn(content: Element) {
  const view = content.parentElement!.getBoundingClientRect();
  const { left, top, width, height } = content.getBoundingClientRect();
  const x = (view.left + view.width / 2 - left) / width;
  const y = (view.top + view.height / 2 - top) / height;
  return { x, y, width, height };
}

function scrollToMiddle(content: Element, wanted: Pick<Middle, "x" | "y">): void {
  const { x, y, width, height } = middleIn(content);
  const view = content.parentElement!;
  // Rounded, because fractions would shift the content a little each time it is shown.
  const left = Math.round(view.scrollLeft + (wanted.x - x) * width);
  const top = Math.round(view.scrollTop + (wanted.y - y) * height);
  view.scrollTo({ left, top, behavior: "instant" });
}

const CENTER = { x: 0.5, y: 0.5 };

/**
 * Keeps the middle of a scrolled view in place while its content is zoomed, and restores it when content with this
 * name is shown again. With `centered`, the view starts in the middle of the content instead of the top.
 */
export function useKeptMiddle(
  content: RefObject<HTMLElement | null>,
  name: string,
  zoom: number,
  centered = false,
): void {
  const shownName = useRef<string>(undefined);
  useLayoutEffect(() => {
    const shown = content.current!;
    const view = shown.parentElement!;
    const left = useMiddles.getState()[name];
    const isOther = shownName.current !== name;
    shownName.current = name;
    if (left && (isOther || left.zoom !== zoom)) scrollToMiddle(shown, left);
    else if (isOther && centered) scrollToMiddle(shown, CENTER);
    else if (isOther) view.scrollTo({ left: 0, top: 0, behavior: "instant" });
    const remember = () => {
      const { x, y } = middleIn(shown);
      useMiddles.setState({ [name]: { zoom, x, y } });
    };
    remember();
    view.addEventListener("scroll", remember);
    return () => view.removeEventListener("scroll", remember);
  });
}
