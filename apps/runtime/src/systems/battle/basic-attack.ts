import type { Skill } from "@halvane/shared/model/skills";

/** The attack animations for a party member without a melee skill, in order of preference. */
export const BASIC_ATTACK_ACTIONS = [
  "attack",
  "knife-attack",
  "staff-attack",
  "sword-attack1",
  "sword-attack",
  "hammer-attack1",
  "shield-bash",
] as const;

/** One skill object per action, so that results cached by skill stay valid. */
export const BASIC_ATTACK: ReadonlyMap<string, Skill> = new Map(
  BASIC_ATTACK_ACTIONS.map((animationAction) => [
    animationAction,
    {
      id: "skill-basic-attack-default",
      name: "Basic Attack",
      description: "",
      animationAction,
      category: "attack",
      resourceCost: 0,
      cooldownMs: 480,
      castTimeMs: 0,
      recoveryMs: 260,
      range: 40,
      target: "directional",
      element: "physical",
      basePower: 5,
      attackScaling: 1,
      defenseScaling: 0.5,
      canCritical: true,
      knockback: 6,
      hitstunMs: 140,
      superArmor: false,
      hitbox: { shape: "rectangle", x: 14, y: -14, width: 26, height: 22 },
      statusEffectIds: [],
      tags: [],
      notes: "",
    },
  ]),
);
