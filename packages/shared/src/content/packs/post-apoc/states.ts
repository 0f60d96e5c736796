/*
 * Defines the pack's status effects, each from an id, a name, a description and the numbers behind
 * it.
 */
import type { StatusEffect } from "../../../model/status-effects";
import { state } from "./records";

/**
 * The descriptions restate the numbers in words, so change both together: a `defenseMultiplier` of
 * 1.4 is "up by two fifths", and a maximum of two stacks is "twice that". One stack of blighted
 * that lasts its full 12 seconds costs 3 × 12 = 36 HP, as does one of bleeding with 4 × 9. Only
 * these two set `persistAfterBattle`.
 */
export const POST_APOC_STATES: StatusEffect[] = [
  state(
    "blighted",
    "Blighted",
    "The growth has got under the skin. Loses 3 HP a second, and it can take hold three times over.",
    { durationMs: 12000, maximumStacks: 3, damagePerSecond: 3, persistAfterBattle: true },
  ),
  state("bleeding", "Bleeding", "An open wound. Loses 4 HP a second, twice that when cut again.", {
    durationMs: 9000,
    maximumStacks: 2,
    damagePerSecond: 4,
    persistAfterBattle: true,
  }),
  state("burning", "Burning", "On fire. Loses 5 HP a second, twice that in a second fire.", {
    durationMs: 5000,
    maximumStacks: 2,
    damagePerSecond: 5,
  }),
  state("chilled", "Chilled", "Stiff with cold. Walks at little more than half speed.", {
    durationMs: 6000,
    movementMultiplier: 0.6,
  }),
  state("dug-in", "Dug In", "Feet set, back to something solid. Defense up by two fifths.", {
    durationMs: 20000,
    defenseMultiplier: 1.4,
  }),
  state("spent", "Spent", "Arms like wet rope. Strikes nearly a third weaker and guards worse.", {
    durationMs: 15000,
    attackMultiplier: 0.7,
    defenseMultiplier: 0.8,
  }),
  state("exposed", "Exposed", "Standing badly, and somebody noticed. Defense down by two fifths.", {
    durationMs: 12000,
    defenseMultiplier: 0.6,
  }),
  state("shocked", "Shocked", "Every muscle locked. Hardly walks, and hits without weight.", {
    durationMs: 3000,
    attackMultiplier: 0.6,
    movementMultiplier: 0.3,
  }),
];
