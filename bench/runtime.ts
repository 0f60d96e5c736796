/*
 * Benchmarks the game in a browser page, which is controlled through the page's `gamePage`. Each
 * `prepare` opens a page and starts a map or a battle. Each `run` then continues that same game
 * for 60 frames, so its state carries over from round to round.
 */
import type { Bench, Measured } from "./bench";
import type { GamePage } from "./game-page/game-page";
import { openGamePage } from "./game-page/open-game-page";

/**
 * Exists in the page, not in this process. Callbacks for `page.evaluate` run there too, so they
 * get values of this file as arguments.
 */
declare const gamePage: GamePage;

const FRAMES = 60;
const WANDERERS = 50;
const MANY_EVENTS = 200;
const EVENTS_SHARE_MS = 2;
const LONGEST_FRAME_MS = 16;
const LONGEST_STORMY_FRAME_MS = 8;
const FOES = 40;
const FOLLOWERS = 3;
const SHOTS = 60;
const LONGEST_BATTLE_FRAME_MS = 6;

interface PlayedMap {
  size: number;
  wanderers?: number;
  stormy?: boolean;
  /**
   * The method of `gamePage` that each round calls.
   */
  measured?: "play" | "runEvents";
}

async function playMap({
  size,
  wanderers = WANDERERS,
  stormy = false,
  measured = "play",
}: PlayedMap): Promise<Measured> {
  const { page, close } = await openGamePage();
  await page.evaluate((choice) => gamePage.start(...choice), [size, wanderers] as const);
  if (stormy) await page.evaluate(() => gamePage.beginStorm());
  // Gives the events 60 frames to move before they are counted.
  await page.evaluate((frames) => gamePage.play(frames), FRAMES);
  const strayed = await page.evaluate(() => gamePage.strayed());
  // Refuses to measure events that stand still: of 50 wanderers, at least 25 must have strayed.
  // The page is closed here, because the caller gets no `close` if this throws.
  if (strayed < wanderers / 2) {
    await close();
    throw new Error(`Only ${strayed} of ${wanderers} events have moved.`);
  }
  return {
    run: () => page.evaluate(([part, frames]) => gamePage[part](frames), [measured, FRAMES] as const),
    close,
  };
}

async function battle(foes: number, shots: number): Promise<Measured> {
  const { page, close } = await openGamePage();
  await page.evaluate((choice) => gamePage.startBattle(...choice), [foes, FOLLOWERS] as const);
  return {
    run: () => page.evaluate((choice) => gamePage.playBattle(...choice), [FRAMES, shots] as const),
    close,
  };
}

/**
 * The limits are for a whole round, such as 60 × 16 = 960 ms on a plain map and 60 × 2 = 120 ms
 * for the events.
 */
export const benches: Bench[] = [
  ...[64, 2048].map((size) => ({
    name: `play ${FRAMES} frames on a map of ${size} × ${size} cells, with ${WANDERERS} wandering events`,
    limitMs: FRAMES * LONGEST_FRAME_MS,
    prepare: () => playMap({ size }),
  })),
  {
    name: `update ${MANY_EVENTS} wandering events, each with three pages, for ${FRAMES} frames`,
    limitMs: FRAMES * EVENTS_SHARE_MS,
    prepare: () => playMap({ size: 2048, wanderers: MANY_EVENTS, measured: "runEvents" }),
  },
  {
    name: `play ${FRAMES} frames at night in a storm, with ${WANDERERS} torches and 600 sparks`,
    limitMs: FRAMES * LONGEST_STORMY_FRAME_MS,
    prepare: () => playMap({ size: 64, stormy: true }),
  },
  {
    name: `play ${FRAMES} frames with a party of ${FOLLOWERS + 1} that stands still`,
    prepare: () => battle(0, 0),
  },
  {
    name: `play ${FRAMES} frames of a battle with ${FOES} enemies and ${SHOTS} shots`,
    limitMs: FRAMES * LONGEST_BATTLE_FRAME_MS,
    prepare: () => battle(FOES, SHOTS),
  },
];
