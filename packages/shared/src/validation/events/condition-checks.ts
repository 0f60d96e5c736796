import type { EventCondition } from "../../model/conditions";
import { namedByField } from "../../model/named-by-field";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";
import type { CommandPlace } from "./command-place";
import { eventElsewhere } from "./map-command-checks";

/** Checks a condition on a map, where it can also reference the map's events. */
export function* checkConditionOnMap(condition: EventCondition, at: CommandPlace): Issues {
  yield* checkCondition(condition, at.project, at.location, at.scope);
  if (condition.type !== "self-switch" || !condition.eventId) return;
  if (!at.project.records.events.has(condition.eventId)) return;
  const issue = eventElsewhere(condition.eventId, at);
  if (issue) yield issue;
}

/** Reports missing records that a condition references. */
export function* checkCondition(
  condition: EventCondition,
  { records }: CheckedProject,
  location: string,
  scope: string,
): Issues {
  if (condition.type === "actor-state" && !records.statusEffects.has(condition.statusEffectId)) {
    yield error(
      `event-condition-status:${scope}:${condition.statusEffectId}`,
      location,
      `Status effect "${condition.statusEffectId}" does not exist.`,
      "Choose an existing status effect.",
    );
  }
  for (const [field, id] of Object.entries(condition)) {
    const [list, kind] = namedByField(field) ?? [];
    // An undefined event id stands for the event that has the condition.
    if (!list || list === "statusEffects" || typeof id !== "string" || records[list].has(id)) continue;
    yield error(
      `event-condition:${scope}:${condition.type}:${id}`,
      location,
      `${kind} "${id}" does not exist.`,
      `Choose an existing ${kind?.toLowerCase()} or correct the condition.`,
    );
  }
}
