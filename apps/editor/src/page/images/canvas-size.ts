import type { SheetSize } from "@halvane/shared/animation/sheet-grid";
import { type RefObject, useEffect, useState } from "react";

/** How many points the screen has for a pixel of the page: another number once the window has moved to another screen. */
export function useDensity(): number {
  const [density, setDensity] = useState(() => globalThis.devicePixelRatio);
  useEffect(() => followDensity(() => setDensity(window.devicePixelRatio)), []);
  return density;
}

/** On another screen the page may be as large as before: no resize tells of it. */
export function followDensity(onChange: () => void): () => void {
  let screen: MediaQueryList;
  const listen = () => {
    screen = matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
    screen.addEventListener("change", change, { once: true });
  };
  const change = () => {
    listen();
    onChange();
  };
  listen();
  return () => screen.removeEventListener("change", change);
}

/** In pixels of the page; 0 until it is laid out. */
export function useElementSize(element: RefObject<HTMLElement | null>): SheetSize {
  const [size, setSize] = useState<SheetSize>({ width: 0, height: 0 });
  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => {
      const { width, height } = entry!.contentRect;
      setSize({ width, height });
    });
    observer.observe(element.current!);
    return () => observer.disconnect();
  }, [element]);
  return size;
}

/**
 * Clears a canvas and gives it exactly the points that the screen has for it, so that none is left out or doubled.
 * `scale`: points for each unit that is drawn.
 */
export function clearedCanvas(canvas: HTMLCanvasElement, scale: number): CanvasRenderingContext2D {
  const { left, top, right, bottom } = canvas.getBoundingClientRect();
  const between = (start: number, end: number) =>
    Math.round(end * window.devicePixelRatio) - Math.round(start * window.devicePixelRatio);
  canvas.width = between(left, right);
  canvas.height = between(top, bottom);
  const context = canvas.getContext("2d")!;
  context.scale(scale, scale);
  return context;
}
