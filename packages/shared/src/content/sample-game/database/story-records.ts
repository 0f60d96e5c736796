/*
 * Supplies the story state of the sample game: the on/off switches, one number variable and the
 * main quest. The parts are linked by id strings alone: the quest's objectives name switches built
 * from the table below, and events elsewhere turn these switches on or test them. Each function
 * builds new objects on every call, so a caller can change its result without affecting another
 * caller.
 */
import type { Quest } from "../../../model/quests";
import type { SwitchDefinition } from "../../../model/switches";
import type { VariableDefinition } from "../../../model/variables";

/**
 * Each row holds an id stem, a display name and a description. The stem "orin-recruited" becomes
 * the id "switch-orin-recruited", which the quest below and the elder's hints write out in full.
 * Changing a stem therefore means changing these strings too.
 */
const SWITCHES = [
  ["opening-seen", "Opening Seen", "Tobble has heard the bell; the opening never plays again."],
  ["lyra-recruited", "Lyra Recruited", "Lyra has joined on the farm road."],
  ["orin-recruited", "Orin Recruited", "Orin has joined in the forest."],
  ["rosa-recruited", "Rosa Recruited", "Rosa has joined in the workshop."],
  ["mateo-recruited", "Mateo Recruited", "Mateo has joined in the People’s Hall."],
  ["nadia-recruited", "Nadia Recruited", "Nadia has joined in the catacombs."],
  ["farm-chest-open", "Farm Chest Open", "The crypt’s key has been found among the crops."],
  ["commander-defeated", "Commander Defeated", "The Grave Caller hires nobody any more."],
  ["catacombs-unlocked", "Catacombs Unlocked", "The crypt’s door has been opened with its key."],
  ["boss-door-open", "Boss Door Open", "The lever has opened the Warden’s seal."],
  ["warden-defeated", "Grave Warden Defeated", "The Warden has been relieved."],
  [
    "farm-chest-open-itself",
    "Farm Chest Open Itself",
    "Off in early saves, where the chest has no switch of its own.",
  ],
  [
    "catacombs-unlocked-itself",
    "Catacombs Unlocked Itself",
    "Off in early saves, where the crypt’s door has no switch of its own.",
  ],
] as const;

/**
 * Every switch starts off, so a page or branch that asks for the value true stays closed until
 * some command turns the switch on.
 */
export const createSwitches = (): SwitchDefinition[] =>
  SWITCHES.map(([id, name, description]) => ({
    id: `switch-${id}`,
    name,
    defaultValue: false,
    description,
  }));

export const createVariables = (): VariableDefinition[] => [
  {
    id: "variable-zombies-defeated",
    name: "Zombies Defeated",
    type: "number",
    defaultValue: 0,
    description: "How many of the dead have been laid down again. Free for your own counting.",
  },
];

/**
 * The meaning of `targetId` depends on `type`: a switch id for "switch", an enemy id for
 * "defeat-enemy". The literal union on `type` also keeps the returned object assignable to a quest
 * objective; a plain string would be too wide.
 */
const objective = (id: string, description: string, type: "switch" | "defeat-enemy", targetId: string) => ({
  id: `objective-${id}`,
  description,
  type,
  targetId,
  requiredAmount: 1,
  optional: false,
  hidden: false,
});

/**
 * An objective's id and its target are independent: "objective-open-catacombs" watches
 * "switch-catacombs-unlocked". The elder calls this function both to begin the quest and to get
 * the id for her page condition, so the two can't drift apart.
 */
export const createGraveSealQuest = (): Quest => ({
  id: "quest-grave-seal",
  name: "The Broken Grave Seal",
  description: "The dead walk, because nobody stands the graveyard watch. Somebody has to take it over.",
  category: "Main Story",
  prerequisiteQuestIds: [],
  objectives: [
    objective(
      "recruit-lyra",
      "Find Lyra, who counts the dead on the farm road.",
      "switch",
      "switch-lyra-recruited",
    ),
    objective(
      "recruit-orin",
      "Find Orin, who follows the wounded into the forest.",
      "switch",
      "switch-orin-recruited",
    ),
    objective(
      "open-catacombs",
      "Open the crypt in the Old Graveyard. Its key lies in a chest between the crops.",
      "switch",
      "switch-catacombs-unlocked",
    ),
    objective(
      "defeat-warden",
      "Relieve the Grave Warden of his watch.",
      "defeat-enemy",
      "enemy-grave-warden",
    ),
  ],
  rewardExperience: 500,
  rewardCurrency: 250,
  rewardItemIds: ["item-warden-sigil"],
  repeatable: false,
});

export const createQuests = (): Quest[] => [createGraveSealQuest()];
