import type { EventRun } from "../../systems/events/running/event-runs";
import { fadeCamera, isFadedOut } from "../camera";
import type { GameScene } from "../game-scene";
import { picturesToErase } from "../saved-pictures";
import { changesToCome } from "../saved-view";

const BACK_TO_NORMAL_MS = 400;

/**
 * Reverts what the rest of a failed event would have reverted. Otherwise, the game could stay dark, behind a picture,
 * without a menu or with an invisible hero. If another event has faded the screen out on purpose, it stays dark.
 */
export function recoverFromFailure(scene: GameScene, run: EventRun): void {
  const { state, world, layers, eventSystem } = scene;
  const before = eventSystem.runs.beforeScene;
  const missed = changesToCome(scene, run);
  if (missed.has("enableMenu")) state.menuEnabled = true;
  if (missed.has("enableSave")) state.saveEnabled = true;
  if (missed.has("changeTransparency")) world.player?.setAlpha(before?.visit?.playerOpacity ?? 1);
  if (missed.has("tintScreen") && before) {
    state.screenTint = { ...before.screenTint };
    layers.screenEffects.tint(before.screenTint.color, before.screenTint.opacity, BACK_TO_NORMAL_MS);
  }
  for (const pictureId of picturesToErase(scene, run.commands)) layers.pictures.erase(pictureId);
  if (isFadedOut(scene) && (run.hasFadedOut || missed.has("fadeIn")))
    void fadeCamera(scene, "in", BACK_TO_NORMAL_MS);
}
