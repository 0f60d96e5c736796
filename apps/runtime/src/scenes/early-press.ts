import type { QueuedAction } from "../input/action-queue";
import type { GameScene } from "./game-scene";

const LONGEST_WAIT_MS = 150;

/**
 * Returns true for a press just before an action is ready: it is repeated in the next frame, without an error notice.
 */
export function waitUntil(scene: GameScene, readyAtMs: number, press: QueuedAction): boolean {
  const waitMs = readyAtMs - scene.time.now;
  if (waitMs <= 0 || waitMs > LONGEST_WAIT_MS) return false;
  scene.actionQueue.push(press);
  return true;
}
