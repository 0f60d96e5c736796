import type { ActorTarget } from "../../model/event-values";
import { type NamedList, nameOfList } from "../../model/named-by-field";
import { error } from "../issue";
import type { CommandPlace, MaybeIssue } from "./command-place";

const OR_REMOVE = " or remove this command";

/** Returns a check that the record referenced by a command exists. `issue` is the first part of the issue's id. */
function mustExist(list: NamedList, issue: string, otherwise = "", kind = nameOfList(list)) {
  const advice = `Choose an existing ${nameOfList(list).toLowerCase()}${otherwise}.`;
  return (id: string, at: CommandPlace): MaybeIssue =>
    at.project.records[list].has(id)
      ? undefined
      : error(`${issue}:${at.scope}:${id}`, at.location, `${kind} "${id}" does not exist.`, advice);
}

export const unknownEnemy = mustExist("enemies", "event-enemy", OR_REMOVE, "Battle enemy");
export const unknownItem = mustExist("items", "event-item", OR_REMOVE);
export const unknownShopItem = mustExist("items", "event-shop-item", "", "Shop item");
export const unknownSwitch = mustExist("switches", "event-switch", OR_REMOVE);
export const unknownVariable = mustExist("variables", "event-variable", OR_REMOVE);
export const unknownQuest = mustExist("quests", "event-quest", OR_REMOVE);
export const unknownCommonEvent = mustExist("commonEvents", "event-common");
export const unknownSkill = mustExist("skills", "event-skill");
export const unknownStatus = mustExist("statusEffects", "event-status");
export const unknownNewMember = mustExist("actors", "event-actor");
export const unknownActor = mustExist("actors", "event-actor-target");
const unknownChosenActor = mustExist("actors", "event-actor-target", ", the leader, or the party");

export function unknownTarget(target: ActorTarget, at: CommandPlace): MaybeIssue {
  return target.kind === "actor" ? unknownChosenActor(target.actorId, at) : undefined;
}
