import type { SaveData } from "@halvane/shared/rules/save-data";
import type { ProjectRecords } from "../core/project-records";
import { withRenamedKey } from "./id-tables";

/**
 * If the author has replaced the hero with another actor and deleted the old one, the new hero takes over the old
 * one's place in the party, level and equipment.
 */
export function followNewHero({ actors }: ProjectRecords, heroId: string, save: SaveData): SaveData {
  const { partyActorIds, controlledActorId } = save;
  // The old hero was the party's first member. If an update deletes a follower while the hero is away, the hero must not
  // take the follower's place.
  const oldId = partyActorIds[0]!;
  if (actors.has(oldId) || partyActorIds.includes(heroId)) return save;
  const follow = (actorId: string) => (actorId === oldId ? heroId : actorId);
  return {
    ...save,
    partyActorIds: partyActorIds.map(follow),
    controlledActorId: follow(controlledActorId),
    actorState: withRenamedKey(save.actorState, oldId, heroId),
    actorNames: withRenamedKey(save.actorNames, oldId, heroId),
    actorStatBonuses: withRenamedKey(save.actorStatBonuses, oldId, heroId),
    actorLearnedSkillIds: withRenamedKey(save.actorLearnedSkillIds, oldId, heroId),
    actorForgottenSkillIds: withRenamedKey(save.actorForgottenSkillIds, oldId, heroId),
  };
}
