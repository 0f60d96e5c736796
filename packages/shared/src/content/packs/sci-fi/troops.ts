/*
 * Groups the pack's enemies into troops that fight together. Each member is an enemy id with two
 * position numbers, and `troop` turns these short rows into full records.
 */
import type { EnemyTroop } from "../../../model/troops";
import { troop } from "./records";

/**
 * The first member stands at 0, 0 and the others at 1, 1 and 1, -1, so no two share a place. The
 * captain fights alone and carries the "boss" tag.
 */
export const SCI_FI_TROOPS: EnemyTroop[] = [
  troop("scavengers", "Two Scavengers", [
    ["scavenger", 0, 0],
    ["scavenger", 1, 1],
  ]),
  troop("raider-party", "Boarding Party", [
    ["raider", 0, 0],
    ["scavenger", 1, 1],
    ["scavenger", 1, -1],
  ]),
  troop("patrol", "Security Patrol", [
    ["security-drone", 0, 0],
    ["security-drone", 1, 1],
  ]),
  troop("infected", "Lost Crew", [
    ["infected", 0, 0],
    ["infected", 1, 1],
  ]),
  troop("cult-cell", "Taking Dictation", [
    ["void-cultist", 0, 0],
    ["infected", 1, 1],
    ["infected", 1, -1],
  ]),
  troop("breach-captain", "Captain Ruane", [["breach-captain", 0, 0]], ["boss"]),
  troop("maintenance", "Maintenance Crew", [
    ["maintenance-walker", 0, 0],
    ["hull-tick", 1, 1],
  ]),
  troop("drone-flight", "Drone Flight", [
    ["scout-drone", 0, 0],
    ["scout-drone", 1, 1],
    ["scout-drone", 1, -1],
  ]),
  troop("ooze-bloom", "Gel Leak", [
    ["nanite-ooze", 0, 0],
    ["hull-tick", 1, 1],
  ]),
];
