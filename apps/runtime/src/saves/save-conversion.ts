import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import { ownValue } from "@halvane/shared/model/own-value";
import { equippedItems, itemFitsSlot } from "@halvane/shared/rules/equipment";
import { skillsAtLevel } from "@halvane/shared/rules/levels";
import { createNewSave, type SaveData, type SavedActor } from "@halvane/shared/rules/save-data";
import { HOTBAR_SIZE } from "../core/action-slots";
import { actorStats, initializeActorProgress, levelOf, loadoutOf } from "../core/actor-progress";
import { recordsOf } from "../core/project-records";
import type { RuntimeState } from "../core/runtime-state";
import { mapValues } from "./id-tables";
import { saveForThisGame } from "./save-for-this-game";

export function runtimeStateToSave(bundle: ProjectBundle, state: RuntimeState, slot: number): SaveData {
  const { manifest } = bundle;
  const save = createNewSave(
    manifest.id,
    manifest.gameVersion,
    state.currentMapId,
    { ...state.playerPosition },
    state.controlledActorId,
    slot,
  );
  return {
    ...save,
    title: manifest.gameTitle,
    playTimeSeconds: Math.floor(state.playTimeSeconds),
    partyActorIds: [...state.partyActorIds],
    actorState: mapKeys(state.partyActorIds, (actorId) => actorProgress(bundle, state, actorId)),
    inventory: { ...state.inventory },
    currency: state.currency,
    switches: { ...state.switches },
    variables: { ...state.variables },
    selfSwitches: { ...state.selfSwitches },
    quests: mapValues(state.quests, (questState, questId) => ({
      state: questState,
      objectiveProgress: { ...ownValue(state.questObjectiveProgress, questId) },
    })),
    defeatedPersistentEnemies: [...state.defeatedPersistentEnemies],
    defeatedEnemiesByMap: mapValues(state.defeatedEnemiesByMap, (ids) => [...ids]),
    hotbarItemIds: Array.from(state.hotbarItemIds, (itemId) => itemId ?? null),
    screenTint: { ...state.screenTint },
    weather: { ...state.weather },
    timeOfDay: state.timeOfDay,
    mapTileChanges: mapValues(state.mapTileChanges, (changes) => changes.map((change) => ({ ...change }))),
    movedMaps: movedMaps(bundle, [state.currentMapId, ...Object.keys(state.mapTileChanges)]),
    actorStatBonuses: mapValues(state.actorStatBonuses, (bonuses) => ({ ...bonuses })),
    actorLearnedSkillIds: mapValues(state.actorLearnedSkillIds, (ids) => [...ids]),
    actorForgottenSkillIds: mapValues(state.actorForgottenSkillIds, (ids) => [...ids]),
    actorNames: { ...state.actorNames },
    actorSpriteAssetIds: { ...state.actorSpriteAssetIds },
    actorPortraitAssetIds: { ...state.actorPortraitAssetIds },
    mapTrack: state.mapTrack,
    ambienceTrack: state.ambienceTrack ?? null,
    rememberedTrack: state.rememberedTrack ?? null,
    pictures: state.pictures ?? [],
    movedEvents: { ...state.movedEvents },
    erasedEventIds: [...(state.erasedEventIds ?? [])],
    visit: state.visit,
    saveEnabled: state.saveEnabled ?? true,
    menuEnabled: state.menuEnabled ?? true,
    playerDirection: state.playerDirection ?? save.playerDirection,
  };
}

function movedMaps(bundle: ProjectBundle, mapIds: readonly string[]): Record<string, Point> {
  const { maps } = recordsOf(bundle);
  return Object.fromEntries(
    mapIds.flatMap((id) => {
      const moved = maps.get(id)?.moved;
      return moved ? [[id, moved]] : [];
    }),
  );
}

function actorProgress(bundle: ProjectBundle, state: RuntimeState, actorId: string): SavedActor {
  const actor = recordsOf(bundle).actors.get(actorId);
  const stats = actor && actorStats(bundle, state, actor);
  const level = actor ? levelOf(state, actor) : (ownValue(state.actorLevel, actorId) ?? 1);
  const loadout = actor ? loadoutOf(state, actor) : (ownValue(state.actorEquipment, actorId) ?? {});
  const slots = bundle.manifest.settings.equipSlots;
  const statusEffectIds = ownValue(state.actorStatusEffectIds, actorId) ?? [];
  return {
    level,
    experience: Math.max(0, Math.floor(ownValue(state.actorExperience, actorId) ?? 0)),
    hp: ownValue(state.actorHp, actorId) ?? stats?.maxHp ?? 1,
    mp: ownValue(state.actorMp, actorId) ?? stats?.maxMp ?? 0,
    maxHp: stats?.maxHp,
    maxMp: stats?.maxMp,
    equipmentIds: equippedItems(slots, loadout, bundle.database.items).map(({ id }) => id),
    skillIds: actor ? skillsAtLevel(actor, level) : [],
    statusEffectIds: [...statusEffectIds],
    statusTimesLeft: Object.fromEntries(
      Object.entries(ownValue(state.actorStatusTimesLeft, actorId) ?? {}).filter(([id]) =>
        statusEffectIds.includes(id),
      ),
    ),
    actionSkillIds: { ...ownValue(state.actorActionSkills, actorId) },
  };
}

