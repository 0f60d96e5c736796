import { ownValue } from "../model/own-value";
import type { Quest, QuestObjective, QuestState } from "../model/quests";

/** Progress by objective id. A missing entry means 0. */
export type ObjectiveProgress = Readonly<Record<string, number>>;

/** An action in the game that can advance objectives. */
export type QuestEvent =
  | { kind: "speak"; eventId: string }
  | { kind: "activate-event"; eventId: string }
  | { kind: "reach"; mapId: string }
  | { kind: "defeat-enemy"; enemyId: string; count?: number }
  | { kind: "collect-item"; itemId: string; count: number }
  | { kind: "switch"; switchId: string; value: boolean }
  | { kind: "variable"; variableId: string; value: number }
  | { kind: "quest"; questId: string; state: QuestState };

export interface QuestAdvance {
  /** The new progress. If nothing changed, this is the same object as before. */
  progress: ObjectiveProgress;
  advanced: string[];
  completed: string[];
  questCompleted: boolean;
}

function matches(objective: QuestObjective, event: QuestEvent): boolean {
  return objective.type === event.kind && objective.targetId === targetOf(event);
}

/** The progress that an event adds. If `absolute`, it replaces the progress. */
function contribution(event: QuestEvent): { amount: number; absolute: boolean } {
  switch (event.kind) {
    case "defeat-enemy":
      return { amount: Math.max(1, event.count ?? 1), absolute: false };
    case "collect-item":
      return { amount: event.count, absolute: false };
    case "variable":
      return { amount: event.value, absolute: true };
    default:
      return { amount: Number.MAX_SAFE_INTEGER, absolute: false };
  }
}

export function advanceQuest(
  quest: Quest,
  state: QuestState,
  progress: ObjectiveProgress,
  event: QuestEvent,
): QuestAdvance {
  const unchanged = { progress, advanced: [], completed: [], questCompleted: false };
  if (state !== "active") return unchanged;
  const { amount, absolute } = contribution(event);
  const changes = new Map<string, number>();
  const completed: string[] = [];
  for (const objective of quest.objectives) {
    if (!matches(objective, event)) continue;
    const before = changes.get(objective.id) ?? storedProgress(objective, progress);
    const after = Math.min(objective.requiredAmount, Math.max(0, absolute ? amount : before + amount));
    if (after === before) continue;
    changes.set(objective.id, after);
    if (before < objective.requiredAmount && after >= objective.requiredAmount) completed.push(objective.id);
  }
  if (changes.size === 0) return unchanged;
  const next = Object.fromEntries([...Object.entries(progress), ...changes]);
  return {
    progress: next,
    advanced: [...changes.keys()],
    completed,
    questCompleted: isQuestComplete(quest, next),
  };
}

/** Optional objectives aren't needed to complete a quest. */
export function isQuestComplete(quest: Quest, progress: ObjectiveProgress): boolean {
  return quest.objectives.every(
    (objective) => objective.optional || storedProgress(objective, progress) >= objective.requiredAmount,
  );
}

export function objectiveProgress(objective: QuestObjective, progress: ObjectiveProgress): number {
  return Math.min(objective.requiredAmount, Math.max(0, storedProgress(objective, progress)));
}

/** Hidden objectives appear as soon as they have progress. */
export function visibleObjectives(quest: Quest, progress: ObjectiveProgress): QuestObjective[] {
  return quest.objectives.filter((objective) => !objective.hidden || storedProgress(objective, progress) > 0);
}

/** The target id of the objectives that the event advances. Undefined if it advances none. */
function targetOf(event: QuestEvent): string | undefined {
  switch (event.kind) {
    case "speak":
    case "activate-event":
      return event.eventId;
    case "reach":
      return event.mapId;
    case "defeat-enemy":
      return event.enemyId;
    case "collect-item":
      return event.itemId;
    case "switch":
      return event.value ? event.switchId : undefined;
    case "variable":
      return event.variableId;
    case "quest":
      return event.state === "complete" ? event.questId : undefined;
  }
}

function storedProgress(objective: QuestObjective, progress: ObjectiveProgress): number {
  return ownValue(progress, objective.id) ?? 0;
}

/** Whether a quest can never be completed because it requires a quest that requires this one (a cycle). */
export function isInQuestCycle(quest: Quest, askedFor: string, quests: readonly Quest[]): boolean {
  const reached = new Set([askedFor]);
  for (const id of reached) {
    if (id === quest.id) return true;
    const objectives = quests.find((other) => other.id === id)?.objectives ?? [];
    for (const { type, optional, targetId } of objectives) {
      if (type === "quest" && !optional) reached.add(targetId);
    }
  }
  return false;
}
