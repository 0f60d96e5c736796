import { resetCamera } from "./camera";
import type { GameScene } from "./game-scene";

/** Before another game is loaded: nothing of the one in progress may reach it. */
export function leaveGame(scene: GameScene): void {
  const { world, layers, ui } = scene;
  scene.menus.closeAll();
  scene.pluginHooks.abandon();
  scene.eventSystem.abandonRuns();
  ui.abandonDialogs();
  if (world.audio?.battleMusicActive) world.audio.endBattleMusic();
  world.combatPromise = undefined;
  world.returnPosition = undefined;
  world.followersVisible = true;
  scene.timeTween = undefined;
  layers.pictures.clear();
  layers.screenEffects.reset();
  resetCamera(scene);
}
