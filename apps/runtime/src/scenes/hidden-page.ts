import { readInterruptedPlay, writeInterruptedPlay } from "../saves/interrupted-play";
import type { GameScene } from "./game-scene";
import { possibleSave } from "./save-slots";
import { hasUnsavedProgress } from "./unsaved-progress";

/**
 * Saves unsaved progress for the next "Continue" when the page is hidden, because browsers discard hidden pages
 * without asking.
 */
export function saveWhenHidden(scene: GameScene): void {
  const { bundle, state } = scene;
  // The game was continued from interrupted play, so all of its progress is still unsaved.
  if (scene.isContinued && readInterruptedPlay(bundle)?.playTimeSeconds === state.playTimeSeconds) {
    scene.savedPlayTimeSeconds = 0;
  }
  const keep = () => {
    if (!document.hidden || !scene.hasBeenSeen || !hasUnsavedProgress(scene)) return;
    const save = possibleSave(scene);
    if (save) writeInterruptedPlay(bundle, save);
  };
  document.addEventListener("visibilitychange", keep);
  scene.onEnd(() => document.removeEventListener("visibilitychange", keep));
}
