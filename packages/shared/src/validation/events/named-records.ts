import type { ActorTarget } from "../../model/event-values";
import type { CheckedProject } from "../checked-project";
import { error } from "../issue";
import type { CommandPlace, Finding } from "./command-place";

/** Makes the check that a record exists which a command names. `issue` begins the id of the finding. */
function mustExist(
  list: keyof CheckedProject["records"],
  issue: string,
  kind: string,
  suggestion: string,
): (id: string, at: CommandPlace) => Finding {
  return (id, at) =>
    at.project.records[list].has(id)
      ? undefined
      : error(`${issue}:${at.scope}:${id}`, at.location, `${kind} "${id}" does not exist.`, suggestion);
}

export const unknownEnemy = mustExist(
  "enemies",
  "event-enemy",
  "Battle enemy",
  "Choose an existing enemy or remove this command.",
);
export const unknownItem = mustExist(
  "items",
  "event-item",
  "Item",
  "Choose an existing item or remove this command.",
);
export const unknownShopItem = mustExist("items", "event-shop-item", "Shop item", "Choose an existing item.");
export const unknownSwitch = mustExist(
  "switches",
  "event-switch",
  "Switch",
  "Choose an existing switch or remove this command.",
);
export const unknownVariable = mustExist(
  "variables",
  "event-variable",
  "Variable",
  "Choose an existing variable or remove this command.",
);
export const unknownQuest = mustExist(
  "quests",
  "event-quest",
  "Quest",
  "Choose an existing quest or remove this command.",
);
export const unknownCommonEvent = mustExist(
  "commonEvents",
  "event-common",
  "Common event",
  "Choose an existing common event.",
);
export const unknownSkill = mustExist("skills", "event-skill", "Skill", "Choose an existing skill.");
export const unknownStatus = mustExist(
  "statusEffects",
  "event-status",
  "Status effect",
  "Choose an existing status effect.",
);
export const unknownNewMember = mustExist("actors", "event-actor", "Actor", "Choose an existing actor.");
export const unknownActor = mustExist("actors", "event-actor-target", "Actor", "Choose an existing actor.");
const unknownChosenActor = mustExist(
  "actors",
  "event-actor-target",
  "Actor",
  "Choose an existing actor, the leader, or the party.",
);

export function unknownTarget(target: ActorTarget, at: CommandPlace): Finding {
  return target.kind === "actor" ? unknownChosenActor(target.actorId, at) : undefined;
}
