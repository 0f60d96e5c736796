import { flushSync } from "react-dom";
import { countNotches } from "../map/view/zoom";
import { holdPoint } from "./hold-point";

/** The limits of a zoom slider. */
interface ZoomRange {
  min: number;
  max: number;
  step: number;
}

/**
 * Returns a ref for a view that zooms around the pointer with Ctrl+wheel or a pinch, as the map does. Otherwise, these
 * would zoom the whole window.
 */
export function zoomByWheel({ min, max, step }: ZoomRange, get: () => number, set: (zoom: number) => void) {
  return (view: HTMLElement | null) => {
    if (!view) return undefined;
    const isNotch = countNotches();
    const turn = (event: WheelEvent) => {
      if (!event.ctrlKey && !event.metaKey) return;
      event.preventDefault();
      if (!isNotch(event)) return;
      const zoom = Math.min(max, Math.max(min, get() + (event.deltaY < 0 ? step : -step)));
      holdPoint(view, view.firstElementChild ?? view, event, () => flushSync(() => set(zoom)));
    };
    view.addEventListener("wheel", turn, { passive: false });
    return () => view.removeEventListener("wheel", turn);
  };
}
