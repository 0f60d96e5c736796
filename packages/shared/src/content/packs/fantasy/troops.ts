/*
 * Groups creatures into the troops that are met together. A member is a creature id with two
 * offsets, so a troop keeps its formation wherever it is placed.
 */
import type { EnemyTroop } from "../../../model/troops";
import { troop } from "./records";

/**
 * Members of a troop need different offsets or they would share a spot: the gang's bandits take
 * -1,0 and 1,0, and the archer 0,-2. The dark knight's troop alone carries the "boss" tag.
 */
export const FANTASY_TROOPS: EnemyTroop[] = [
  troop("roadside-pair", "Roadside Pair", [
    ["bandit", -1, 0],
    ["bandit", 1, 0],
  ]),
  troop("highway-gang", "Highway Gang", [
    ["bandit", -1, 0],
    ["bandit", 1, 0],
    ["brigand-archer", 0, -2],
  ]),
  troop("crypt-guard", "Crypt Guard", [
    ["skeleton", -1, 0],
    ["skeleton", 1, 0],
    ["skeleton", 0, -1],
  ]),
  troop("cult-circle", "Cult Circle", [
    ["cultist", 0, -2],
    ["skeleton", -1, 0],
    ["skeleton", 1, 0],
  ]),
  troop("the-dark-knight", "The Dark Knight", [["dark-knight", 0, 0]], ["boss"]),
  troop("slimes", "Slimes", [
    ["slime", -1, 0],
    ["slime", 1, 1],
  ]),
  troop("wolf-pack", "Wolf Pack", [
    ["dire-wolf", -1, 0],
    ["dire-wolf", 1, 0],
    ["rat-swarm", 0, 1],
  ]),
  troop("crypt-things", "Crypt Things", [
    ["giant-spider", 0, -1],
    ["rat-swarm", 1, 1],
  ]),
];
