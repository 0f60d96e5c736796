import { ownValue } from "@halvane/shared/model/own-value";
import type { Quest } from "@halvane/shared/model/quests";
import { advanceQuest, type QuestEvent } from "@halvane/shared/rules/quests";
import { t } from "../core/runtime-text";
import type { GameScene } from "./game-scene";
import { notifyItemReceived } from "./received-items";

/** Reports an event of the game to the active quests. Completed quests pay their rewards at once. */
export function reportQuestEvent(scene: GameScene, event: QuestEvent): void {
  const { state, bundle } = scene;
  for (const quest of bundle.database.quests) {
    if (ownValue(state.quests, quest.id) === "active") advance(scene, quest, event);
  }
  scene.dependencies.onStateChanged(state);
}

function advance(scene: GameScene, quest: Quest, event: QuestEvent): void {
  const { questObjectiveProgress } = scene.state;
  const before = ownValue(questObjectiveProgress, quest.id) ?? {};
  const { progress, completed, questCompleted } = advanceQuest(quest, "active", before, event);
  if (progress === before) return;
  // Rounds the progress: variables can have fractions, but saves contain only whole numbers.
  questObjectiveProgress[quest.id] = Object.fromEntries(
    Object.entries(progress).map(([objectiveId, amount]) => [objectiveId, Math.floor(amount)]),
  );
  for (const { id, description } of quest.objectives) {
    if (completed.includes(id))
      scene.ui.showToast(`${quest.name}: ${description}`, "success", { isNews: true, isDone: true });
  }
  if (questCompleted) completeQuest(scene, quest.id);
}

export function grantItem(scene: GameScene, itemId: string, amount: number): void {
  const { inventory } = scene.state;
  inventory[itemId] = (ownValue(inventory, itemId) ?? 0) + amount;
  reportQuestEvent(scene, { kind: "collect-item", itemId, count: amount });
}

/**
 * Gives the player the items of a quest or of defeated enemies, with notices. `itemIds` can contain an item several
 * times.
 */
export function grantItems(scene: GameScene, itemIds: readonly string[]): void {
  for (const itemId of new Set(itemIds)) {
    const amount = itemIds.filter((id) => id === itemId).length;
    grantItem(scene, itemId, amount);
    notifyItemReceived(scene, itemId, amount);
  }
}

/** Completes a quest and pays its rewards, once for each start of the quest. */
export function completeQuest(scene: GameScene, questId: string): void {
  const { state, records, paidQuestIds } = scene;
  state.quests[questId] = "complete";
  if (paidQuestIds.has(questId)) return;
  paidQuestIds.add(questId);
  const quest = records.quests.get(questId);
  if (!quest) return;
  const { name, rewardCurrency, rewardItemIds, rewardExperience } = quest;
  state.currency += rewardCurrency;
  scene.battle.awardExperience(rewardExperience);
  const notice =
    rewardCurrency > 0
      ? t("game.quest.completed", "Quest complete: {name} (+{currency} currency)", {
          name,
          currency: rewardCurrency,
        })
      : t("game.quest.completedUnpaid", "Quest complete: {name}", { name });
  scene.ui.showToast(notice, "success", { isNews: true });
  grantItems(scene, rewardItemIds);
  reportQuestEvent(scene, { kind: "quest", questId, state: "complete" });
}

/** Marks all completed quests as paid, when a game starts or is loaded. */
export function rememberPaidQuests({ state, paidQuestIds }: GameScene): void {
  paidQuestIds.clear();
  for (const [questId, questState] of Object.entries(state.quests)) {
    if (questState === "complete") paidQuestIds.add(questId);
  }
}
