import { isMac } from "../../form/command-key";
import { LONGEST_PAUSE_MS } from "./zoom";

const isWindows = /^Win/.test(globalThis.navigator?.platform);

declare global {
  interface WheelEvent {
    /** What Chromium counts beside the pixels: 120 for each notch of a wheel. */
    readonly wheelDeltaX: number;
    readonly wheelDeltaY: number;
  }
}

type Turn = Pick<
  WheelEvent,
  "deltaX" | "deltaY" | "wheelDeltaX" | "wheelDeltaY" | "ctrlKey" | "metaKey" | "shiftKey" | "timeStamp"
>;

const lengthOf = (x: number, y: number) => Math.abs(x) + Math.abs(y);
const isWhole = (pixels: number) => Math.abs(pixels - Math.round(pixels)) < 0.001;

/**
 * Tells what moves the map, two fingers on a touchpad or a wheel with Shift, from what zooms it: a wheel, a pinch, and
 * fingers while Control or Command is held. A map glides on after the fingers have left it: a shortcut that is pressed
 * meanwhile doesn't zoom it.
 */
export function followTwoFingers(): (turn: Turn) => boolean {
  let movedAt = Number.NEGATIVE_INFINITY;
  return (turn) => {
    const { ctrlKey, metaKey, shiftKey, timeStamp } = turn;
    const pixels = lengthOf(turn.deltaX, turn.deltaY);
    const surplus = lengthOf(turn.wheelDeltaX, turn.wheelDeltaY) - pixels;
    // On Windows fingers are counted by pixels; elsewhere only they turn by parts of one, of the page's and the screen's.
    const areFingers = isWindows
      ? surplus > -2 && surplus < 0.1
      : isMac || !(isWhole(pixels) || isWhole(pixels * devicePixelRatio));
    // Browsers tell of it as of whole notches with Control.
    const isPinch = ctrlKey && surplus > 0.1;
    const glides = timeStamp - movedAt < LONGEST_PAUSE_MS && !isPinch;
    if (!glides && (ctrlKey || metaKey || !areFingers)) return shiftKey;
    movedAt = timeStamp;
    return true;
  };
}
