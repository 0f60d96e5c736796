import type { EnemyTroop } from "../../../model/troops";
import { troop } from "./records";

export const MODERN_TROOPS: EnemyTroop[] = [
  troop("hooligans", "Hooligans", [
    ["hooligan", 0, 0],
    ["scrapper", 1, 1],
    ["scrapper", 1, -1],
  ]),
  troop("looters", "Looters", [
    ["looter", 0, 0],
    ["scrapper", 1, 1],
  ]),
  troop("scrappers", "Scrappers", [
    ["scrapper", 0, 0],
    ["scrapper", 1, 1],
  ]),
  troop("patrol", "Rogue Patrol", [
    ["rogue-security", 0, 0],
    ["rogue-security", 1, 1],
  ]),
  troop("something-down-here", "Something Down Here", [
    ["stalker", 0, 0],
    ["looter", 1, 1],
    ["looter", 1, -1],
  ]),
  troop("foreman", "The Foreman", [["foreman", 0, 0]], ["boss"]),
  troop("vermin", "Vermin", [
    ["rat-tide", 0, 0],
    ["roach-tide", 1, 1],
  ]),
  troop("strays", "Strays", [
    ["stray-dog", 0, 0],
    ["stray-dog", 1, 1],
  ]),
  troop("drone-patrol", "Drone Patrol", [
    ["camera-drone", 0, 0],
    ["rat-tide", 1, 1],
  ]),
];
