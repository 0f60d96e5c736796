import { createInitialEventState } from "@halvane/shared/events/state";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { HOTBAR_SIZE } from "./action-slots";
import { statsWithLoadout } from "./actor-progress";
import type { RuntimeState } from "./runtime-state";

/** The state of a new game: only the starting actor, at the project's starting position. */
export function createRuntimeState(bundle: ProjectBundle): RuntimeState {
  const { startingActorId, display } = bundle.manifest.settings;
  const actor = bundle.database.actors.find(({ id }) => id === startingActorId);
  if (!actor) throw new Error("Starting actor does not exist.");
  const { id, startingLevel, startingEquipment } = actor;
  const { maxHp, maxMp } = statsWithLoadout(bundle, actor, startingLevel, startingEquipment);
  return {
    ...createInitialEventState(bundle),
    selfSwitches: {},
    currency: 0,
    partyActorIds: [id],
    controlledActorId: id,
    partyActorLevels: { [id]: startingLevel },
    actorStatusEffectIds: {},
    actorStatusTimesLeft: {},
    actorHp: { [id]: maxHp },
    actorMp: { [id]: maxMp },
    actorLevel: { [id]: startingLevel },
    actorExperience: { [id]: 0 },
    actorEquipment: { [id]: { ...startingEquipment } },
    actorActionSkills: {},
    screenTint: { color: "#000000", opacity: 0 },
    weather: { kind: "none", intensity: 0.5 },
    timeOfDay: display.dayNight.startTime,
    mapTileChanges: {},
    questObjectiveProgress: {},
    hotbarItemIds: new Array<null>(HOTBAR_SIZE).fill(null),
    playTimeSeconds: 0,
    defeatedPersistentEnemies: [],
    defeatedEnemiesByMap: {},
    actorStatBonuses: {},
    actorLearnedSkillIds: {},
    actorForgottenSkillIds: {},
    actorNames: {},
    actorSpriteAssetIds: {},
    actorPortraitAssetIds: {},
  };
}
