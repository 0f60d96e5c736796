/*
 * Defines the foes of the modern pack in two groups that differ in where their looks come from.
 * People name a character of the pack and state their color themselves, while creatures go through
 * beast, which derives both the look and the color from the foe's id. Both end up in enemy, which
 * builds the record, and the groups are joined at the end. Skills and dropped items are given as
 * ids, so those have to match the pack's own records.
 */
import type { Enemy } from "../../../model/enemies";
import { bodyColor } from "../writing/figures";
import { stats } from "../writing/stats";
import { MODERN_CREATURES } from "./creatures";
import { enemy } from "./records";

/**
 * The character field picks the sheet and may repeat: the scrapper and the hooligan share one, and
 * differ in color, level, stats and skills. Where no actor wears the same sheet, withFoesToWatch
 * gives both of them the same set of slower attack clips. Element rates are listed just for the
 * elements that matter, and follow the descriptions: rogue security in rubber has 0.4 for
 * lightning and 1.4 for fire. The foreman is marked as a boss twice, by the flag and by the tag,
 * so keep both in step.
 */
const PEOPLE = [
  enemy({
    id: "scrapper",
    name: "Scrapper",
    description:
      "Buys the pillars from the Foreman by weight, in bits. Thin and quick, and always in a hurry to get to the scales.",
    character: "hooligan",
    color: "#a83a3f",
    level: 2,
    stats: stats(70, 0, 3, 6, 0, 4, 11, 112),
    skillIds: ["jab"],
    experienceReward: 14,
    currencyReward: 8,
    dropItemIds: ["scrap-metal"],
  }),
  enemy({
    id: "hooligan",
    name: "Hooligan",
    description: "Came down to write his name on a wall. Needs a breather after every big swing.",
    character: "hooligan",
    color: "#c24a45",
    level: 3,
    stats: stats(150, 0, 3, 9, 0, 5, 9, 108),
    skillIds: ["big-swing", "jab"],
    experienceReward: 24,
    currencyReward: 14,
    dropItemIds: ["scrap-metal", "first-aid"],
  }),
  enemy({
    id: "looter",
    name: "Looter",
    description: "Took the lift last week, all of it. The crowbar leaves cuts that need seeing to.",
    character: "looter",
    color: "#6f7a45",
    level: 4,
    stats: stats(175, 0, 6, 11, 0, 6, 8, 104),
    skillIds: ["pry", "cheap-shot"],
    experienceReward: 32,
    currencyReward: 26,
    dropItemIds: ["copper-wire", "crowbar"],
  }),
  enemy({
    id: "rogue-security",
    name: "Rogue Security",
    description:
      "His firm went bust at Christmas. He kept the uniform and the taser. Rubber outside, and rubber burns.",
    character: "rogue-security",
    color: "#59636f",
    level: 6,
    stats: stats(170, 0, 7, 18, 0, 12, 8, 100),
    skillIds: ["taser-jolt", "haymaker"],
    experienceReward: 54,
    currencyReward: 38,
    dropItemIds: ["stab-vest"],
    elementRates: { lightning: 0.4, fire: 1.4 },
  }),
  enemy({
    id: "stalker",
    name: "Stalker",
    description:
      "Parked on Level -2 years ago and is still looking for the car. Don't shine a light in those eyes.",
    character: "stalker",
    color: "#5c7468",
    level: 7,
    stats: stats(160, 30, 9, 12, 16, 14, 12, 110),
    skillIds: ["creeping-damp", "shout-down"],
    experienceReward: 62,
    currencyReward: 30,
    dropItemIds: ["weeds", "jewellery"],
    elementRates: { dark: 0.4, nature: 0.3, light: 1.6 },
  }),
  enemy({
    id: "foreman",
    name: "The Foreman",
    description:
      "Wants the floor level, and takes an inch off every pillar until it is. Block, then strike. Hurt him and he hurries.",
    character: "foreman",
    color: "#e0913c",
    level: 10,
    stats: stats(560, 40, 5, 32, 10, 18, 10, 98),
    skillIds: ["haymaker", "big-swing", "shout-down"],
    experienceReward: 320,
    currencyReward: 260,
    dropItemIds: ["keycard", "sledgehammer"],
    boss: true,
    elementRates: { physical: 0.8, dark: 0.5, light: 1.5 },
    tags: ["boss"],
  }),
];

/** A foe that looks like the pack's creature of the same id. */
const beast = (input: Omit<Parameters<typeof enemy>[0], "character" | "creature" | "color">) =>
  enemy({ ...input, creature: input.id, color: bodyColor(MODERN_CREATURES, input.id) });

/**
 * Each id has to exist in MODERN_CREATURES, because beast uses it for the creature as well as for
 * the color lookup. The type of its input leaves out character, creature and color, so an entry
 * can't set them itself. For "rat-tide", the foe, its look and its color thus all come from that
 * one id. These foes get no clips with a wind-up, since setsOfFoes goes through the pack's
 * characters only. Drops are optional, and the stray dog and the roach tide have none.
 */
const CREATURES = [
  beast({
    id: "rat-tide",
    name: "Rat Tide",
    description: "They run downhill, like everything else here, and you're standing at the bottom.",
    level: 2,
    stats: stats(125, 0, 5, 6, 0, 3, 13, 122),
    skillIds: ["jab"],
    experienceReward: 16,
    currencyReward: 9,
    dropItemIds: ["scrap-metal"],
  }),
  beast({
    id: "stray-dog",
    name: "Stray Dog",
    description: "Somebody's, once. Faster than you, and it knows it.",
    level: 3,
    stats: stats(85, 0, 4, 5, 0, 4, 16, 142),
    skillIds: ["jab"],
    experienceReward: 20,
    currencyReward: 8,
  }),
  beast({
    id: "roach-tide",
    name: "Roach Tide",
    description: "The floor moves, then it bites. Stamping is a start.",
    level: 2,
    stats: stats(105, 0, 6, 12, 0, 2, 10, 104),
    skillIds: ["jab"],
    experienceReward: 16,
    currencyReward: 8,
  }),
  beast({
    id: "camera-drone",
    name: "Camera Drone",
    description: "Watches the bays for whoever doesn't pay. It has a taser for that, and you have no ticket.",
    level: 4,
    stats: stats(130, 0, 5, 9, 0, 8, 17, 126),
    skillIds: ["taser-jolt"],
    experienceReward: 28,
    currencyReward: 20,
    dropItemIds: ["copper-wire"],
  }),
  beast({
    id: "scrapyard-hulk",
    name: "Scrapyard Hulk",
    description: "Three cars that were parked too close together. Hard to dent and easy to outwalk.",
    level: 8,
    stats: stats(330, 0, 12, 26, 0, 12, 4, 76),
    skillIds: ["haymaker"],
    experienceReward: 130,
    currencyReward: 85,
    dropItemIds: ["scrap-metal"],
  }),
];

/**
 * Six people and five creatures. Their ids have to differ from each other, as packConflicts
 * compares a pack with the project and not with itself.
 */
export const MODERN_ENEMIES: Enemy[] = [...PEOPLE, ...CREATURES];
