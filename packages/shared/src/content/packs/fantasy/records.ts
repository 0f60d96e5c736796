import { packRecords } from "../writing/pack-records";

const blow = { animationAction: "attack" };

export const { state, skill, item, enemy, troop, actor } = packRecords("fantasy", {
  tag: "fantasy",
  skill: { cooldownMs: 500, recoveryMs: 220, knockback: 10, hitstunMs: 180 },
  skillOf: {
    attack: blow,
    skill: blow,
    magic: { animationAction: "cast", castTimeMs: 220, attackScaling: 0, canCritical: false },
  },
  bossScale: 1,
});
