import type { GameScene } from "./game-scene";

/**
 * Waits on the game's clock, which stops behind menus. Use this for camera effects too: an effect that another one
 * replaces never completes.
 */
export function passTime(scene: GameScene, durationMs: number): Promise<void> | undefined {
  if (durationMs <= 0) return undefined;
  return new Promise((resolve) => scene.time.delayedCall(durationMs, resolve));
}
