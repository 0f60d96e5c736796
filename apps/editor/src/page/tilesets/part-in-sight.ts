import { type RefObject, useLayoutEffect, useState } from "react";

/** A part of scrolled content, in pixels from the content's top left corner. */
export interface Part {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const NOTHING: Part = { left: 0, top: 0, right: 0, bottom: 0 };

/** The part ends at multiples of this, so that most scroll events don't change it. */
const STEP = 128;
/** The least distance between the visible part and the end of the returned one. */
const MARGIN = 64;

/** The part of the content that its scrolling parent shows, with a margin. */
function partInSight(content: Element): Part {
  const view = content.parentElement!.getBoundingClientRect();
  const { left, top } = content.getBoundingClientRect();
  const before = (edge: number) => Math.floor((edge - MARGIN) / STEP) * STEP;
  const after = (edge: number) => Math.ceil((edge + MARGIN) / STEP) * STEP;
  return {
    left: before(view.left - left),
    top: before(view.top - top),
    right: after(view.right - left),
    bottom: after(view.bottom - top),
  };
}

/** The visible part of large content, so that the rest needn't be rendered. Empty until the first layout. */
export function usePartInSight(content: RefObject<HTMLElement | null>): Part {
  const [part, setPart] = useState(NOTHING);
  const update = () => {
    const now = partInSight(content.current!);
    setPart((part) => (isSame(part, now) ? part : now));
  };
  // Runs after every render, because zooming and showing another sheet also scroll.
  useLayoutEffect(update);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `update` only reads the content, which stays the same.
  useLayoutEffect(() => {
    const view = content.current!.parentElement!;
    const observer = new ResizeObserver(update);
    observer.observe(view);
    view.addEventListener("scroll", update, { passive: true });
    return () => {
      observer.disconnect();
      view.removeEventListener("scroll", update);
    };
  }, [content]);
  return part;
}

const isSame = (one: Part, other: Part) =>
  one.left === other.left &&
  one.top === other.top &&
  one.right === other.right &&
  one.bottom === other.bottom;
