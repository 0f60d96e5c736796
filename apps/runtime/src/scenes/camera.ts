import { cameraBounds } from "./camera-bounds";
import type { GameScene } from "./game-scene";

const FOLLOW_SMOOTHING = 0.12;

/** Keeps the view on an area of the map, given in pixels. */
export function boundCamera(scene: GameScene, x: number, y: number, width: number, height: number): void {
  const camera = scene.cameras.main;
  const bounds = cameraBounds({ x, y, width, height }, camera.displayWidth, camera.displayHeight);
  camera.setBounds(bounds.x, bounds.y, bounds.width, bounds.height);
}

export function followPlayer(scene: GameScene): void {
  const { player } = scene.world;
  if (player) scene.cameras.main.startFollow(player, true, FOLLOW_SMOOTHING, FOLLOW_SMOOTHING);
}

/** Gives the camera back after a scrolled cutscene. */
export function reattachCamera(scene: GameScene): void {
  if (!scene.cameraDetached) return;
  scene.cameraDetached = false;
  scene.cameras.main.panEffect.reset();
  followPlayer(scene);
}

/** As strong as the player wants it; 0 turns shaking off. */
export function shakeCamera(scene: GameScene, durationMs: number, intensity: number): void {
  const strength = intensity * scene.accessibility.screenShake;
  if (strength > 0) scene.cameras.main.shake(durationMs, strength);
}
