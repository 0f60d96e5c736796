import { ownValue } from "@halvane/shared/model/own-value";
import { isQuestComplete } from "@halvane/shared/rules/quests";
import { nearestOpenCell } from "../core/nearest-place";
import { isWall } from "../systems/movement/walls";
import { followPlayer } from "./camera";
import type { GameScene } from "./game-scene";
import { currentMap, feetOf } from "./places";
import { completeQuest } from "./quests";
import { putEventsBack } from "./saved-events";
import { playSavedTracks } from "./saved-tracks";
import { createFollowers } from "./spawning";
import { fitVitals } from "./vitals";

/** Once the map of a loaded game stands. Another version of the game may have written the save. */
export function goOnFromSave(scene: GameScene): void {
  const { state, world, movement, records, layers } = scene;
  world.playerDirection = state.playerDirection ?? world.playerDirection;
  movement.rest();
  comeOutOfWall(scene);
  for (const actorId of state.partyActorIds) {
    const actor = records.actors.get(actorId);
    if (actor) fitVitals(scene, actor);
  }
  playSavedTracks(scene);
  for (const picture of state.pictures ?? []) layers.pictures.show(picture);
  putEventsBack(scene, state);
  scene.eventSystem.arrive();
  completeShortenedQuests(scene);
}

/** Whoever saved where there is a wall now would be shut in. */
function comeOutOfWall(scene: GameScene): void {
  const { state, world } = scene;
  const { player } = world;
  const map = currentMap(scene);
  if (!player || !isWall(map, player.x, player.y)) return;
  const { x, y } = state.playerPosition;
  state.playerPosition = nearestOpenCell(map, { x: Math.round(x), y: Math.round(y) });
  const feet = feetOf(map, state.playerPosition);
  player.setPosition(feet.x, feet.y);
  createFollowers(scene);
  followPlayer(scene);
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
