import type { EventCondition } from "../../model/conditions";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";
import type { CommandPlace } from "./command-place";
import { eventElsewhere } from "./map-command-checks";

/** On a map, where conditions can ask about its own events. */
export function* checkConditionOnMap(condition: EventCondition, at: CommandPlace): Issues {
  yield* checkCondition(condition, at.project, at.location, at.scope);
  if (condition.type !== "self-switch" || !condition.eventId) return;
  if (!at.project.eventIds.has(condition.eventId)) return;
  const finding = eventElsewhere(condition.eventId, at);
  if (finding) yield finding;
}

interface Reference {
  kind: string;
  id: string;
  exists: boolean;
}

/** Reports the records that a condition names and the project lacks. */
export function* checkCondition(
  condition: EventCondition,
  project: CheckedProject,
  location: string,
  scope: string,
): Issues {
  if (condition.type === "actor-state" && !project.records.statusEffects.has(condition.statusEffectId)) {
    yield error(
      `event-condition-status:${scope}:${condition.statusEffectId}`,
      location,
      `Status effect "${condition.statusEffectId}" does not exist.`,
      "Choose an existing status effect.",
    );
  }
  const reference = referenceOf(condition, project);
  if (!reference || reference.exists) return;
  yield error(
    `event-condition:${scope}:${condition.type}:${reference.id}`,
    location,
    `${reference.kind} "${reference.id}" does not exist.`,
    `Choose an existing ${reference.kind.toLowerCase()} or correct the condition.`,
  );
}

function referenceOf(
  condition: EventCondition,
  { records, eventIds }: CheckedProject,
): Reference | undefined {
  const named = (kind: string, id: string, table: { has(id: string): boolean }): Reference => ({
    kind,
    id,
    exists: table.has(id),
  });
  switch (condition.type) {
    case "switch":
      return named("Switch", condition.switchId, records.switches);
    case "variable":
      return named("Variable", condition.variableId, records.variables);
    case "item":
      return named("Item", condition.itemId, records.items);
    case "quest":
      return named("Quest", condition.questId, records.quests);
    case "self-switch":
      // Without an id it is the event that asks.
      return condition.eventId === undefined ? undefined : named("Event", condition.eventId, eventIds);
    case "actor-in-party":
    case "actor-level":
    case "actor-state":
      return named("Actor", condition.actorId, records.actors);
    default:
      return undefined;
  }
}
