import type { Actor } from "../../../model/actors";
import type { Enemy } from "../../../model/enemies";
import type { HitShape } from "../../../model/hit-shapes";
import type { Item } from "../../../model/items";
import type { Skill } from "../../../model/skills";
import { NO_EFFECT, type StatusEffect } from "../../../model/status-effects";
import type { EnemyTroop } from "../../../model/troops";
import {
  iconAssetId,
  packCharacterPortraitAssetId,
  packCharacterSheetAssetId,
  packCreatureSheetAssetId,
} from "../pack-paths";
import type { GenrePackCreature } from "../pack-record";
import { describeModifiers } from "./stats";

const MELEE_BOX: HitShape = { shape: "rectangle", x: 18, y: -16, width: 34, height: 28 };
export const BURST_BOX: HitShape = { shape: "circle", x: 0, y: -16, radius: 26 };

/** Defaults for the records of one pack. */
interface PackDefaults {
  /** The tag that follows "genre-pack" on the pack's records. */
  tag: string;
  /** Defaults for all skills. */
  skill: Pick<Skill, "cooldownMs" | "recoveryMs" | "knockback" | "hitstunMs">;
  /** Defaults for the skills of each category. */
  skillOf?: Partial<Record<Skill["category"], Partial<Skill>>>;
  bossScale: number;
  creatures: readonly GenrePackCreature[];
}

type Named = { id: string; name: string; description: string };
/** Without `iconId`, the icon has the record's own id. */
type Pictured = Named & { iconId?: string };
type Optional<T, Keys extends keyof T> = Partial<Pick<T, Keys>>;

type SkillInput = Pictured &
  Pick<Skill, "category" | "element" | "basePower"> &
  Optional<
    Skill,
    | "cooldownMs"
    | "resourceCost"
    | "range"
    | "target"
    | "knockback"
    | "superArmor"
    | "hitbox"
    | "statusEffectIds"
    | "tags"
  > & { action?: string };

type ItemInput = Pictured &
  Pick<Item, "category" | "price"> & {
    /** The slot for armor. Weapons always use their own slot. */
    slot?: "weapon" | "offhand" | "head" | "body" | "accessory";
    stack?: number;
    hp?: number;
    mp?: number;
    modifiers?: Item["statModifiers"];
    cures?: string[];
    tags?: string[];
  };

type EnemyInput = Named &
  Pick<Enemy, "color" | "level" | "stats" | "skillIds" | "experienceReward" | "currencyReward"> &
  Optional<Enemy, "dropItemIds" | "boss" | "elementRates" | "tags"> & { character?: string };

type ActorInput = Named &
  Pick<Actor, "color" | "stats" | "skillIds"> &
  Optional<Actor, "controllable" | "elementRates"> & {
    growth: Actor["statGrowth"];
    behavior: Actor["partyBehavior"];
    learned?: [level: number, skillId: string][];
    equipment?: Partial<Record<NonNullable<ItemInput["slot"]>, string>>;
  };

type TroopMember = [enemyId: string, x: number, y: number];

/**
 * Creates the database records of one pack. Packs use short ids ("bandit"), and these functions add the pack's
 * prefix.
 */
