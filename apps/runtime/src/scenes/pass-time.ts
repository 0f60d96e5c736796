import type { GameScene } from "./game-scene";

/**
 * Waits on the game's clock, which stops behind menus. Also used to wait for camera effects: an effect that another
 * one replaces never completes, and its event would wait forever.
 */
export function passTime(scene: GameScene, durationMs: number): Promise<void> | undefined {
  if (durationMs <= 0) return undefined;
  return new Promise((resolve) => scene.time.delayedCall(durationMs, resolve));
}
