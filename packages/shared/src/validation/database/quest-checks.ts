import type { QuestObjective } from "../../model/quests";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";

interface IdTable {
  has(id: string): boolean;
}

export function* checkQuests(project: CheckedProject): Issues {
  for (const quest of project.database.quests) {
    const location = `Quest: ${quest.name}`;
    for (const objective of quest.objectives) {
      const { kind, tables } = targetsOf(objective, project);
      if (tables.some((table) => table.has(objective.targetId))) continue;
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

/** What an objective must point at, and where that can be found. */
function targetsOf(
  { type }: QuestObjective,
  { records, eventIds }: CheckedProject,
): { kind: string; tables: IdTable[] } {
  switch (type) {
    case "collect-item":
      return { kind: "Item", tables: [records.items] };
    case "defeat-enemy":
      return { kind: "Enemy", tables: [records.enemies] };
    case "activate-event":
      return { kind: "Map event", tables: [eventIds] };
    case "speak":
      return { kind: "Actor or map event", tables: [records.actors, eventIds] };
    case "reach":
      return { kind: "Map or map event", tables: [records.maps, eventIds] };
    case "switch":
      return { kind: "Switch", tables: [records.switches] };
    case "variable":
      return { kind: "Variable", tables: [records.variables] };
    case "quest":
      return { kind: "Quest", tables: [records.quests] };
  }
}
