/*
 * Fixes the pack's id, tag, skill timings and creature list once, so the builders taken from the
 * result, such as state and troop, share the same defaults wherever they are called.
 */
import { packRecords } from "../writing/pack-records";
import { FANTASY_CREATURES } from "./creatures";

const usesAttackAnimation = { animationAction: "attack" };

export const { state, skill, item, enemy, beast, troop, actor } = packRecords("fantasy", {
  tag: "fantasy",
  skill: { cooldownMs: 500, recoveryMs: 220, knockback: 10, hitstunMs: 180 },
  skillOf: {
    attack: usesAttackAnimation,
    skill: usesAttackAnimation,
    magic: { animationAction: "cast", castTimeMs: 220, attackScaling: 0, canCritical: false },
  },
  bossScale: 1,
  creatures: FANTASY_CREATURES,
});
