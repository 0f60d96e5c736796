/*
 * Defines the pack's status effects, each built by `state` from an id, a name, a text for players
 * and its numbers. Durations are in milliseconds, and a multiplier of 1 would mean no change. The
 * texts repeat the numbers in words, so the two must be edited together.
 */
import type { StatusEffect } from "../../../model/status-effects";
import { state } from "./records";

/**
 * Damage counts per stack: three doses of radiation cost 3 × 3 = 9 HP a second, and two of burning
 * 2 × 5 = 10. A single dose that runs its full 10 seconds costs about 30 HP. Only "irradiated"
 * sets `persistAfterBattle`.
 */
export const SCI_FI_STATES: StatusEffect[] = [
  state(
    "irradiated",
    "Irradiated",
    "An itch under the skin that goes on when the fight is over. Loses 3 HP a second, and up to three doses add up.",
    { durationMs: 10000, maximumStacks: 3, damagePerSecond: 3, persistAfterBattle: true },
  ),
  state(
    "burning",
    "Burning",
    "The suit lining has caught. Loses 5 HP a second, and double if it catches twice.",
    { durationMs: 5000, maximumStacks: 2, damagePerSecond: 5 },
  ),
  state("frostbitten", "Frostbitten", "Ice in every joint. Walks at three fifths of full speed.", {
    durationMs: 6000,
    movementMultiplier: 0.6,
  }),
  state("braced", "Braced", "A field leans against each blow. Defense up by two fifths for twenty seconds.", {
    durationMs: 20000,
    defenseMultiplier: 1.4,
  }),
  state(
    "hypoxia",
    "Short of Air",
    "Too little air to be angry with. Hits almost a third weaker, and defends a fifth worse.",
    { durationMs: 15000, attackMultiplier: 0.7, defenseMultiplier: 0.8 },
  ),
  state("stimmed", "Stimmed", "Quick heart, steady hands. Attack up by two fifths for twenty seconds.", {
    durationMs: 20000,
    attackMultiplier: 1.4,
  }),
  state(
    "exposed",
    "Exposed",
    "One seam has come open, and somebody has seen it. Defense down by two fifths.",
    { durationMs: 12000, defenseMultiplier: 0.6 },
  ),
  state(
    "shocked",
    "Shocked",
    "Muscles and motors lock alike. For three seconds it crawls, and strikes without force.",
    { durationMs: 3000, attackMultiplier: 0.6, movementMultiplier: 0.3 },
  ),
];
