import { afterEach, expect, it, vi } from "vitest";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

/** As Chromium tells them: down the page, and what it counts up the wheel. */
type Told = [deltaX: number, deltaY: number, counted: number, held?: "ctrlKey" | "metaKey", pause?: number];

/** Two fingers that begin to move, and the map that glides on once they have left it. */
const WINDOWS_FLICK: Told[] = [
  [0, 3, 3],
  [1, 48, 48],
  [0, 212, 212],
  [0, 7, 6],
];
const LINUX_FLICK: Told[] = [
  [0, 8.390625, 8],
  [19.171875, 212.4375, 212],
  [0, 109.21875, 109],
  [1.1798292398452759, 54.789459228515625, 0],
];

it.each<[what: string, platform: string, ratio: number, moves: boolean, turns: Told[]]>([
  ["fingers", "Win32", 1, true, WINDOWS_FLICK],
  ["fingers that go sideways", "Win32", 1.5, true, [[12, 0, 12]]],
  ["fingers on a page with larger text", "Win32", 1.2, true, [[0, 5.833333, 5]]],
  ["a wheel", "Win32", 1, false, [[0, 100, 120]]],
  ["a wheel under larger text", "Win32", 1.8, false, [[0, 66.666667, 80]]],
  ["a fine wheel that spins freely", "Win32", 1.25, false, Array(9).fill([0, 12.5, 15])],
  [
    "a wheel that is set to one line, to ten and to a page",
    "Win32",
    1,
    false,
    [
      [0, 33.333332, 120],
      [0, 333.333344, 120],
      [0, 1, 120],
    ],
  ],
  ["a pinch that began as a scroll", "Win32", 1, false, [[0, 2.1, 120, "ctrlKey"]]],
  ["fingers", "Linux x86_64", 1, true, LINUX_FLICK],
  ["fingers that begin fast", "Linux x86_64", 1, true, [[0, 96.328125, 96]]],
  [
    "fingers on a page with larger text",
    "Linux x86_64",
    1.2000000476837158,
    true,
    [[0, 6.992187222155443, 6]],
  ],
  ["a wheel", "Linux x86_64", 1.25, false, [[0, 120, 120]]],
  ["a wheel under larger text", "Linux x86_64", 1.2000000476837158, false, [[0, 149.99999403953575, 149]]],
  ["a wheel under larger text on a sharp screen", "Linux x86_64", 1.8, false, [[0, 100.000001, 100]]],
  ["a fine wheel that spins freely", "Linux x86_64", 1, false, [[0, 60, 60], ...Array(9).fill([0, 15, 15])]],
  [
    "fingers and wheels",
    "MacIntel",
    2,
    true,
    [
      [0, 4, 12],
      [0, 1, 3],
    ],
  ],
  [
    "a pinch, and a wheel with Command",
    "MacIntel",
    2,
    false,
    [
      [0, 1.9, 60, "ctrlKey"],
      [0, 4, 12, "metaKey"],
    ],
  ],
])("%s on %s, %f: moves the map: %s", async (_what, platform, ratio, moves, turns) => {
  expect(await followed(platform, ratio, turns)).toEqual(turns.map(() => moves));
});

it.each<[string, Told[]]>([
  ["Win32", [...WINDOWS_FLICK, [0, 9, 9, "ctrlKey"], [0, 9, 9]]],
  [
    "MacIntel",
    [
      [0, 40, 120],
      [0, 22, 66, "metaKey"],
      [0, 20, 60, "metaKey"],
    ],
  ],
])("a shortcut doesn't zoom a map that glides on, on %s", async (platform, turns) => {
  expect(await followed(platform, 1, turns)).toEqual(turns.map(() => true));
  const [, , , key = "metaKey"] = turns.at(-2)!;
  expect(await followed(platform, 1, [...turns, [0, 9, 9, key, 400]])).toContain(false);
});

async function followed(platform: string, devicePixelRatio: number, turns: Told[]) {
  vi.stubGlobal("navigator", { platform });
  vi.stubGlobal("devicePixelRatio", devicePixelRatio);
  const { followTwoFingers } = await import("./two-fingers");
  const movesMap = followTwoFingers();
  let timeStamp = 0;
  return turns.map(([deltaX, deltaY, counted, held, pause = 16]) => {
    timeStamp += pause;
    const keys = { ctrlKey: held === "ctrlKey", metaKey: held === "metaKey" };
    return movesMap({ deltaX, deltaY, wheelDeltaX: 0, wheelDeltaY: -counted, ...keys, timeStamp });
  });
}
