import { resetCamera } from "./camera";
import { giveUpWaits } from "./files-on-their-way";
import type { GameScene } from "./game-scene";
import { giveUpInterruptedPlay } from "./unsaved-play";

/** Ends the current game before another is loaded: none of its events, battles or waits may affect the new one. */
export function leaveGame(scene: GameScene): void {
  const { world, layers, ui } = scene;
  giveUpInterruptedPlay(scene);
  scene.menus.closeAll();
  scene.actionQueue.clear();
  scene.pluginHooks.abandon();
  scene.gameSerial += 1;
  giveUpWaits(scene);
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
