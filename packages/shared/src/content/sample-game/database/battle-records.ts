import { DEFAULT_ELEMENTS, type ElementDefinition } from "../../../model/elements";
import type { PartyFormation } from "../../../model/formations";
import { NO_EFFECT, type StatusEffect } from "../../../model/status-effects";
import type { EnemyTroop } from "../../../model/troops";

export const createElements = (): ElementDefinition[] => [
  ...structuredClone(DEFAULT_ELEMENTS),
  { id: "element-corruption", name: "Corruption", key: "corruption", color: "#7fa86b" },
];

export const createStatusEffects = (): StatusEffect[] => [
  {
    ...NO_EFFECT,
    id: "state-burn",
    name: "Burn",
    description: "On fire. Loses health until it goes out.",
    durationMs: 5000,
    maximumStacks: 2,
    damagePerSecond: 3,
  },
  {
    ...NO_EFFECT,
    id: "state-corruption",
    name: "Corruption",
    description: "The grave pulls. Slower, softer and weaker, and every splash of it counts.",
    durationMs: 7000,
    maximumStacks: 3,
    damagePerSecond: 1,
    attackMultiplier: 0.95,
    defenseMultiplier: 0.85,
    movementMultiplier: 0.8,
  },
  {
    ...NO_EFFECT,
    id: "state-defense-up",
    name: "Defense Up",
    description: "Hits hurt less, because somebody stands in front of you, or something does.",
    durationMs: 8000,
    maximumStacks: 1,
    defenseMultiplier: 1.3,
  },
];

/** The leader is in front, with the others a step behind on either side. */
export const createFormations = (): PartyFormation[] => [
  {
    id: "formation-column",
    name: "Column",
    offsets: [
      { x: 0, y: 0 },
      { x: -0.7, y: 0.8 },
      { x: 0.7, y: 0.8 },
    ],
  },
];

/** The troops for random encounters on the fields. */
export const createTroops = (): EnemyTroop[] => [
  {
    schemaVersion: 1,
    id: "troop-farmland-pair",
    name: "Shambling Pair",
    members: [
      { enemyId: "enemy-shambler", x: 0, y: 0 },
      { enemyId: "enemy-shambler", x: 1.5, y: 0.5 },
    ],
    tags: ["farmland"],
  },
  {
    schemaVersion: 1,
    id: "troop-farmland-runners",
    name: "Runner Ambush",
    members: [
      { enemyId: "enemy-runner", x: -1, y: 0 },
      { enemyId: "enemy-runner", x: 1, y: 0 },
      { enemyId: "enemy-shambler", x: 0, y: 1.5 },
    ],
    tags: ["farmland"],
  },
];
