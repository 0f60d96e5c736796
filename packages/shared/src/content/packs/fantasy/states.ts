/*
 * Defines the conditions that fights can leave on a character, as plain records made with the
 * pack's state builder. Each has a duration, and either damage over time or multipliers in which 1
 * would mean no change.
 */
import type { StatusEffect } from "../../../model/status-effects";
import { state } from "./records";

/**
 * The descriptions repeat the numbers in words, so edit both. One dose of poison costs 2 HP for 10
 * seconds, 20 in total; one fire costs 4 for 4 seconds, 16 in total. Poison alone is set to
 * outlast the battle.
 */
export const FANTASY_STATES: StatusEffect[] = [
  state("poisoned", "Poisoned", "Costs 2 HP a second, and stays in the blood when the fight is over.", {
    durationMs: 10_000,
    damagePerSecond: 2,
    maximumStacks: 3,
    persistAfterBattle: true,
  }),
  state("burning", "Burning", "Costs 4 HP a second, briefly. Two fires burn twice as hot.", {
    durationMs: 4000,
    damagePerSecond: 4,
    maximumStacks: 2,
  }),
  state("chilled", "Chilled", "Frost in the joints. Moves at little more than half speed.", {
    durationMs: 5000,
    movementMultiplier: 0.6,
  }),
  state("blessed", "Blessed", "Armor turns blades better than it should. Defense rises by a third.", {
    durationMs: 20_000,
    defenseMultiplier: 1.35,
  }),
  state(
    "cursed",
    "Cursed",
    "The arm forgets its strength and the shield its place. Attack and defense fall.",
    {
      durationMs: 6000,
      attackMultiplier: 0.85,
      defenseMultiplier: 0.8,
    },
  ),
  state("strengthened", "Strengthened", "Hits a quarter harder.", {
    durationMs: 15_000,
    attackMultiplier: 1.25,
  }),
  state("weakened", "Weakened", "Winded. Hits a quarter less hard.", {
    durationMs: 6000,
    attackMultiplier: 0.75,
  }),
  state("hastened", "Hastened", "Light on the feet. Moves a third faster.", {
    durationMs: 12_000,
    movementMultiplier: 1.35,
  }),
];
