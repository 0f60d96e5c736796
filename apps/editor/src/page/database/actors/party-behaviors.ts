import type { Actor } from "@halvane/shared/model/actors";

type PartyBehavior = Actor["partyBehavior"];

export const PARTY_BEHAVIOR_CHOICES: readonly (readonly [PartyBehavior, string])[] = [
  ["aggressive", "Aggressive"],
  ["balanced", "Balanced"],
  ["defensive", "Defensive"],
  ["healer", "Healer"],
  ["support", "Support"],
  ["ranged", "Ranged"],
  ["manual", "Manual only"],
];

/** What an actor without AI rules does while the player controls another party member. */
export const PARTY_BEHAVIOR_DESCRIPTIONS: Readonly<Record<PartyBehavior, string>> = {
  aggressive: "Engages the nearest enemy with basic attacks.",
  balanced: "Attacks when enemies are close, otherwise follows the leader.",
  defensive: "Guards and only attacks adjacent enemies.",
  healer: "Heals the most-injured ally below half HP, otherwise follows the leader.",
  support: "Stays close to the party and uses non-attack skills.",
  ranged: "Keeps distance from enemies and uses projectile attacks.",
  manual: "No AI — the actor only follows the leader.",
};