/**
 * Loads a save into the running game's state. Changes the object in place, because every system has a reference to
 * it.
 */
export function applySaveToRuntimeState(bundle: ProjectBundle, state: RuntimeState, saved: SaveData): void {
  const save = saveForThisGame(bundle, saved);
  const ofActors = <Value>(read: (progress: SavedActor) => Value) => mapValues(save.actorState, read);
  const loaded: Partial<RuntimeState> = {
    currentMapId: save.currentMapId,
    playerPosition: { ...save.playerPosition },
    controlledActorId: save.controlledActorId,
    currency: save.currency,
    saveEnabled: save.saveEnabled,
    menuEnabled: save.menuEnabled,
    timeOfDay: save.timeOfDay,
    playTimeSeconds: save.playTimeSeconds,
    screenTint: { ...save.screenTint },
    weather: { ...save.weather },
    partyActorIds: [...save.partyActorIds],
    defeatedPersistentEnemies: [...save.defeatedPersistentEnemies],
    defeatedEnemiesByMap: mapValues(save.defeatedEnemiesByMap, (ids) => [...ids]),
    inventory: { ...save.inventory },
    switches: { ...save.switches },
    variables: { ...save.variables },
    selfSwitches: { ...save.selfSwitches },
    quests: mapValues(save.quests, (quest) => quest.state),
    questObjectiveProgress: mapValues(save.quests, (quest) => ({ ...quest.objectiveProgress })),
    actorHp: { ...unlessFull(save, "hp", "maxHp"), ...(hasFallen(save) && { [save.controlledActorId]: 1 }) },
    actorMp: unlessFull(save, "mp", "maxMp"),
    actorLevel: ofActors(({ level }) => level),
    actorExperience: ofActors(({ experience }) => experience),
    actorEquipment: ofActors(({ equipmentIds }) => loadoutFrom(bundle, equipmentIds)),
    actorStatusEffectIds: ofActors(({ statusEffectIds }) => [...statusEffectIds]),
    actorStatusTimesLeft: ofActors(({ statusTimesLeft }) => ({ ...statusTimesLeft })),
    actorActionSkills: ofActors(({ actionSkillIds }) => ({ ...actionSkillIds })),
    hotbarItemIds: Array.from({ length: HOTBAR_SIZE }, (_, index) => save.hotbarItemIds[index] ?? null),
    mapTileChanges: mapValues(save.mapTileChanges, (changes) => changes.map((change) => ({ ...change }))),
    actorStatBonuses: mapValues(save.actorStatBonuses, (bonuses) => ({ ...bonuses })),
    actorLearnedSkillIds: mapValues(save.actorLearnedSkillIds, (ids) => [...ids]),
    actorForgottenSkillIds: mapValues(save.actorForgottenSkillIds, (ids) => [...ids]),
    actorNames: { ...save.actorNames },
    actorSpriteAssetIds: { ...save.actorSpriteAssetIds },
    actorPortraitAssetIds: { ...save.actorPortraitAssetIds },
    mapTrack: save.mapTrack,
    ambienceTrack: save.ambienceTrack,
    rememberedTrack: save.rememberedTrack,
    pictures: save.pictures,
    movedEvents: { ...save.movedEvents },
    erasedEventIds: [...save.erasedEventIds],
    visit: save.visit,
    playerDirection: save.playerDirection,
  };
  Object.assign(state, loaded);
  for (const actorId of state.partyActorIds) {
    const actor = recordsOf(bundle).actors.get(actorId);
    if (actor) initializeActorProgress(bundle, state, actor);
  }
}

/**
 * The actors' HP or MP. Leaves out full ones: they are then set to the current maximum, which the author may have
 * changed since.
 */
function unlessFull({ actorState }: SaveData, value: "hp" | "mp", maximum: "maxHp" | "maxMp") {
  const spent = Object.entries(actorState).filter(([, actor]) => actor[value] !== actor[maximum]);
  return mapValues(Object.fromEntries(spent), (actor) => actor[value]);
}

/**
 * Whether the whole party is defeated. In that case, the leader is loaded with 1 HP to prevent an immediate game
 * over.
 */
function hasFallen({ partyActorIds, actorState }: SaveData): boolean {
  return partyActorIds.every((actorId) => ownValue(actorState, actorId)?.hp === 0);
}

/**
 * Puts saved equipment back into its slots. Leaves out items that the project no longer has, and weapons and armor
 * without a slot. Other items without a slot, such as a charm, go into the first slot that fits.
 */
function loadoutFrom(bundle: ProjectBundle, equipmentIds: readonly string[]): Record<string, string> {
  const items = equipmentIds.flatMap((itemId) => recordsOf(bundle).items.get(itemId) ?? []);
  const loadout: Record<string, string> = {};
  for (const { id, equipSlotId } of items) if (equipSlotId) loadout[equipSlotId] = id;
  for (const item of items) {
    if (item.equipSlotId || item.category === "weapon" || item.category === "armor") continue;
    const slot = bundle.manifest.settings.equipSlots.find(
      (candidate) => !Object.hasOwn(loadout, candidate.id) && itemFitsSlot(item, candidate),
    );
    if (slot) loadout[slot.id] = item.id;
  }
  return loadout;
}

function mapKeys<Value>(keys: readonly string[], read: (key: string) => Value): Record<string, Value> {
  return Object.fromEntries(keys.map((key) => [key, read(key)]));
}
