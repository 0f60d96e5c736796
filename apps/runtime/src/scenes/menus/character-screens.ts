import type { Actor } from "@halvane/shared/model/actors";
import { ownValue } from "@halvane/shared/model/own-value";
import { levelOf, loadoutOf } from "../../core/actor-progress";
import { createEquipScreen } from "../../ui/menus/equip-screen";
import type { CharacterScreenDependencies } from "../../ui/menus/party-switcher";
import { createSkillsScreen } from "../../ui/menus/skills-screen";
import { createStatusScreen } from "../../ui/menus/status-screen";
import { resolvedAction, skillIdsOf } from "../action-skills";
import { currentActor, nameOf, statsOf } from "../actors";
import { assignActionSkill, equipItem } from "../equipment";
import type { GameScene } from "../game-scene";
import { vitalsOf } from "../vitals";
import { pushScreen } from "./push-screen";

function party({ state, records }: GameScene): Actor[] {
  return state.partyActorIds.flatMap((actorId) => records.actors.get(actorId) ?? []);
}

/** Functions that all character screens share, so that they show the same party member. */
function shownMember(scene: GameScene): CharacterScreenDependencies {
  const { state, bundle, dependencies } = scene;
  return {
    bundle,
    party: () => party(scene),
    actor: () => party(scene).find(({ id }) => id === scene.screenActorId) ?? currentActor(scene),
    setActor(actorId) {
      scene.screenActorId = actorId;
    },
    nameOf: (actor) => nameOf(scene, actor),
    level: (actor) => levelOf(state, actor),
    loadout: (actor) => loadoutOf(state, actor),
    assetUrl: dependencies.assetAddress,
  };
}

export function openEquip(scene: GameScene): void {
  const screen = createEquipScreen({
    ...shownMember(scene),
    equip: (...change) => equipItem(scene, ...change),
    inventory: () => scene.state.inventory,
  });
  pushScreen(scene, screen, "equip");
}

export function openStatus(scene: GameScene): void {
  const { state, world, dependencies } = scene;
  const screen = createStatusScreen({
    ...shownMember(scene),
    experience: ({ id }) => ownValue(state.actorExperience, id) ?? 0,
    stats: (actor) => statsOf(scene, actor),
    vitals: (actor) => vitalsOf(scene, actor),
    statusEffectIds: ({ id }) => ownValue(state.actorStatusEffectIds, id) ?? [],
    statusRemainingMs: (actor, statusId) =>
      world.combat?.combatants.find(({ id }) => id === actor.id)?.statuses.find(({ id }) => id === statusId)
        ?.remainingMs,
    portraitUrl: ({ id, portraitAssetId }) =>
      dependencies.assetAddress(ownValue(state.actorPortraitAssetIds, id) ?? portraitAssetId),
  });
  pushScreen(scene, screen, "status");
}

export function openSkills(scene: GameScene): void {
  const screen = createSkillsScreen({
    ...shownMember(scene),
    skillIds: (actor) => skillIdsOf(scene, actor),
    binding(actor, slot) {
      const action = resolvedAction(scene, actor, slot);
      return action?.source === "binding" ? action.skill.id : undefined;
    },
    automatic: (actor, slot) => resolvedAction(scene, actor, slot, true)?.skill.id,
    bind: (...choice) => assignActionSkill(scene, ...choice),
  });
  pushScreen(scene, screen, "skills");
}
