import { t } from "../../core/runtime-text";
import { hasSaves, newestSave } from "../../saves/saved-games";
import type { GameScene } from "../game-scene";
import { openSaveLoad } from "../menus/game-screens";
import { loadSave } from "../save-slots";

/** Ends play and shows the game-over panel, until another game is loaded. */
export function showGameOver(scene: GameScene, isKnown = false): void {
  scene.world.busy = true;
  scene.world.gameOver = true;
  // The panel removes all notices, so it waits until the player has read the new ones.
  const reading = scene.ui.hasNews ? scene.ui.untilNoticesAreRead() : undefined;
  if (reading) void reading.then(() => openPanel(scene, isKnown));
  else openPanel(scene, isKnown);
}

function openPanel(scene: GameScene, isKnown: boolean): void {
  const { onReturnToTitle } = scene.dependencies;
  const slot = newestSave(scene.bundle)?.slot;
  scene.ui.showGameOver({
    isKnown,
    ...(slot !== undefined && {
      continueLabel: t("game.gameOver.continueFromSlot", "Continue from slot {slot}", { slot: slot + 1 }),
      onContinue() {
        if (!loadSave(scene, slot)) showGameOver(scene, true);
      },
    }),
    ...(hasSaves(scene.bundle) && {
      // If the player closes the list without loading, the panel opens again. Loading a save removes the panel.
      onLoad: () => openSaveLoad(scene, "load", () => showGameOver(scene, true)),
    }),
    ...(onReturnToTitle && { onReturnToTitle }),
  });
}
