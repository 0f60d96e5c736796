import { t } from "../core/runtime-text";
import { writeInterruptedPlay } from "../saves/interrupted-play";
import { PressDebouncer } from "../ui/overlays/press-debouncer";
import type { GameScene } from "./game-scene";

const NOT_WORTH_ASKING_SECONDS = 10;

/**
 * Whether the player would lose more than a few seconds of unsaved progress. Always false in playtests: authors load
 * the same save again and again to test a scene.
 */
export function hasUnsavedProgress({ dependencies, world, state, savedPlayTimeSeconds }: GameScene): boolean {
  return (
    !dependencies.isPlaytest &&
    !world.gameOver &&
    state.playTimeSeconds - savedPlayTimeSeconds > NOT_WORTH_ASKING_SECONDS
  );
}

/**
 * Asks before loading discards unsaved progress: the first press shows a warning, the next one loads. A second press
 * that is too early or much later doesn't count.
 */
export function confirmLoad(scene: GameScene): boolean {
  if (!hasUnsavedProgress(scene)) return true;
  const { playTimeSeconds } = scene.state;
  const { loadWarning } = scene;
  if (loadWarning && playTimeSeconds - loadWarning.playTimeSeconds <= NOT_WORTH_ASKING_SECONDS) {
    return !loadWarning.pressDebouncer.shouldIgnorePress();
  }
  scene.loadWarning = { playTimeSeconds, pressDebouncer: new PressDebouncer() };
  scene.ui.showToast(t("game.load.unsavedIsLost", "Unsaved progress is lost. Press again to load."));
  return false;
}

/**
 * Deletes the interrupted play of this tab when the player ends the game or loads another. A game that has only just
 * started doesn't delete it.
 */
export function discardInterruptedPlay(scene: GameScene): void {
  if (scene.hasBeenSeen && (scene.world.gameOver || hasUnsavedProgress(scene))) {
    writeInterruptedPlay(scene.bundle, undefined);
  }
}
