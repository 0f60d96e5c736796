/*
 * Turns a hit into lost HP and into the words and colors that describe it. `dealDamage` takes both
 * fighters' stats with their status effects, adds up the raw damage, scales it by the defender's
 * elemental rate and hands it to `applyDamage`, which has the last word on how much HP is lost.
 * The rate also decides the effectiveness, whose label is looked up separately.
 */
import { DEFAULT_ELEMENTS, type ElementDefinition, type ElementRates } from "../model/elements";
import { ownValue } from "../model/own-value";
import type { Skill } from "../model/skills";
import type { RandomSource } from "../rules/random";
import { applyDamage, type Combatant } from "./combatants";
import { combatStats } from "./statuses";

export type Effectiveness = "immune" | "weak" | "resist" | "normal";

/**
 * The outcome of one hit, after the defender has been changed.
 */
export interface DamageResult {
  /** The lost HP. */
  amount: number;
  critical: boolean;
  defeated: boolean;
  effectiveness: Effectiveness;
}

const PLAIN_ELEMENT_COLOR = "#d8d3c6";

const EFFECTIVENESS_LABELS: Record<Effectiveness, string | undefined> = {
  weak: "Weak!",
  resist: "Resist",
  immune: "Immune",
  normal: undefined,
};

/**
 * Calculates and applies the damage of a hit. A hit deals at least one point, unless the defender is immune to its
 * element or invulnerable at this time.
 */
export function dealDamage(
  attacker: Combatant,
  defender: Combatant,
  skill: Skill,
  nowMs: number,
  random: RandomSource,
): DamageResult {
  const attack = combatStats(attacker.stats, attacker.statuses);
  const defense = combatStats(defender.stats, defender.statuses);
  // The order matters: a skill that can't be critical uses up no random number.
  const critical = skill.canCritical && random() < attack.criticalChance;
  const raw = skill.basePower + attack.attack * skill.attackScaling - defense.defense * skill.defenseScaling;
  // The minimum of 1 applies before the element, so a strong defense can't turn damage into
  // healing.
  const base = Math.max(1, Math.floor(raw * (critical ? attack.criticalDamage : 1)));
  const rate = elementRate(defender.elementRates, skill.element);
  // Rounding down could give 0 again, for example 1 × 0.5, so the minimum is repeated. Only a rate
  // of 0 skips it.
  const worth = rate <= 0 ? 0 : Math.max(1, Math.floor(base * rate));
  const amount = applyDamage(defender, worth, nowMs);
  // `amount` can be less than calculated if little HP was left, or 0 for an invulnerable defender.
  // The effectiveness comes from the rate and stays the same.
  return { amount, critical, defeated: !defender.alive, effectiveness: effectivenessOf(rate) };
}

/**
 * A missing or non-finite rate counts as 1, and a negative one as 0, so an element never heals.
 */
export function elementRate(rates: ElementRates | undefined, element: string): number {
  const rate = rates && ownValue(rates, element);
  return rate !== undefined && Number.isFinite(rate) ? Math.max(0, rate) : 1;
}

/**
 * Both borders are inclusive: 1.25 is already weak and 0.75 already resists.
 */
export function effectivenessOf(rate: number): Effectiveness {
  if (rate <= 0) return "immune";
  if (rate >= 1.25) return "weak";
  return rate <= 0.75 ? "resist" : "normal";
}

/** The word shown above the damage. Undefined for a normal hit. */
export function effectivenessLabel(effectiveness: Effectiveness): string | undefined {
  return EFFECTIVENESS_LABELS[effectiveness];
}

export function elementColor(
  element: string,
  elements: readonly ElementDefinition[] = DEFAULT_ELEMENTS,
): string {
  // An unknown element looks like a physical one. The constant is used only if the list lacks that
  // too.
  const colorOf = (key: string) => elements.find((definition) => definition.key === key)?.color;
  return colorOf(element) ?? colorOf("physical") ?? PLAIN_ELEMENT_COLOR;
}
