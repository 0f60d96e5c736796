import { cancelAssetWaits } from "./asset-waits";
import { resetCamera } from "./camera";
import type { GameScene } from "./game-scene";
import { discardInterruptedPlay } from "./unsaved-progress";

/** Ends the current game before another is loaded: none of its events, battles or waits may affect the new one. */
export function leaveGame(scene: GameScene): void {
  const { world, layers, ui } = scene;
  discardInterruptedPlay(scene);
  scene.menus.closeAll();
  scene.actionQueue.clear();
  scene.pluginHooks.abandon();
  scene.gameSerial += 1;
  cancelAssetWaits(scene);
  scene.eventSystem.abandonRuns();
  ui.abandonDialogs();
  scene.battle.abandon();
  world.followersVisible = true;
  scene.eventSystem.timer.stop();
  scene.timeTween = undefined;
  scene.canSwitchAt = 0;
  layers.transitions.abandon();
  layers.pictures.clear();
  layers.screenEffects.reset();
  resetCamera(scene);
}
