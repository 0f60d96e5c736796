import type { GameScene } from "./game-scene";

/**
 * On the game's own clock, which stands still behind a menu. Camera effects are waited for by it as well: one that is
 * cut short by the next would never be reported, and its event would keep play waiting for ever.
 */
export function passTime(scene: GameScene, durationMs: number): Promise<void> | undefined {
  if (durationMs <= 0) return undefined;
  return new Promise((resolve) => scene.time.delayedCall(durationMs, resolve));
}
