import { ownValue } from "@halvane/shared/model/own-value";
import { isQuestComplete } from "@halvane/shared/rules/quests";
import { fadeCamera } from "./camera";
import type { GameScene } from "./game-scene";
import { goOnWithVisit } from "./kept-visit";
import { loadMap } from "./map-loading";
import { completeQuest } from "./quests";
import { playSavedTracks } from "./saved-tracks";
import { fitVitals } from "./vitals";
import { keepWayOut } from "./ways-out";

/** Enters the map of a loaded game. Another version of the game may have written the save. */
export function goOnFromSave(scene: GameScene): void {
  const { state, world, movement, records, layers } = scene;
  const { visit } = state;
  const keepsPlace = visit?.routes.player?.through === true;
  // What is new in it may close the way, too; what it begins with at its time may be meant to.
  const onceBegun = () => visit?.hasWayOut && visit.hasBegun && keepWayOut(scene);
  loadMap(scene, state.currentMapId, { keepsMusic: true, keepsPlace, onceBegun });
  world.playerDirection = state.playerDirection ?? world.playerDirection;
  movement.rest();
  for (const actorId of state.partyActorIds) {
    const actor = records.actors.get(actorId);
    if (actor) fitVitals(scene, actor);
  }
  playSavedTracks(scene);
  for (const picture of state.pictures ?? []) layers.pictures.show(picture);
  goOnWithVisit(scene, state);
  if (visit?.hasWayOut) keepWayOut(scene);
  if (visit?.isDark) void fadeCamera(scene, "out", 0);
  if (visit?.timerSeconds) scene.eventSystem.timer.start(visit.timerSeconds);
  scene.eventSystem.arrive();
  completeShortenedQuests(scene);
}

/** Of an objective that its quest no longer has, nothing would ever be heard. */
function completeShortenedQuests(scene: GameScene): void {
  const { state, bundle } = scene;
  for (const quest of bundle.database.quests) {
    const progress = ownValue(state.questObjectiveProgress, quest.id) ?? {};
    const isOver = quest.objectives.some(({ optional }) => !optional) && isQuestComplete(quest, progress);
    if (isOver && ownValue(state.quests, quest.id) === "active") completeQuest(scene, quest.id);
  }
}
