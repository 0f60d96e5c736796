import { afterEach, expect, it, vi } from "vitest";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

/**
 * One wheel event from Chromium: the vertical pixels, `wheelDeltaY` with the opposite sign, the held key, and the pause
 * before the event.
 */
type Turn = [deltaY: number, counted: number, held?: "ctrlKey" | "metaKey" | "shiftKey", pause?: number];

const [WINDOWS, LINUX, MAC] = ["Win32", "Linux x86_64", "MacIntel"];
/** A movement of two fingers, and the momentum scrolling after they have left the touchpad. */
const WINDOWS_FLICK: Turn[] = [3, 48, 212, 9].map((pixels) => [pixels, pixels]);
const LINUX_FLICK: Turn[] = [
  [8.390625, 8],
  [212.4375, 212],
  [109.21875, 109],
  [54.789459228515625, 0],
];

const MOVES = true;
const ZOOMS = false;

// biome-ignore format: each case is a line
const CASES: [what: string, platform: string | undefined, ratio: number, turns: Turn[], does: boolean[]][] = [
  ["a two-finger scroll", WINDOWS, 1, WINDOWS_FLICK, [MOVES]],
  ["a two-finger scroll with larger text", WINDOWS, 1.2, [[5.833333, 5]], [MOVES]],
  ["a wheel, also with Shift", WINDOWS, 1, [[100, 120], [100, 120, "shiftKey"], [100, 120]], [ZOOMS, MOVES, ZOOMS]],
  ["a wheel with larger text", WINDOWS, 1.8, [[66.666667, 80]], [ZOOMS]],
  ["a high-resolution wheel that spins freely", WINDOWS, 1.25, Array(9).fill([12.5, 15]), [ZOOMS]],
  ["a wheel set to one line, ten lines or a page per notch", WINDOWS, 1, [[33.333332, 120], [333.333344, 120], [1, 120]], [ZOOMS]],
  ["a pinch that begins as a scroll", WINDOWS, 1, [[2, 2], [2.1, 120, "ctrlKey"]], [MOVES, ZOOMS]],
  ["Ctrl+S during momentum scrolling", WINDOWS, 1, [...WINDOWS_FLICK, [9, 9, "ctrlKey"]], [MOVES]],
  ["a two-finger scroll with Control", WINDOWS, 1, [[9, 9, "ctrlKey"]], [ZOOMS]],
  ["a two-finger scroll", LINUX, 1, LINUX_FLICK, [MOVES]],
  ["a two-finger scroll that begins fast", LINUX, 1, [[96.328125, 96]], [MOVES]],
  ["a two-finger scroll with larger text", LINUX, 1.2000000476837158, [[6.992187222155443, 6]], [MOVES]],
  ["a two-finger scroll that X11 reports in whole pixels", LINUX, 1, [[7, 7], [112, 112]], [MOVES]],
  ["a high-resolution wheel with fifteen steps per notch", LINUX, 1, [[8, 8], [16, 16]], [ZOOMS]],
  ["a wheel", LINUX, 1.25, [[120, 120]], [ZOOMS]],
  ["a wheel with larger text", LINUX, 1.2000000476837158, [[149.99999403953575, 149]], [ZOOMS]],
  ["a high-resolution wheel that spins freely", LINUX, 1, [[60, 60], [15, 15], [15, 15]], [ZOOMS]],
  ["a two-finger scroll, and ⌘S during its momentum", MAC, 2, [[40, 120], [22, 66, "metaKey"], [9, 27, "metaKey"]], [MOVES]],
  ["a wheel with Command, soon after scrolling", MAC, 2, [[4, 12], [4, 12, "metaKey", 400]], [MOVES, ZOOMS]],
  ["a pinch", MAC, 2, [[1.9, 60, "ctrlKey"]], [ZOOMS]],
];

it.each(CASES)(
  "pans or zooms the map for %s (%s, pixel ratio %f)",
  async (_what, platform, devicePixelRatio, turns, does) => {
    vi.stubGlobal("navigator", { platform });
    vi.stubGlobal("devicePixelRatio", devicePixelRatio);
    const { followTwoFingers } = await import("./two-fingers");
    const movesMap = followTwoFingers();
    let timeStamp = 0;
    const done = turns.map(([deltaY, counted, held, pause = 16]) => {
      timeStamp += pause;
      const keys = {
        ctrlKey: held === "ctrlKey",
        metaKey: held === "metaKey",
        shiftKey: held === "shiftKey",
      };
      return movesMap({ deltaX: 0, deltaY, wheelDeltaX: 0, wheelDeltaY: -counted, ...keys, timeStamp });
    });
    expect(done).toEqual(turns.map((_, place) => does[place] ?? does[0]));
  },
);
