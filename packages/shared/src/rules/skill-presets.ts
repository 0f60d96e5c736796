import type { Skill } from "../model/skills";

interface MeleeFamily {
  readonly action: string;
  readonly power: number;
  readonly windup: number;
  readonly recovery: number;
  readonly cooldown: number;
  readonly range: number;
  readonly width: number;
  readonly height: number;
  readonly knockback: number;
  readonly hitstun: number;
  /** The swing goes on when its owner is struck. */
  readonly isSteady?: boolean;
}

export const MELEE = {
  dagger: {
    action: "knife-attack",
    power: 7,
    windup: 55,
    recovery: 115,
    cooldown: 250,
    range: 30,
    width: 24,
    height: 18,
    knockback: 35,
    hitstun: 110,
  },
  sword: {
    action: "sword-attack1",
    power: 10,
    windup: 90,
    recovery: 180,
    cooldown: 350,
    range: 42,
    width: 36,
    height: 28,
    knockback: 75,
    hitstun: 180,
  },
  greatsword: {
    action: "greatsword-attack",
    power: 25,
    windup: 300,
    recovery: 350,
    cooldown: 800,
    range: 58,
    width: 44,
    height: 34,
    knockback: 155,
    hitstun: 330,
    isSteady: true,
  },
  spear: {
    action: "spear-thrust",
    power: 17,
    windup: 170,
    recovery: 240,
    cooldown: 520,
    range: 64,
    width: 48,
    height: 12,
    knockback: 110,
    hitstun: 200,
  },
  hammer: {
    action: "hammer-attack1",
    power: 30,
    windup: 410,
    recovery: 430,
    cooldown: 980,
    range: 44,
    width: 40,
    height: 40,
    knockback: 190,
    hitstun: 440,
    isSteady: true,
  },
} as const satisfies Record<string, MeleeFamily>;

export const SKILL_PRESETS = [
  "dagger",
  "sword",
  "greatsword",
  "spear",
  "hammer",
  "heavy",
  "bow",
  "spell",
] as const;
export type SkillPreset = (typeof SKILL_PRESETS)[number];

function meleeFields(family: MeleeFamily): Partial<Skill> {
  return {
    category: "attack",
    target: "nearest-enemy",
    animationAction: family.action,
    basePower: family.power,
    castTimeMs: family.windup,
    recoveryMs: family.recovery,
    cooldownMs: family.cooldown,
    range: family.range,
    resourceCost: 0,
    knockback: family.knockback,
    hitstunMs: family.hitstun,
    superArmor: family.isSteady ?? false,
    hitbox: { shape: "rectangle", x: 0, y: 0, width: family.width, height: family.height },
  };
}

const RANGED = {
  bow: {
    category: "skill",
    animationAction: "bow-release",
    basePower: 10,
    castTimeMs: 180,
    cooldownMs: 500,
    range: 720,
    resourceCost: 0,
    hitbox: { shape: "circle", x: 0, y: 0, radius: 4 },
    projectileSpeed: 400,
    projectileLifetimeMs: 1800,
  },
  spell: {
    category: "magic",
    animationAction: "cast",
    basePower: 18,
    castTimeMs: 230,
    cooldownMs: 650,
    range: 480,
    resourceCost: 6,
    hitbox: { shape: "circle", x: 0, y: 0, radius: 8 },
    projectileSpeed: 280,
    projectileLifetimeMs: 1700,
  },
} as const;

function rangedFields(preset: keyof typeof RANGED, projectileAssetId: string | undefined): Partial<Skill> {
  return {
    ...structuredClone(RANGED[preset]),
    target: "directional",
    recoveryMs: 220,
    knockback: 60,
    hitstunMs: 180,
    superArmor: false,
    ...(projectileAssetId && { projectileAssetId }),
    projectileCollidesWithTerrain: true,
  };
}

/** Turns a skill into an action of a weapon family. What the skill is called and what it inflicts stays. */
export function applySkillPreset(skill: Skill, preset: SkillPreset, projectileAssetId?: string): Skill {
  const {
    battleAnimationId: _animation,
    effectAssetId: _effect,
    iconAssetId: _icon,
    projectileAssetId: _projectile,
    projectileSpeed: _speed,
    projectileLifetimeMs: _lifetime,
    projectileCollidesWithTerrain: _terrain,
    ...kept
  } = structuredClone(skill);
  const fields =
    preset === "bow" || preset === "spell"
      ? rangedFields(preset, projectileAssetId)
      : meleeFields(MELEE[preset === "heavy" ? "greatsword" : preset]);
  return {
    ...kept,
    executionMode: "skill",
    contactGeometry: "skill",
    attackScaling: 1,
    defenseScaling: 0.5,
    ...fields,
  };
}
