/*
 * Groups the pack's enemies into troops, each with an id, a name, its members and, for the
 * overseer, a tag.
 */
import type { EnemyTroop } from "../../../model/troops";
import { troop } from "./records";

/**
 * Enemy ids are written without the pack's prefix. The first member stands at 0,0, a second at 1,1
 * and a third at 1,-1, so no two share a position. One enemy may occur twice, as in `strays`.
 */
export const POST_APOC_TROOPS: EnemyTroop[] = [
  troop("strays", "Two Strays", [
    ["stray", 0, 0],
    ["stray", 1, 1],
  ]),
  troop("raiders", "Raiding Party", [
    ["raider", 0, 0],
    ["stray", 1, 1],
    ["stray", 1, -1],
  ]),
  troop("plated-crew", "Plated Crew", [
    ["plated-raider", 0, 0],
    ["raider", 1, 1],
  ]),
  troop("blighted", "Night Shift", [
    ["blighted", 0, 0],
    ["blighted", 1, 1],
  ]),
  troop("carriers", "Carriers", [
    ["blight-carrier", 0, 0],
    ["blighted", 1, 1],
    ["blighted", 1, -1],
  ]),
  troop("overseer", "The Overseer", [["overseer", 0, 0]], ["boss"]),
  troop("hounds", "Hound Pack", [
    ["waste-hound", 0, 0],
    ["waste-hound", 1, 1],
    ["waste-hound", 1, -1],
  ]),
  troop("bloom", "Something Growing", [
    ["blight-ooze", 0, 0],
    ["spore-swarm", 1, 1],
  ]),
  troop("crawlers", "Crawlers", [
    ["tunnel-crawler", 0, 0],
    ["spore-swarm", 1, 1],
  ]),
];
