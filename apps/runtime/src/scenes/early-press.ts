import type { QueuedAction } from "../input/action-queue";
import type { GameScene } from "./game-scene";

const LONGEST_WAIT_MS = 150;

/** True for a press that came a moment too early: it counts again in the next frame, and nobody is told off. */
export function waitUntil(scene: GameScene, readyAtMs: number, press: QueuedAction): boolean {
  const waitMs = readyAtMs - scene.time.now;
  if (waitMs <= 0 || waitMs > LONGEST_WAIT_MS) return false;
  scene.actionQueue.push(press);
  return true;
}
