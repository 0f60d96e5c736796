import type { GameScene } from "../../scenes/game-scene";

/** No menu opens yet. */
export function openPauseMenu(_scene: GameScene): void {}

/** The game stands still behind a menu; pressed keys don't wait for it to close. */
export function applyMenuPause(scene: GameScene, paused: boolean): void {
  if (scene.menuPaused === paused) return;
  scene.menuPaused = paused;
  scene.actionQueue.clear();
  if (paused) {
    scene.movement.halt();
    scene.physics.world.pause();
  } else {
    scene.physics.world.resume();
  }
}
