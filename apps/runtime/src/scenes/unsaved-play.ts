import { t } from "../core/runtime-text";
import { writeInterruptedPlay } from "../saves/interrupted-play";
import { PressDebouncer } from "../ui/overlays/press-debouncer";
import type { GameScene } from "./game-scene";

const NOT_WORTH_ASKING_SECONDS = 10;

/** A playtest has no title to return to, and goes on. */
export function hasMuchToLose({ dependencies, world, state, savedPlayTimeSeconds }: GameScene): boolean {
  return (
    dependencies.onReturnToTitle !== undefined &&
    !world.gameOver &&
    state.playTimeSeconds - savedPlayTimeSeconds > NOT_WORTH_ASKING_SECONDS
  );
}

/** The first press only says what is lost. The next one loads, unless it comes in haste or much later. */
export function agreesToLoad(scene: GameScene): boolean {
  if (!hasMuchToLose(scene)) return true;
  const { playTimeSeconds } = scene.state;
  const { loadWarning } = scene;
  if (loadWarning && playTimeSeconds - loadWarning.playTimeSeconds <= NOT_WORTH_ASKING_SECONDS) {
    return !loadWarning.hasty.holdsBack();
  }
  scene.loadWarning = { playTimeSeconds, hasty: new PressDebouncer() };
  scene.ui.showToast(t("game.load.unsavedIsLost", "Unsaved progress is lost. Press again to load."));
  return false;
}

/** Whoever ends a game or loads another has been asked. One that has only just begun gives up no other. */
export function giveUpInterruptedPlay(scene: GameScene): void {
  if (scene.hasBeenSeen && (scene.world.gameOver || hasMuchToLose(scene))) {
    writeInterruptedPlay(scene.bundle, undefined);
  }
}
