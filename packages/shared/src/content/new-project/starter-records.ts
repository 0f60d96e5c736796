/*
 * Builds the sample content of a new project as plain data records. The functions share no state
 * and return a new object literal on each call. The records are tied together by id strings: the
 * hero and the crawler both use "skill-strike", the crawler drops "item-herb", and the quest
 * counts kills of "enemy-crawler". An id therefore has to be changed in every record that mentions
 * it. The hero's record is the one that depends on an argument.
 */
import type { Actor } from "../../model/actors";
import type { CommonEvent } from "../../model/common-events";
import type { Enemy } from "../../model/enemies";
import type { PartyFormation } from "../../model/formations";
import type { Item } from "../../model/items";
import type { ProjectCreationOptions } from "../../model/project-options";
import type { Quest } from "../../model/quests";
import type { Skill } from "../../model/skills";
import { NO_EFFECT, type StatusEffect } from "../../model/status-effects";
import type { SwitchDefinition } from "../../model/switches";
import type { VariableDefinition } from "../../model/variables";
import { BASE_STATS, DEFAULT_EXPERIENCE_CURVE, defaultStatGrowth } from "../../rules/starting-stats";
import { closeCombat } from "../close-combat";

/**
 * The hitbox covers x from 8 to 8 + 24 = 32, slightly past the range of 28, and y from -7 to 7, so
 * it is centred on its origin vertically.
 */
export function createStarterSkill(): Skill {
  return {
    id: "skill-strike",
    name: "Quick Strike",
    description: "A fast close-range attack.",
    category: "attack",
    resourceCost: 0,
    cooldownMs: 350,
    castTimeMs: 0,
    recoveryMs: 180,
    range: 28,
    target: "nearest-enemy",
    element: "physical",
    basePower: 8,
    attackScaling: 1,
    defenseScaling: 0.55,
    canCritical: true,
    knockback: 10,
    hitstunMs: 160,
    superArmor: false,
    hitbox: { shape: "rectangle", x: 8, y: -7, width: 24, height: 14 },
    statusEffectIds: [],
    tags: ["starter"],
    notes: "",
  };
}

/**
 * The shared defaults are spread into new objects, so changing a top-level stat of this hero
 * leaves the constants as they were. A party mode of "party" gives "balanced" behaviour, and any
 * other mode gives "manual".
 */
export function createStarterActor(partyMode: ProjectCreationOptions["partyMode"]): Actor {
  return {
    id: "actor-hero",
    name: "Hero",
    nickname: "",
    description: "A determined village guard.",
    color: "#50b7d4",
    startingLevel: 1,
    maximumLevel: 99,
    stats: { ...BASE_STATS },
    experienceCurve: { ...DEFAULT_EXPERIENCE_CURVE },
    statGrowth: { ...defaultStatGrowth },
    learnedSkills: [],
    skillIds: ["skill-strike"],
    startingEquipment: {},
    controllable: true,
    partyBehavior: partyMode === "party" ? "balanced" : "manual",
    partyRules: [],
    elementRates: {},
    tags: ["hero"],
    notes: "",
  };
}

/**
 * The six named stats must follow the BASE_STATS spread, or the base values would replace them. A
 * maxMp of 0 is enough here because "skill-strike" has a resourceCost of 0. The return range of
 * 220 is twice the detection range of 110.
 */
export function createStarterEnemy(): Enemy {
  return {
    id: "enemy-crawler",
    name: "Moss Crawler",
    description: "A small creature that protects its territory.",
    color: "#99c65d",
    level: 1,
    stats: {
      ...BASE_STATS,
      maxHp: 42,
      maxMp: 0,
      attack: 8,
      defense: 3,
      movementSpeed: 72,
      criticalChance: 0.02,
    },
    skillIds: ["skill-strike"],
    detectionRange: 110,
    returnRange: 220,
    experienceReward: 12,
    currencyReward: 5,
    dropItemIds: ["item-herb"],
    behavior: closeCombat("rule", "skill-strike", 30, 700),
    boss: false,
    elementRates: { fire: 1.5, physical: 0.85 },
    tags: ["starter"],
    notes: "",
  };
}

/**
 * The description repeats the value of hpRecovery as text, so the two have to be changed together.
 */
export function createStarterItem(): Item {
  return {
    id: "item-herb",
    name: "Brightleaf",
    description: "Restores 30 HP.",
    category: "consumable",
    price: 20,
    maximumStack: 99,
    sellable: true,
    consumable: true,
    hpRecovery: 30,
    mpRecovery: 0,
    statModifiers: {},
    statusEffectIds: [],
    curesStatusEffectIds: [],
    tags: ["healing"],
    notes: "",
  };
}

/**
 * The first offset is the origin. The others form mirrored pairs that widen from 0.6 to 1.1 on
 * either side as y grows from 0.7 to 1.4.
 */
export function createStarterFormation(): PartyFormation {
  return {
    id: "formation-wedge",
    name: "Wedge",
    offsets: [
      { x: 0, y: 0 },
      { x: -0.6, y: 0.7 },
      { x: 0.6, y: 0.7 },
      { x: -1.1, y: 1.4 },
      { x: 1.1, y: 1.4 },
    ],
  };
}

/**
 * damagePerSecond comes after the NO_EFFECT spread so that the neutral defaults cannot overwrite
 * it. The fields before the spread keep their values as long as NO_EFFECT does not define them. At
 * 2 per second for 8000 ms, one stack adds up to 16 damage.
 */
export function createStarterStatusEffect(): StatusEffect {
  return {
    id: "state-poison",
    name: "Poison",
    description: "Loses health over time.",
    durationMs: 8000,
    maximumStacks: 3,
    ...NO_EFFECT,
    damagePerSecond: 2,
  };
}

/**
 * The single objective is met by one defeat, and the empty prerequisite list puts no other quest
 * before this one.
 */
export function createStarterQuest(): Quest {
  return {
    id: "quest-first-defense",
    name: "First Defense",
    description: "Defeat a Moss Crawler outside the village.",
    category: "Village",
    prerequisiteQuestIds: [],
    objectives: [
      {
        id: "objective-crawler",
        description: "Defeat a Moss Crawler",
        type: "defeat-enemy",
        targetId: "enemy-crawler",
        requiredAmount: 1,
        optional: false,
        hidden: false,
      },
    ],
    rewardExperience: 20,
    rewardCurrency: 10,
    // The quest editor has no fields for these two settings.
    rewardItemIds: [],
    repeatable: false,
  };
}

export function createStarterSwitch(): SwitchDefinition {
  return {
    id: "switch-guide-spoken",
    name: "Spoke to Village Guide",
    defaultValue: false,
    description: "Tracks the first guide conversation.",
  };
}

/**
 * The default value has to agree with the declared type, here a number.
 */
export function createStarterVariable(): VariableDefinition {
  return {
    id: "variable-crawlers-defeated",
    name: "Crawlers Defeated",
    type: "number",
    defaultValue: 0,
    description: "Number of defeated Moss Crawlers.",
  };
}

export function createStarterCommonEvent(): CommonEvent {
  return {
    id: "common-heal",
    name: "Healing Point",
    trigger: "manual",
    commands: [
      { type: "restoreParty" },
      { type: "showText", speaker: "", text: "A warm light restores the party." },
    ],
  };
}
