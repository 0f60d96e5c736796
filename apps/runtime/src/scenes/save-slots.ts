import { isLastCommand } from "@halvane/shared/events/visit-commands";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { failureText } from "../core/failure-text";
import { t } from "../core/runtime-text";
import { applySaveToRuntimeState } from "../saves/save-conversion";
import { missingStorageWarning, requirePlayable, savedGamesOf, slotSummary } from "../saves/saved-games";
import type { EventRun } from "../systems/events/running/event-runs";
import { applyPluginConfiguration } from "../systems/events/running/plugin-hook-runner";
import { beginAfterLoading } from "./asset-waits";
import { currentSave } from "./current-save";
import type { GameScene } from "./game-scene";
import { leaveGame } from "./leave-game";
import { rememberPaidQuests } from "./quests";
import { resumeFromSave } from "./resume-from-save";
import { revealGame } from "./reveal-game";
import { picturesToErase } from "./saved-pictures";
import { withViewRestored } from "./saved-view";
import { applySavedScreenState, capturedScreenState } from "./sky";
import { confirmLoad } from "./unsaved-progress";

/** Shown when `isSavingForbidden` returns true. */
export const SAVING_IS_FORBIDDEN = "You can't save here.";

// Slots are counted from 0, and shown from 1.

/** Saves to the first slot with F5. */
export function quickSave(scene: GameScene): void {
  if (isSavingForbidden(scene)) {
    scene.ui.showToast(SAVING_IS_FORBIDDEN);
    return;
  }
  // Updates the list of saves, if it is open.
  void saveByPlayer(scene, 0).then(() => scene.menus?.top?.onResume?.());
}

/** Whether an event or plugin has disabled saving, or the hero is defeated. */
function isSavingForbidden(scene: GameScene): boolean {
  return scene.state.saveEnabled === false || scene.pluginHooks.forbidsSaving || isLost(scene);
}

export function saveByPlayer(scene: GameScene, slot: number): Promise<void> {
  return writeSave(scene, slot, () => playersSave(scene, slot));
}

/**
 * A save made by the player. A loaded game can't continue in the middle of an event, so a save during a cutscene
 * contains the state before the cutscene. After a load, the cutscene can play again.
 */
function playersSave(scene: GameScene, slot: number): SaveData {
  const before = scene.eventSystem.runs.beforeScene;
  const timestamp = new Date().toISOString();
  return before ? { ...before, slot, timestamp } : currentSave(scene, slot);
}

/** The save that the player could make now, if any. */
export function possibleSave(scene: GameScene): SaveData | undefined {
  return isSavingForbidden(scene) ? undefined : playersSave(scene, 0);
}

/**
 * Saves the current state for an event. After a load, the event's remaining commands don't run. The exception is an
 * unfinished arrival page, which the player couldn't start again: the save contains the state before the page.
 */
export function saveGame(scene: GameScene, slot: number, run?: EventRun): void {
  if (run?.mapStart && isUnfinished(scene, run)) {
    void saveByPlayer(scene, slot);
    return;
  }
  const passing = picturesToErase(scene, run?.commands ?? []);
  void writeSave(scene, slot, () => {
    const now = currentSave(scene, slot);
    const save = run ? withViewRestored(scene, now, run) : now;
    const pictures = save.pictures.filter(({ pictureId }) => !passing.has(pictureId));
    return { ...save, pictures };
  });
}

/**
 * Whether the arrival page has commands left and the player is still on its map. On another map, a save can't run the
 * page again.
 */
function isUnfinished({ eventSystem, map }: GameScene, { command, commands }: EventRun): boolean {
  const isThere = eventSystem.runs.beforeScene?.currentMapId === map?.id;
  return isThere && !isLastCommand(command!, commands);
}

async function writeSave(scene: GameScene, slot: number, create: () => SaveData): Promise<void> {
  const { playTimeSeconds } = scene.state;
  const saves = savedGamesOf(scene.bundle);
  try {
    if (isLost(scene)) throw new Error("The party has lost.");
    saves.save(create());
    const written = saves.written();
    // The notice appears only after the save is on the disk.
    if (written) await written;
    scene.savedPlayTimeSeconds = playTimeSeconds;
    scene.ui.showToast(t("game.save.saved", "Saved to slot {slot}.", { slot: slot + 1 }), "success");
  } catch {
    scene.ui.showToast(
      missingStorageWarning() ??
        t("game.save.writeFailed", "The save could not be written; the previous save is still intact."),
      "error",
    );
  }
}

/** Whether the hero is defeated. A save made now would be useless. */
function isLost({ world }: GameScene): boolean {
  return world.gameOver || world.combat?.combatants[0]?.alive === false;
}

/** Loads the first slot with F9. */
export function quickLoad(scene: GameScene): void {
  const isThere = slotSummary(scene.bundle, 0).kind === "save";
  if (!isThere || confirmLoad(scene)) loadSave(scene, 0);
}

/** Loads a save. Returns false if that fails: the current game continues unchanged. */
export function loadSave(scene: GameScene, slot: number): boolean {
  const fail = (message: string) => {
    scene.ui.showToast(message, "error");
    return false;
  };
  try {
    const loaded = savedGamesOf(scene.bundle).load(slot);
    const shown = { slot: slot + 1 };
    switch (loaded.kind) {
      case "empty":
        return fail(t("game.load.slotEmpty", "That save slot is empty."));
      case "corrupt":
        return fail(
          t(
            "game.load.slotCorrupt",
            "Save slot {slot} was corrupted and could not be loaded; a backup copy was kept.",
            shown,
          ),
        );
      case "too-new":
        return fail(
          t(
            "game.load.slotTooNew",
            "Save slot {slot} was created by a newer version of the engine and cannot be loaded.",
            shown,
          ),
        );
    }
    const { save } = loaded;
    requirePlayable(scene.bundle, save);
    // Before the first map, there is no game to leave.
    if (scene.map) leaveGame(scene);
    applySaveToRuntimeState(scene.bundle, scene.state, save);
    scene.savedPlayTimeSeconds = scene.state.playTimeSeconds;
    scene.loadWarning = undefined;
    beginAfterLoading(scene, scene.needed.toContinue(scene.state), () => {
      enterLoadedGame(scene);
      scene.ui.showToast(t("game.load.loaded", "Loaded slot {slot}.", shown), "success");
    });
    return true;
  } catch (error) {
    return fail(failureText(error) || t("game.load.failed", "Could not load the save."));
  }
}

function enterLoadedGame(scene: GameScene): void {
  const { state, world, bundle } = scene;
  world.controlledActorId = state.controlledActorId;
  rememberPaidQuests(scene);
  scene.isContinued = true;
  if (!scene.map) return;
  const savedScreen = capturedScreenState(scene);
  resumeFromSave(scene);
  applySavedScreenState(scene, savedScreen);
  revealGame(scene, () => scene.ui.setStatus("running"));
  applyPluginConfiguration(bundle, state);
  void scene.pluginHooks.fire("save-loaded");
}
