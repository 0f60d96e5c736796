import type { GameMap } from "@halvane/shared/model/maps";

export const MIN_ZOOM = 0.125;
export const MAX_ZOOM = 5;
export const ZOOM_STEP = 0.125;

const MAX_FITTED_ZOOM = 3;
/** The total margin on both sides of a fitted map. */
const FIT_MARGIN = 48;
/** One notch of the wheel multiplies or divides the zoom by this factor. */
const WHEEL_FACTOR = 1.2;
/** Pixels of trackpad scrolling that count as one notch. */
const NOTCH_PX = 50;
/**
 * Pixels of a pinch that count as one notch. Browsers report a pinch as a wheel with Control. With this value, the
 * map follows the fingers.
 */
const PINCHED_NOTCH_PX = 18;
/** After a longer pause, the next wheel event starts a new turn. */
export const LONGEST_PAUSE_MS = 150;

export function clampZoom(zoom: number): number {
  return Math.min(MAX_ZOOM, Math.max(MIN_ZOOM, zoom));
}

/** The largest zoom, in whole steps, that shows the whole map. */
export function fittingZoom(
  map: Pick<GameMap, "width" | "height" | "tileWidth" | "tileHeight">,
  viewWidth: number,
  viewHeight: number,
): number {
  const available = Math.min(
    (viewWidth - FIT_MARGIN) / (map.width * map.tileWidth),
    (viewHeight - FIT_MARGIN) / (map.height * map.tileHeight),
  );
  return Math.min(MAX_FITTED_ZOOM, Math.max(MIN_ZOOM, Math.floor(available / ZOOM_STEP) * ZOOM_STEP));
}

/** The zoom after one notch of the wheel. It changes by a factor, but by at least one step. */
export function zoomAfterWheel(zoom: number, towards: "in" | "out"): number {
  const wanted = towards === "in" ? zoom * WHEEL_FACTOR : zoom / WHEEL_FACTOR;
  const rounded = Math.round(wanted / ZOOM_STEP) * ZOOM_STEP;
  const step = towards === "in" ? ZOOM_STEP : -ZOOM_STEP;
  return clampZoom(rounded === zoom ? zoom + step : rounded);
}

/**
 * Returns a function that tells whether a wheel or trackpad event should zoom by one step. The first event of a turn
 * does, and after that, one event per notch. A pinch doesn't zoom at its first event.
 */
export function countNotches(): (event: Pick<WheelEvent, "deltaY" | "timeStamp" | "ctrlKey">) => boolean {
  let turned = 0;
  let lastAt = Number.NEGATIVE_INFINITY;
  return ({ deltaY, timeStamp, ctrlKey }) => {
    const goesOn = timeStamp - lastAt < LONGEST_PAUSE_MS && turned * deltaY >= 0;
    lastAt = timeStamp;
    turned = goesOn ? turned + deltaY : deltaY;
    const notch = ctrlKey ? PINCHED_NOTCH_PX : goesOn ? NOTCH_PX : 0;
    if (Math.abs(turned) < notch) return false;
    turned = 0;
    return true;
  };
}
