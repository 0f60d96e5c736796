import type { NamedList } from "../../model/named-by-field";
import type { QuestObjective } from "../../model/quests";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";

/** For each type of objective, the name of its target and the lists that can contain it. */
const TARGETS: Readonly<Record<QuestObjective["type"], [kind: string, ...lists: NamedList[]]>> = {
  "collect-item": ["Item", "items"],
  "defeat-enemy": ["Enemy", "enemies"],
  "activate-event": ["Map event", "events"],
  speak: ["Actor or map event", "actors", "events"],
  reach: ["Map or map event", "maps", "events"],
  switch: ["Switch", "switches"],
  variable: ["Variable", "variables"],
  quest: ["Quest", "quests"],
};

export function* checkQuests(project: CheckedProject): Issues {
  for (const quest of project.database.quests) {
    const location = `Quest: ${quest.name}`;
    for (const objective of quest.objectives) {
      const [kind, ...lists] = TARGETS[objective.type];
      if (lists.some((list) => project.records[list].has(objective.targetId))) continue;
      yield error(
        `quest-objective:${quest.id}:${objective.id}`,
        location,
        `${kind} "${objective.targetId}" does not exist.`,
        `Choose an existing ${kind.toLowerCase()} or correct the objective.`,
      );
    }
    for (const itemId of quest.rewardItemIds) {
      if (project.records.items.has(itemId)) continue;
      yield error(
        `quest-reward:${quest.id}:${itemId}`,
        location,
        `Reward item "${itemId}" does not exist.`,
        "Choose an existing item or remove the reward.",
      );
    }
  }
}
