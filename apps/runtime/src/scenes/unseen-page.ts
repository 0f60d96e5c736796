import { readInterruptedPlay, writeInterruptedPlay } from "../saves/interrupted-play";
import type { GameScene } from "./game-scene";
import { possibleSave } from "./save-slots";
import { giveUpInterruptedPlay, hasMuchToLose } from "./unsaved-play";

/** Browsers discard hidden pages without asking: a hidden page keeps its unsaved progress for the next "Continue". */
export function keepPlayWhileUnseen(scene: GameScene): void {
  const { bundle, state } = scene;
  // No slot has any of what it goes on from.
  if (scene.isContinued && readInterruptedPlay(bundle)?.playTimeSeconds === state.playTimeSeconds) {
    scene.savedPlayTimeSeconds = 0;
  }
  const keep = () => {
    if (!document.hidden || !scene.hasBeenSeen || !hasMuchToLose(scene)) return;
    const save = possibleSave(scene);
    if (save) writeInterruptedPlay(bundle, save);
  };
  document.addEventListener("visibilitychange", keep);
  scene.onEnd(() => {
    document.removeEventListener("visibilitychange", keep);
    giveUpInterruptedPlay(scene);
  });
}
