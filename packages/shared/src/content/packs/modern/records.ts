/*
 * Creates the record builders for the modern pack from one set of shared defaults, so a change to
 * a number here can affect many records at once.
 */
import { packRecords } from "../writing/pack-records";
import { MODERN_CREATURES } from "./creatures";

export const { state, skill, item, enemy, beast, troop, actor } = packRecords("modern", {
  tag: "modern",
  skill: { cooldownMs: 700, recoveryMs: 260, knockback: 6, hitstunMs: 140 },
  bossScale: 1.35,
  creatures: MODERN_CREATURES,
});
