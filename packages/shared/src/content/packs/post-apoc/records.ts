/*
 * Creates the pack's record builders from one tag, one set of skill timings and its creature list.
 */
import { packRecords } from "../writing/pack-records";
import { POST_APOC_CREATURES } from "./creatures";

export const { state, skill, item, enemy, beast, troop, actor } = packRecords("post-apoc", {
  tag: "post-apocalyptic",
  skill: { cooldownMs: 700, recoveryMs: 260, knockback: 6, hitstunMs: 140 },
  bossScale: 1.35,
  creatures: POST_APOC_CREATURES,
});
