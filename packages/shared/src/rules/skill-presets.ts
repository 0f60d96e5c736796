import type { Skill } from "../model/skills";

const bladeBox = (width: number, height: number) => ({
  shape: "rectangle" as const,
  x: 0,
  y: 0,
  width,
  height,
});

/** The settings of each weapon type. With `superArmor`, a hit doesn't interrupt the swing. */
export const MELEE = {
  dagger: {
    animationAction: "knife-attack",
    basePower: 7,
    castTimeMs: 55,
    recoveryMs: 115,
    cooldownMs: 250,
    range: 30,
    hitbox: bladeBox(24, 18),
    knockback: 35,
    hitstunMs: 110,
  },
  sword: {
    animationAction: "sword-attack1",
    basePower: 10,
    castTimeMs: 90,
    recoveryMs: 180,
    cooldownMs: 350,
    range: 42,
    hitbox: bladeBox(36, 28),
    knockback: 75,
    hitstunMs: 180,
  },
  greatsword: {
    animationAction: "greatsword-attack",
    basePower: 25,
    castTimeMs: 300,
    recoveryMs: 350,
    cooldownMs: 800,
    range: 58,
    hitbox: bladeBox(44, 34),
    knockback: 155,
    hitstunMs: 330,
    superArmor: true,
  },
  spear: {
    animationAction: "spear-thrust",
    basePower: 17,
    castTimeMs: 170,
    recoveryMs: 240,
    cooldownMs: 520,
    range: 64,
    hitbox: bladeBox(48, 12),
    knockback: 110,
    hitstunMs: 200,
  },
  hammer: {
    animationAction: "hammer-attack1",
    basePower: 30,
    castTimeMs: 410,
    recoveryMs: 430,
    cooldownMs: 980,
    range: 44,
    hitbox: bladeBox(40, 40),
    knockback: 190,
    hitstunMs: 440,
    superArmor: true,
  },
} as const satisfies Record<string, Partial<Skill>>;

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

function meleeFields(family: keyof typeof MELEE): Partial<Skill> {
  return {
    category: "attack",
    target: "nearest-enemy",
    resourceCost: 0,
    superArmor: false,
    ...structuredClone(MELEE[family]),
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

/** Applies a weapon preset to a skill. Keeps the skill's name and status effects. */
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
      : meleeFields(preset === "heavy" ? "greatsword" : preset);
  return {
    ...kept,
    executionMode: "skill",
    contactGeometry: "skill",
    attackScaling: 1,
    defenseScaling: 0.5,
    ...fields,
  };
}
