import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { deserializeSave, serializeSave } from "@halvane/shared/rules/save-data";
import { describe, expect, it } from "vitest";
import { actorSkillIds, actorStats, initializeActorProgress } from "../core/actor-progress";
import { createRuntimeState } from "../core/new-game";
import { applySaveToRuntimeState, runtimeStateToSave } from "./save-conversion";

const bundle = createSmallProject();
bundle.commonEvents.push({
  id: "common-dungeon",
  name: "Enter the dungeon",
  trigger: "manual",
  commands: [{ type: "enableSave", enabled: false }],
});
const [hero, other] = bundle.database.actors;

describe("a new game", () => {
  it("starts with only the starting actor, at full health", () => {
    const state = createRuntimeState(bundle);
    expect(state.partyActorIds).toEqual([hero!.id]);
    expect(state.actorHp[hero!.id]).toBe(actorStats(bundle, state, hero!).maxHp);
    expect(state.hotbarItemIds).toEqual([null, null, null, null]);
  });

  it("refuses a project without its starting actor", () => {
    const broken = createSmallProject();
    broken.manifest.settings.startingActorId = "actor-nobody";
    expect(() => createRuntimeState(broken)).toThrow("Starting actor does not exist.");
  });
});

describe("an actor's stats and skills", () => {
  it("adds bonuses in whole numbers within the stat's range", () => {
    const state = createRuntimeState(bundle);
    const base = actorStats(bundle, state, hero!);
    state.actorStatBonuses[hero!.id] = { maxHp: -1_000_000, attack: 3, criticalChance: 0 };
    const stats = actorStats(bundle, state, hero!);
    expect(stats.maxHp).toBe(1);
    expect(stats.attack).toBe(base.attack + 3);
    expect([0, 1]).toContain(stats.criticalChance);
    expect(stats.criticalDamage).toBe(base.criticalDamage);
  });

  it("includes learned skills, without forgotten ones", () => {
    const state = createRuntimeState(bundle);
    const known = actorSkillIds(state, hero!, 1);
    state.actorLearnedSkillIds[hero!.id] = ["skill-new", known[0]!];
    state.actorForgottenSkillIds[hero!.id] = [known[0]!];
    expect(actorSkillIds(state, hero!, 1)).toEqual([...known.slice(1), "skill-new"]);
  });
});

describe("saving and loading", () => {
  it("restores a played game from its saved text", () => {
    const state = createRuntimeState(bundle);
    state.partyActorIds.push(other!.id);
    initializeActorProgress(bundle, state, other!);
    Object.assign(state, { currency: 12, playTimeSeconds: 59.9, playerPosition: { x: 3.4, y: 7 } });
    state.actorExperience[hero!.id] = 12.7;
    state.actorHp[hero!.id] = 3;
    state.actorStatusEffectIds = { [hero!.id]: ["status-poison"], [other!.id]: [] };
    state.actorStatusTimesLeft = { [hero!.id]: { "status-poison": 1200.5 }, [other!.id]: {} };
    state.mapTrack = { assetId: "asset-village-theme", volume: 0.3, rate: 0.8, pan: -1 };
    state.ambienceTrack = null;
    state.rememberedTrack = state.mapTrack;
    state.saveEnabled = false;
    state.pictures = [];
    state.movedEvents = { "event-guide": { x: 2, y: 3.5, direction: "west", opacity: 0.5 } };
    state.erasedEventIds = ["event-boulder"];
    state.playerDirection = "north";
    state.quests["quest-slime"] = "active";
    state.questObjectiveProgress = {
      "quest-slime": { "objective-slime": 2 },
      "quest-unknown": { "objective-slime": 1 },
    };
    state.mapTileChanges["map-village"] = [{ layerId: "layer-ground", x: 1, y: 1, tileId: 2 }];
    const save = deserializeSave(serializeSave(runtimeStateToSave(bundle, state, 2)));
    expect(save).toMatchObject({ slot: 2, playTimeSeconds: 59 });

    const loaded = createRuntimeState(bundle);
    Object.assign(loaded, { menuEnabled: false });
    applySaveToRuntimeState(bundle, loaded, save);
    expect(loaded).toEqual({
      ...state,
      playTimeSeconds: 59,
      menuEnabled: true,
      visit: expect.objectContaining({ hasBegun: true, begun: [] }),
      actorExperience: { ...state.actorExperience, [hero!.id]: 12 },
      actorActionSkills: { [hero!.id]: {}, [other!.id]: {} },
      questObjectiveProgress: { "quest-slime": { "objective-slime": 2 } },
    });
  });

  it("loads an actor with full HP at full HP, even if the author has changed the maximum", () => {
    const project = createSmallProject();
    const state = createRuntimeState(project);
    const healthy = runtimeStateToSave(project, state, 0);
    state.actorHp[hero!.id] = 3;
    const hurt = runtimeStateToSave(project, state, 0);
    const changed = createSmallProject();
    changed.database.actors[0]!.stats.maxHp += 50;
    const loadedHp = [healthy, hurt].map((save) => {
      const loaded = createRuntimeState(changed);
      applySaveToRuntimeState(changed, loaded, save);
      return loaded.actorHp[hero!.id];
    });
    expect(loadedHp).toEqual([createRuntimeState(changed).actorHp[hero!.id], 3]);
  });

  it("drops party members that the project no longer has", () => {
    const state = createRuntimeState(bundle);
    const save = runtimeStateToSave(bundle, state, 0);
    applySaveToRuntimeState(bundle, state, { ...save, partyActorIds: [hero!.id, "actor-gone", other!.id] });
    expect(state.partyActorIds).toEqual([hero!.id, other!.id]);
  });

  it("fits the hotbar to its four slots", () => {
    const state = createRuntimeState(bundle);
    const save = runtimeStateToSave(bundle, state, 0);
    applySaveToRuntimeState(bundle, state, { ...save, hotbarItemIds: ["item-potion"] });
    expect(state.hotbarItemIds).toEqual(["item-potion", null, null, null]);
  });

  it("puts equipment back into its slots, and items without a slot into one that fits", () => {
    const project = createSmallProject();
    const { items } = project.database;
    const { equipSlotId: _slot, ...weapon } = items.find(({ category }) => category === "weapon")!;
    items.push({ ...weapon, id: "item-loose-blade" }, { ...weapon, id: "item-charm", category: "material" });
    const state = createRuntimeState(project);
    const save = runtimeStateToSave(project, state, 0);
    save.actorState[hero!.id]!.equipmentIds = ["item-gone", "item-loose-blade", "item-charm", weapon.id];
    applySaveToRuntimeState(project, state, save);
    expect(state.actorEquipment[hero!.id]).toEqual({
      "slot-weapon": weapon.id,
      "slot-accessory": "item-charm",
    });
  });
});
