import { ownValue } from "@halvane/shared/model/own-value";
import { isQuestComplete } from "@halvane/shared/rules/quests";
import { fadeCamera } from "./camera";
import type { GameScene } from "./game-scene";
import { loadMap } from "./map-loading";
import { completeQuest } from "./quests";
import { playSavedTracks } from "./saved-tracks";
import { freeTrappedPlayer } from "./trapped-player";
import { resumeVisit } from "./visit-state";
import { clampVitals } from "./vitals";

/** Enters the map of a loaded game, which may have been saved in another version of the game. */
export function resumeFromSave(scene: GameScene): void {
  const { state, world, movement, records, layers } = scene;
  const { visit } = state;
  const keepsPlace = visit?.routes.player?.through === true;
  // Moves the player if arrival pages that an update has added block the way out. Arrival pages that were still
  // running when the game was saved may block the way on purpose.
  const afterArrivalPages = () => visit?.hasWayOut && visit.hasBegun && freeTrappedPlayer(scene);
  loadMap(scene, state.currentMapId, { keepsMusic: true, keepsPlace, afterArrivalPages });
  world.playerDirection = state.playerDirection ?? world.playerDirection;
  movement.rest();
  for (const actorId of state.partyActorIds) {
    const actor = records.actors.get(actorId);
    if (actor) clampVitals(scene, actor);
  }
  playSavedTracks(scene);
  for (const picture of state.pictures ?? []) layers.pictures.show(picture);
  resumeVisit(scene, state);
  if (visit?.hasWayOut) freeTrappedPlayer(scene);
  if (visit?.isDark) void fadeCamera(scene, "out", 0);
  if (visit?.timerSeconds) scene.eventSystem.timer.start(visit.timerSeconds);
  scene.eventSystem.arrive();
  completeFinishedQuests(scene);
}

/**
 * Completes active quests whose last open objective was deleted in an update, because no event would complete them
 * anymore.
 */
function completeFinishedQuests(scene: GameScene): void {
  const { state, bundle } = scene;
  for (const quest of bundle.database.quests) {
    const progress = ownValue(state.questObjectiveProgress, quest.id) ?? {};
    const isOver = quest.objectives.some(({ optional }) => !optional) && isQuestComplete(quest, progress);
    if (isOver && ownValue(state.quests, quest.id) === "active") completeQuest(scene, quest.id);
  }
}