export function packRecords(packId: string, defaults: PackDefaults) {
  const prefixed = (kind: string) => (id: string) => `${kind}-${packId}-${id}`;
  const stateId = prefixed("state");
  const skillId = prefixed("skill");
  const itemId = prefixed("item");
  const enemyId = prefixed("enemy");
  const icon = (id: string) => iconAssetId(`${packId}-${id}`);
  const tagged = (tags: readonly string[] = []) => ["genre-pack", defaults.tag, ...tags];

  function state(
    id: string,
    name: string,
    description: string,
    changes: Partial<StatusEffect> = {},
  ): StatusEffect {
    return {
      id: stateId(id),
      iconAssetId: icon(`status-${id}`),
      name,
      description,
      durationMs: 8000,
      maximumStacks: 1,
      ...NO_EFFECT,
      ...changes,
    };
  }

  function skill({ id, iconId = id, action, statusEffectIds = [], tags, ...input }: SkillInput): Skill {
    return {
      id: skillId(id),
      iconAssetId: icon(iconId),
      resourceCost: 0,
      castTimeMs: 0,
      range: 44,
      target: "directional",
      attackScaling: 1,
      defenseScaling: 0.5,
      canCritical: true,
      superArmor: false,
      hitbox: structuredClone(MELEE_BOX),
      ...defaults.skill,
      ...defaults.skillOf?.[input.category],
      ...input,
      ...(action && { animationAction: action }),
      statusEffectIds: statusEffectIds.map(stateId),
      tags: tagged(tags),
      notes: "",
    };
  }

  function item({
    id,
    iconId = id,
    slot: wornAt,
    stack,
    hp = 0,
    mp = 0,
    modifiers = {},
    cures = [],
    ...input
  }: ItemInput) {
    const consumable = input.category === "consumable";
    const slot = input.category === "weapon" ? "weapon" : wornAt;
    return {
      ...input,
      description: `${describeModifiers(modifiers)} ${input.description}`.trim(),
      id: itemId(id),
      iconAssetId: icon(iconId),
      ...(slot && { equipSlotId: `slot-${slot}` }),
      maximumStack: stack ?? (slot ? 1 : 99),
      sellable: true,
      consumable,
      hpRecovery: hp,
      mpRecovery: mp,
      statModifiers: modifiers,
      statusEffectIds: [],
      curesStatusEffectIds: cures.map(stateId),
      ...(consumable && { useAnimationAction: "interact" }),
      tags: tagged(input.tags),
      notes: "",
    } satisfies Item;
  }

  /** Behavior rules: attack nearby targets with the first skill, and approach distant ones. */
  function behavior(id: string, attackId: string): Enemy["behavior"] {
    const rule = { threshold: 46, enabled: true };
    return [
      {
        id: `${enemyId(id)}-attack`,
        priority: 1,
        condition: "target-near",
        action: "use-skill",
        skillId: skillId(attackId),
        cooldownMs: 800,
        ...rule,
      },
      {
        id: `${enemyId(id)}-approach`,
        priority: 2,
        condition: "target-far",
        action: "approach",
        cooldownMs: 0,
        ...rule,
      },
    ];
  }

  /** Creates an enemy that looks like the pack's character with the same id, or like `character`. */
  function enemy(input: EnemyInput): Enemy {
    const { id, name, description, color, level, stats, experienceReward, currencyReward } = input;
    const { character = id, skillIds, dropItemIds = [], boss = false, elementRates = {}, tags } = input;
    const [attackId] = skillIds;
    if (!attackId) throw new Error(`The enemy "${id}" of the pack "${packId}" has no skill.`);
    return {
      id: enemyId(id),
      name,
      description,
      spriteAssetId: packCharacterSheetAssetId(packId, character),
      spriteScale: boss ? defaults.bossScale : 1,
      color,
      level,
      stats,
      skillIds: skillIds.map(skillId),
      detectionRange: 190,
      returnRange: 380,
      experienceReward,
      currencyReward,
      dropItemIds: dropItemIds.map(itemId),
      behavior: behavior(id, attackId),
      boss,
      elementRates,
      tags: tagged(tags),
      notes: "",
    };
  }

  /** Creates an enemy that looks like the pack's creature with the same id. */
  function beast(input: Omit<EnemyInput, "character" | "color">): Enemy {
    const drawn = defaults.creatures.find(({ id }) => id === input.id);
    if (!drawn) throw new Error(`The pack "${packId}" has no creature "${input.id}".`);
    return {
      ...enemy({ ...input, color: drawn.design.color }),
      spriteAssetId: packCreatureSheetAssetId(packId, drawn.id),
    };
  }

  /** The positions of members are in tiles, relative to the troop's anchor. */
  function troop(id: string, name: string, members: TroopMember[], tags?: string[]): EnemyTroop {
    return {
      schemaVersion: 1,
      id: prefixed("troop")(id),
      name,
      members: members.map(([member, x, y]) => ({ enemyId: enemyId(member), x, y })),
      tags: tagged(tags),
    };
  }

  /** Creates an actor that looks like the pack's character with the same id. */
  function actor(input: ActorInput): Actor {
    const { id, name, description, color, stats, growth, skillIds, behavior: partyBehavior } = input;
    const { learned = [], equipment = {}, controllable = true, elementRates = {} } = input;
    return {
      id: prefixed("actor")(id),
      name,
      nickname: "",
      description,
      color,
      spriteAssetId: packCharacterSheetAssetId(packId, id),
      portraitAssetId: packCharacterPortraitAssetId(packId, id),
      spriteScale: 1,
      startingLevel: 1,
      maximumLevel: 99,
      stats,
      experienceCurve: { base: 30, extra: 20, accelerationA: 30, accelerationB: 30 },
      statGrowth: growth,
      learnedSkills: learned.map(([level, learnedId]) => ({ level, skillId: skillId(learnedId) })),
      skillIds: skillIds.map(skillId),
      startingEquipment: Object.fromEntries(
        Object.entries(equipment).map(([slot, equipped]) => [`slot-${slot}`, itemId(equipped)]),
      ),
      controllable,
      partyBehavior,
      partyRules: [],
      elementRates,
      tags: tagged(["party"]),
      notes: "",
    };
  }

  return { state, skill, item, enemy, beast, troop, actor };
}
