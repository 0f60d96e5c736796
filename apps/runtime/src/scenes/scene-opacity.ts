import type { GameScene } from "./game-scene";

/** The player has been built anew: on other maps too, a scene shows as much of him as it has chosen. */
export function keepSceneOpacity({ world }: GameScene): void {
  if (!world.sceneOpacity) return;
  world.player?.setAlpha(world.sceneOpacity.value);
  world.sceneOpacity.isCarried = true;
}

/** Nobody hides on a map because of what a scene has done on another. */
export function endSceneOpacity({ world }: GameScene): void {
  if (world.sceneOpacity?.isCarried) world.player?.setAlpha(1);
  world.sceneOpacity = undefined;
}
