import type { GameScene } from "../game-scene";

/** The world holds its breath when a blow lands. The longest of several stops counts. */
export function stopForHit(scene: GameScene, durationMs: number): void {
  if (durationMs <= 0) return;
  scene.world.hitstopUntil = Math.max(scene.world.hitstopUntil, scene.time.now + durationMs);
  scene.anims.pauseAll();
}

/** Once a frame. True while the world stands still. */
export function standsStill({ world, time, anims }: GameScene): boolean {
  if (time.now < world.hitstopUntil) return true;
  anims.resumeAll();
  return false;
}
