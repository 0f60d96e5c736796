import { countNotches } from "../map/view/zoom";

/** The limits of a zoom slider. */
interface ZoomRange {
  min: number;
  max: number;
  step: number;
}

/**
 * Returns a ref for a view that zooms with Ctrl+wheel or a pinch, as the map does. Otherwise, these would zoom the
 * whole window.
 */
export function zoomByWheel({ min, max, step }: ZoomRange, get: () => number, set: (zoom: number) => void) {
  return (view: HTMLElement | null) => {
    const isNotch = countNotches();
    const turn = (event: WheelEvent) => {
      if (!event.ctrlKey && !event.metaKey) return;
      event.preventDefault();
      if (isNotch(event)) set(Math.min(max, Math.max(min, get() + (event.deltaY < 0 ? step : -step))));
    };
    view?.addEventListener("wheel", turn, { passive: false });
    return () => view?.removeEventListener("wheel", turn);
  };
}
