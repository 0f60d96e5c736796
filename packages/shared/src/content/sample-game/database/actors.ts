import type { Actor } from "../../../model/actors";
import { SAMPLE_HERO_NAME } from "../../../model/engine";
import type { Stats } from "../../../model/stats";
import { BASE_STATS, DEFAULT_EXPERIENCE_CURVE } from "../../../rules/starting-stats";

interface Progression {
  /** Stat increases per level. */
  growth?: Actor["statGrowth"];
  learnedSkills?: Actor["learnedSkills"];
}

/** Creates a party member. `packId` names the animation set and the pictures. */
export function actor(
  id: string,
  name: string,
  description: string,
  packId: string,
  color: string,
  skills: readonly string[],
  behavior: Actor["partyBehavior"],
  stats: Partial<Stats> = {},
  { growth = {}, learnedSkills = [] }: Progression = {},
): Actor {
  return {
    id,
    name,
    nickname: "",
    description,
    color,
    spriteAssetId: `asset-sprite-${packId}-idle`,
    animationSetId: packId,
    portraitAssetId: `asset-portrait-${packId}`,
    shadowAssetId: "asset-shadow-character",
    spriteScale: 1,
    startingLevel: 1,
    maximumLevel: 99,
    stats: { ...BASE_STATS, ...stats },
    experienceCurve: { ...DEFAULT_EXPERIENCE_CURVE },
    statGrowth: growth,
    learnedSkills,
    skillIds: [...skills],
    startingEquipment: {},
    controllable: true,
    partyBehavior: behavior,
    partyRules: [],
    elementRates: { corruption: 0.8, light: 1.2 },
    tags: ["sample", "eight-direction", "production-pack"],
    notes: "",
  };
}

const equipped = (member: Actor, startingEquipment: Actor["startingEquipment"]): Actor => ({
  ...member,
  startingEquipment,
});

export const createActors = (): Actor[] => [
  equipped(
    actor(
      "actor-tobble",
      SAMPLE_HERO_NAME,
      "Second-best turnip puller of Red Spring, third-best sword. Late for everything but trouble.",
      "tobble",
      "#3c91c4",
      ["skill-sword-slash", "skill-bow-shot"],
      "manual",
      { maxHp: 120, maxMp: 28, attack: 17, agility: 12 },
      {
        growth: {
          maxHp: 14,
          maxMp: 4,
          attack: 2.5,
          defense: 1.5,
          magicAttack: 1,
          magicDefense: 1,
          agility: 1,
        },
        learnedSkills: [
          { level: 3, skillId: "skill-heavy-slash" },
          { level: 6, skillId: "skill-fire-arrow" },
        ],
      },
    ),
    { "slot-weapon": "item-village-sword", "slot-body": "item-guard-vest" },
  ),
  actor(
    "actor-lyra",
    "Lyra",
    "Scout. Counts everything that moves, and most things that have stopped.",
    "lyra",
    "#b95f78",
    ["skill-bow-shot"],
    "ranged",
    { maxHp: 88, maxMp: 30, attack: 13, agility: 18, movementSpeed: 140 },
    {
      growth: {
        maxHp: 9,
        maxMp: 4,
        attack: 2.2,
        defense: 1,
        magicAttack: 1,
        magicDefense: 1,
        agility: 2.5,
      },
      learnedSkills: [{ level: 4, skillId: "skill-fire-arrow" }],
    },
  ),
  actor(
    "actor-orin",
    "Orin",
    "Medic. Has buried enough friends to be rude to the ones who are left.",
    "orin",
    "#7660a2",
    ["skill-staff-strike", "skill-healing-light"],
    "healer",
    { maxHp: 92, maxMp: 56, magicAttack: 18, magicDefense: 13 },
    {
      growth: {
        maxHp: 9,
        maxMp: 8,
        attack: 1,
        defense: 1,
        magicAttack: 2.5,
        magicDefense: 2,
        agility: 0.5,
      },
      learnedSkills: [{ level: 5, skillId: "skill-protection" }],
    },
  ),
  equipped(
    actor(
      "actor-rosa",
      "Rosa",
      "Smith. Believes that most problems are nails, and has the proof with her.",
      "rosa",
      "#a85f3c",
      ["skill-hammer-swing"],
      "aggressive",
      { maxHp: 130, maxMp: 24, attack: 4, defense: 10, agility: 7, movementSpeed: 118 },
      {
        growth: {
          maxHp: 24,
          maxMp: 3,
          attack: 2.8,
          defense: 1.5,
          magicAttack: 0.5,
          magicDefense: 1,
          agility: 0.5,
        },
        learnedSkills: [{ level: 4, skillId: "skill-overhead-smash" }],
      },
    ),
    { "slot-weapon": "item-forge-hammer" },
  ),
  equipped(
    actor(
      "actor-mateo",
      "Mateo",
      "Stands in doorways. It is a talent, and on some nights it is the only one that counts.",
      "mateo",
      "#4d7a8c",
      ["skill-shield-bash"],
      "defensive",
      { maxHp: 145, maxMp: 22, attack: 6, defense: 14, agility: 6, movementSpeed: 115 },
      {
        growth: {
          maxHp: 15,
          maxMp: 3,
          attack: 1.8,
          defense: 2.5,
          magicAttack: 0.5,
          magicDefense: 1.5,
          agility: 0.5,
        },
        learnedSkills: [{ level: 5, skillId: "skill-shield-wall" }],
      },
    ),
    { "slot-weapon": "item-village-sword", "slot-offhand": "item-militia-shield" },
  ),
  equipped(
    actor(
      "actor-nadia",
      "Nadia",
      "Archivist. Went down into the catacombs for one book, eleven days ago.",
      "nadia",
      "#7c5ba8",
      ["skill-arcane-bolt"],
      "aggressive",
      { maxHp: 84, maxMp: 64, attack: 10, magicAttack: 20, magicDefense: 14, agility: 11 },
      {
        growth: {
          maxHp: 18,
          maxMp: 8,
          attack: 2,
          defense: 0.8,
          magicAttack: 3,
          magicDefense: 2,
          agility: 1,
        },
        learnedSkills: [{ level: 5, skillId: "skill-arcane-burst" }],
      },
    ),
    { "slot-weapon": "item-scholar-staff" },
  ),
];
