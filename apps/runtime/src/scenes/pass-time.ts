import type { GameScene } from "./game-scene";

/**
 * Waits on the game's clock, which stops behind menus. Camera effects are awaited this way too: an effect that is
 * replaced by the next never completes, and its event would wait forever.
 */
export function passTime(scene: GameScene, durationMs: number): Promise<void> | undefined {
  if (durationMs <= 0) return undefined;
  return new Promise((resolve) => scene.time.delayedCall(durationMs, resolve));
}
