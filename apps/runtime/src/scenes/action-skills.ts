import {
  type ActionSkillChoice,
  itemAnimationCompatible,
  resolveActionSkill,
} from "@halvane/shared/combat/action-skills";
import { cooldownMessage, notEnoughMpMessage } from "@halvane/shared/combat/skill-activation";
import { helpsAllies } from "@halvane/shared/combat/skill-targets";
import type { Actor } from "@halvane/shared/model/actors";
import type { Item } from "@halvane/shared/model/items";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Skill } from "@halvane/shared/model/skills";
import { type ActionSlot, equipmentActionSkillIds, equippedItems } from "@halvane/shared/rules/equipment";
import { actorSkillIds, levelOf, loadoutOf } from "../core/actor-progress";
import { nameOf } from "./actors";
import type { GameScene } from "./game-scene";
import { vitalsOf } from "./vitals";

/** If a skill's cooldown is longer than this, the hero uses another skill instead of waiting. */
const LONGEST_PAUSE_MS = 3000;

/** The equipped items whose skills the actor has animations for. */
function usableEquipment({ bundle, state }: GameScene, actor: Actor): Item[] {
  const slots = bundle.manifest.settings.equipSlots;
  return equippedItems(slots, loadoutOf(state, actor), bundle.database.items).filter((item) =>
    itemAnimationCompatible(item, actor, bundle),
  );
}

const learnedSkillIds = ({ state }: GameScene, actor: Actor) =>
  actorSkillIds(state, actor, levelOf(state, actor));

/** The ids of the learned skills, then of those that the equipment grants. */
export function skillIdsOf(scene: GameScene, actor: Actor): string[] {
  const granted = equipmentActionSkillIds(usableEquipment(scene, actor));
  return [...new Set([...learnedSkillIds(scene, actor), ...granted])];
}

/** The skill on the actor's attack key. `automatic` ignores the player's own choice. */
export function resolvedAction(
  scene: GameScene,
  actor: Actor,
  slot: ActionSlot,
  automatic = false,
): ActionSkillChoice | undefined {
  const chosen = automatic ? undefined : ownValue(scene.state.actorActionSkills, actor.id);
  const boundId = chosen && ownValue(chosen, slot);
  return resolveAmong(scene, scene.bundle.database.skills, actor, slot, boundId);
}

/**
 * The reason why the hero uses another skill instead of this one: too little MP or a long cooldown. Undefined if the
 * skill can be used soon.
 */
export function whyUnavailable(scene: GameScene, actor: Actor, skill: Skill): string | undefined {
  if (skill.resourceCost > vitalsOf(scene, actor).mp) return notEnoughMpMessage(nameOf(scene, actor));
  if (skill.cooldownMs <= LONGEST_PAUSE_MS) return undefined;
  const readyAt = ownValue(scene.playerSkillCooldowns.get(actor.id) ?? {}, skill.id) ?? 0;
  return readyAt > scene.time.now ? cooldownMessage(skill) : undefined;
}

/** The skill on the actor's attack key if it can be used, else a skill without a cost, if there is one. */
export function usableSkill(scene: GameScene, actor: Actor, slot: ActionSlot): Skill | undefined {
  const skill = resolvedAction(scene, actor, slot)?.skill;
  if (!skill || !whyUnavailable(scene, actor, skill)) return skill;
  const free = scene.bundle.database.skills.filter(
    (other) => other !== skill && other.resourceCost === 0 && !helpsAllies(other),
  );
  return resolveAmong(scene, free, actor, slot)?.skill;
}

function resolveAmong(
  scene: GameScene,
  skills: readonly Skill[],
  actor: Actor,
  slot: ActionSlot,
  boundId?: string,
): ActionSkillChoice | undefined {
  const equipment = usableEquipment(scene, actor);
  return resolveActionSkill(skills, learnedSkillIds(scene, actor), equipment, slot, boundId);
}
