/*
 * Makes the pack's record builders, which share one tag, set of skill timings and creature list.
 */
import { packRecords } from "../writing/pack-records";
import { SCI_FI_CREATURES } from "./creatures";

export const { state, skill, item, enemy, beast, troop, actor } = packRecords("sci-fi", {
  tag: "sci-fi",
  skill: { cooldownMs: 700, recoveryMs: 260, knockback: 6, hitstunMs: 140 },
  bossScale: 1.35,
  creatures: SCI_FI_CREATURES,
});
