import type { StatusEffect } from "../../../model/status-effects";
import { state } from "./records";

export const MODERN_STATES: StatusEffect[] = [
  state(
    "bleeding",
    "Bleeding",
    "An open cut. Loses 3 HP a second, and three cuts bleed three times as fast.",
    { durationMs: 12000, maximumStacks: 3, damagePerSecond: 3, persistAfterBattle: true },
  ),
  state(
    "burning",
    "Burning",
    "On fire, and it won't stay in one place. Loses 5 HP a second, twice that when lit again.",
    { durationMs: 5000, maximumStacks: 2, damagePerSecond: 5 },
  ),
  state("chilled", "Chilled", "White to the knees with foam. Gets about at little more than half speed.", {
    durationMs: 6000,
    movementMultiplier: 0.6,
  }),
  state("braced", "Braced", "Something solid on every side. Defense up by two fifths for twenty seconds.", {
    durationMs: 20000,
    defenseMultiplier: 1.4,
  }),
  state("winded", "Winded", "Hands on knees. Attack down by a quarter, defense by a fifth.", {
    durationMs: 12000,
    attackMultiplier: 0.75,
    defenseMultiplier: 0.8,
  }),
  state("wired", "Wired", "Heart going like a train. Attack up by a third for fifteen seconds.", {
    durationMs: 15000,
    attackMultiplier: 1.33,
  }),
  state("rattled", "Rattled", "Has lost count of the exits. Defense down by two fifths.", {
    durationMs: 10000,
    defenseMultiplier: 0.6,
  }),
  state("stunned", "Stunned", "Every muscle is busy. Hardly walks, and hits without weight.", {
    durationMs: 3000,
    attackMultiplier: 0.6,
    movementMultiplier: 0.3,
  }),
];
