import { t } from "../core/runtime-text";
import { loadSave, newestSlot } from "../saves/save-slots";
import type { GameScene } from "./game-scene";

/** Play stands still from here until another game is loaded. */
export function showGameOver(scene: GameScene): void {
  scene.world.busy = true;
  scene.world.gameOver = true;
  const { onReturnToTitle } = scene.dependencies;
  const slot = newestSlot(scene);
  scene.ui.showGameOver({
    ...(slot !== undefined && {
      continueLabel: t("game.gameOver.continueFromSlot", "Continue from slot {slot}", { slot: slot + 1 }),
      onContinue() {
        if (!loadSave(scene, slot)) showGameOver(scene);
      },
    }),
    ...(onReturnToTitle && { onReturnToTitle }),
  });
}
