import type { QueuedAction } from "../input/action-queue";
import type { GameScene } from "./game-scene";

const LONGEST_WAIT_MS = 150;

/**
 * Buffers a press just before an action is ready: repeats it in the next frame and returns true, so that no error
 * notice appears.
 */
export function bufferPress(scene: GameScene, readyAtMs: number, press: QueuedAction): boolean {
  const waitMs = readyAtMs - scene.time.now;
  if (waitMs <= 0 || waitMs > LONGEST_WAIT_MS) return false;
  scene.actionQueue.push(press);
  return true;
}
