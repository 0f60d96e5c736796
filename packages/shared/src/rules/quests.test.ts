/*
 * Tests how game events advance the objectives of a quest, when a quest is complete, which
 * objectives are visible and how cycles between quests are found. Most cases build a quest from
 * partial objectives, send it one or more events and compare the returned progress. Progress isn't
 * changed in place, so a case with several events must pass each result on to the next call.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { Quest, QuestObjective } from "../model/quests";
import {
  advanceQuest,
  isInQuestCycle,
  objectiveProgress,
  type QuestEvent,
  visibleObjectives,
} from "./quests";

const [slimeQuest] = createSmallProject().database.quests;

/**
 * Each objective copies the fixture's first one and gets an id from its position, such as
 * "objective-0". The given fields come last, so they can replace the common target.
 */
function questOf(...objectives: Partial<QuestObjective>[]): Quest {
  return {
    ...slimeQuest!,
    objectives: objectives.map((fields, index) => ({
      ...slimeQuest!.objectives[0]!,
      id: `objective-${index}`,
      targetId: "target",
      ...fields,
    })),
  };
}

/**
 * Without a count, the field is undefined and the event counts as one enemy.
 */
const slain = (count?: number): QuestEvent => ({ kind: "defeat-enemy", enemyId: "target", count });
const measured = (value: number): QuestEvent => ({ kind: "variable", variableId: "target", value });

// Defeats add up: 1, then 0 counted as 1, then 2 + 7 capped at 5. A variable replaces the
// progress, so it can fall from 4 to 2, and 12 is capped at 10. A conversation fills the objective
// at once, whatever amount is required.
it.each([
  [
    "counts defeated enemies, at least one per event",
    { type: "defeat-enemy", requiredAmount: 5 },
    [slain(), slain(0), slain(7)],
    [1, 2, 5],
  ],
  [
    "has the value of a variable",
    { type: "variable", requiredAmount: 10 },
    [measured(4), measured(2), measured(12)],
    [4, 2, 10],
  ],
  [
    "is complete after one conversation",
    { type: "speak", requiredAmount: 3 },
    [{ kind: "speak", eventId: "target" }],
    [3],
  ],
] as [string, Partial<QuestObjective>, QuestEvent[], number[]][])(
  "an objective %s",
  (_, objective, events, expected) => {
    const quest = questOf(objective);
    let progress = {};
    const steps = events.map((event) => {
      const advance = advanceQuest(quest, "active", progress, event);
      progress = advance.progress;
      // With a single objective, the quest is completed by the same event that completes the
      // objective.
      expect(advance.questCompleted).toBe(advance.completed.length > 0);
      return objectiveProgress(quest.objectives[0]!, progress);
    });
    expect(steps).toEqual(expected);
  },
);

// The switch that is off and the quest that is only active have no target, so they match no
// objective. The variable does match, but -3 is raised to 0, which equals the missing progress and
// so changes nothing.
it.each<[string, Partial<QuestObjective>, QuestEvent]>([
  ["a different target", { type: "reach" }, { kind: "reach", mapId: "elsewhere" }],
  ["a switch that is turned off", { type: "switch" }, { kind: "switch", switchId: "target", value: false }],
  ["a quest that has only started", { type: "quest" }, { kind: "quest", questId: "target", state: "active" }],
  ["a different kind of event", { type: "speak" }, { kind: "activate-event", eventId: "target" }],
  ["a variable at 0", { type: "variable" }, measured(-3)],
])("ignores %s", (_, objective, event) => {
  const progress = {};
  const advance = advanceQuest(questOf(objective), "active", progress, event);
  expect(advance).toEqual({ progress: {}, advanced: [], completed: [], questCompleted: false });
  // An event without effect returns the same progress object, so callers can detect a change by
  // identity.
  expect(advance.progress).toBe(progress);
});

it("advances only active quests, and doesn't need optional objectives to complete them", () => {
  const quest = questOf({ type: "defeat-enemy" }, { type: "speak", optional: true, hidden: true });
  for (const state of ["inactive", "complete", "failed"] as const) {
    expect(advanceQuest(quest, state, {}, slain()).advanced).toEqual([]);
  }
  // The second objective is hidden and has no progress yet.
  expect(visibleObjectives(quest, {}).map((objective) => objective.id)).toEqual(["objective-0"]);
  // "gone" belongs to no objective of the quest, but its entry must survive. One defeat completes
  // the quest, although the optional conversation is still open.
  const { progress, questCompleted } = advanceQuest(quest, "active", { gone: 4 }, slain());
  expect([progress, questCompleted]).toEqual([{ gone: 4, "objective-0": 1 }, true]);
  // The optional objective can still advance while the state passed in is "active", and its
  // progress makes it visible.
  const talked = advanceQuest(quest, "active", progress, { kind: "speak", eventId: "target" });
  expect(visibleObjectives(quest, talked.progress)).toHaveLength(2);
});

it("detects quests that wait for each other", () => {
  // Builds a quest whose only objective is to complete another quest.
  const asksFor = (id: string, targetId: string, optional = false): Quest => ({
    ...questOf({ type: "quest", targetId, optional }),
    id,
  });
  // "a", "b" and "c" form a ring, and "d" leads into it from outside.
  const quests = [asksFor("a", "b"), asksFor("b", "c"), asksFor("c", "a"), asksFor("d", "a")];
  // The search starts at "b" and follows the requirements through "c" back to "a".
  expect(isInQuestCycle(quests[0]!, "b", quests)).toBe(true);
  // A quest that asks for itself is found in the first step.
  expect(isInQuestCycle(quests[0]!, "a", quests)).toBe(true);
  // This quest requires a cycle of other quests, but isn't part of the cycle.
  expect(isInQuestCycle(quests[3]!, "a", quests)).toBe(false);
  // The way back to "a" is optional, so it isn't followed and the search ends at "b".
  expect(isInQuestCycle(quests[0]!, "b", [asksFor("b", "a", true)])).toBe(false);
});
