import type { GameScene } from "../game-scene";

/** The world holds its breath when a blow lands. The longest of several stops counts. */
export function stopForHit(scene: GameScene, durationMs: number): void {
  if (durationMs <= 0) return;
  const { world, time } = scene;
  const before = Math.max(world.hitstopUntil, time.now);
  world.hitstopUntil = Math.max(before, time.now + durationMs);
  // The player's own clip stands still as well, and is as much longer in the way.
  if (world.actionLockedUntil > time.now) world.actionLockedUntil += world.hitstopUntil - before;
  scene.anims.pauseAll();
}

/** Once a frame. True while the world stands still. */
export function standsStill({ world, time, anims }: GameScene): boolean {
  if (time.now < world.hitstopUntil) return true;
  anims.resumeAll();
  return false;
}
