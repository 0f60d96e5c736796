import { readInterruptedPlay, writeInterruptedPlay } from "../saves/interrupted-play";
import type { GameScene } from "./game-scene";
import { possibleSave } from "./save-slots";
import { giveUpInterruptedPlay, hasMuchToLose } from "./unsaved-play";

/** Browsers throw away pages that nobody looks at, and ask nobody: what could be saved then waits in the tab. */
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
