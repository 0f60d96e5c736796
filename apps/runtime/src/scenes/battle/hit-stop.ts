import type { GameScene } from "../game-scene";

/** Hit stop: freezes the game for a moment when a hit lands. The longest of several stops counts. */
export function stopForHit(scene: GameScene, durationMs: number): void {
  if (durationMs <= 0) return;
  const { world, time } = scene;
  const before = Math.max(world.hitstopUntil, time.now);
  world.hitstopUntil = Math.max(before, time.now + durationMs);
  // The player's animation freezes too, so other actions stay locked for longer.
  if (world.actionLockedUntil > time.now) world.actionLockedUntil += world.hitstopUntil - before;
  scene.anims.pauseAll();
}

/** Whether a hit stop is running; called once a frame. Resumes the animations afterwards. */
export function isInHitStop({ world, time, anims }: GameScene): boolean {
  if (time.now < world.hitstopUntil) return true;
  anims.resumeAll();
  return false;
}
