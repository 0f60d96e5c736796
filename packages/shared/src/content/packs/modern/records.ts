import { packRecords } from "../writing/pack-records";

export const { state, skill, item, enemy, troop, actor } = packRecords("modern", {
  tag: "modern",
  skill: { cooldownMs: 700, recoveryMs: 260, knockback: 6, hitstunMs: 140 },
  bossScale: 1.35,
});
