/*
 * Checks the numeric rules of a battle: HP, status effects, damage, the cost of skills, the clock
 * and the rewards. The helpers build skills, effects and fighters from the small project's data
 * and override only what a test is about. Combatants change in place, so each test creates the
 * fighters that it hurts. Times and random draws are passed in as plain values, which makes every
 * result exact.
 */
import { describe, expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { Skill } from "../model/skills";
import type { StatusEffect } from "../model/status-effects";
import { applyDamage, applyHealing, type Combatant, clampStat, createCombatant } from "./combatants";
import { dealDamage, effectivenessOf, elementColor } from "./damage";
import { CombatSimulation, collectRewards } from "./simulation";
import { activateSkill } from "./skill-activation";
import {
  applySkillStatuses,
  applyStatusEffect,
  combatStats,
  createCombatStatus,
  isHarmfulStatus,
} from "./statuses";

const { actors, skills, statusEffects, enemies } = createSmallProject().database;
const slash = skills.find((skill) => skill.id === "skill-slash")!;
const poison = statusEffects[0]!;
const skillWith = (fields: Partial<Skill>): Skill => ({ ...slash, ...fields });
/**
 * The movement multiplier is neutral unless a test sets it. Otherwise an effect could count as
 * harmful, or change the stats, for a reason that the test doesn't mention.
 */
const statusWith = (fields: Partial<StatusEffect>): StatusEffect => ({
  ...poison,
  movementMultiplier: 1,
  ...fields,
});

/**
 * The team follows from the id: anything that starts with "enemy" is an enemy. The given fields
 * come last and can override this too.
 */
function fighter(id: string, fields: Partial<Combatant> = {}): Combatant {
  const team = id.startsWith("enemy") ? "enemy" : "party";
  return { ...createCombatant(id, id, team, actors[0]!.stats), ...fields };
}

// The chance of 0.3 becomes 0 because combat stats are rounded to whole numbers before they are
// limited.
it.each([
  ["movementSpeed", 140.6, 141],
  ["criticalChance", 0.3, 0],
  ["attack", -4, 0],
] as const)("rounds and clamps %s in combat", (stat, value, expected) => {
  expect(clampStat(stat, value)).toBe(expected);
});

it("removes and restores whole HP, within the limits", () => {
  const target = fighter("hero", { hp: 5, invulnerableUntilMs: 100 });
  // Protection until 100 still holds at 99 and has ended at 100. A negative amount doesn't heal.
  // Of 7.9, the fraction is dropped, and only the 5 HP that were left count as lost.
  expect(applyDamage(target, 3, 99)).toBe(0);
  expect(applyDamage(target, -3, 100)).toBe(0);
  expect(applyDamage(target, 7.9, 100)).toBe(5);
  // The array is evaluated in order, and healing a defeated fighter restores nothing.
  expect([target.hp, target.alive, applyHealing(target, 30)]).toEqual([0, false, 0]);
  expect(applyHealing(fighter("hero", { hp: 90 }), 30)).toBe(10);
});

describe("statuses", () => {
  it("stack up to their maximum, and every stack weakens the stats", () => {
    const target = fighter("hero");
    const weakness = statusWith({ attackMultiplier: 0.8 });
    // Only the first application reports a new status. The second and third add stacks, and the
    // fourth finds the maximum of 3 reached.
    const added = [0, 1, 2, 3].map(() => applyStatusEffect(target, weakness));
    expect(added).toEqual([true, false, false, false]);
    expect(target.statuses[0]).toMatchObject({ stacks: 3, remainingMs: 5000 });
    // Stacks multiply: 1000 × 0.8 × 0.8 × 0.8 = 512. The speed has a neutral multiplier but is
    // still rounded from 92.5 to 93, since other stats changed.
    expect(
      combatStats({ ...target.stats, attack: 1000, movementSpeed: 92.5 }, target.statuses),
    ).toMatchObject({
      attack: 512,
      movementSpeed: 93,
    });
  });

  it("leave the stats alone if they cancel out", () => {
    const { stats } = fighter("hero");
    const statuses = [2, 0.5].map((attackMultiplier) => createCombatStatus(statusWith({ attackMultiplier })));
    // 2 × 0.5 = 1, so the very same object comes back, without a copy and without rounding.
    expect(combatStats(stats, statuses)).toBe(stats);
  });

  it("are harmful if they hurt or weaken", () => {
    expect(isHarmfulStatus(statusWith({ damagePerSecond: 0 }))).toBe(false);
    expect(isHarmfulStatus(statusWith({ damagePerSecond: 0, defenseMultiplier: 0.9 }))).toBe(true);
  });

  it("are returned by a skill only if they are new", () => {
    const target = fighter("hero");
    // An id without a definition is skipped and doesn't stop the effects after it.
    const acid = skillWith({ statusEffectIds: ["unknown", poison.id] });
    expect(applySkillStatuses(target, acid, [poison])).toEqual([poison]);
    expect(applySkillStatuses(target, acid, [poison])).toEqual([]);
  });
});

describe("damage", () => {
  const stats = { ...actors[0]!.stats, attack: 12, defense: 8, criticalDamage: 1.5, criticalChance: 0.5 };
  const hero = fighter("hero", { stats });
  const blow = skillWith({ element: "fire", basePower: 10, attackScaling: 1.5, defenseScaling: 0.5 });

  // The raw damage is 10 + 12 × 1.5 - 8 × 0.5 = 24. A draw of 0.4 is below the chance of 0.5, so
  // the hit is critical: 24 × 1.5 = 36, times 1.3 is 46.8, cut to 46. A draw of exactly 0.5 isn't
  // critical and gives 31.
  it.each([
    [0.4, 1.3, 46, "weak"],
    [0.5, 1.3, 31, "weak"],
    [0.5, 0, 0, "immune"],
    [0.5, 0.75, 18, "resist"],
  ])("with a roll of %d and a rate of %d is %d, %s", (draw, fire, amount, effectiveness) => {
    const slime = fighter("enemy", { stats, elementRates: { fire } });
    const result = dealDamage(hero, slime, blow, 0, () => draw);
    expect(result).toMatchObject({ amount, effectiveness, defeated: false });
    expect(slime.hp).toBe(100 - amount);
  });

  it("is at least 1, and needs no roll for a skill without critical hits", () => {
    const feeble = skillWith({ basePower: -900, canCritical: false });
    // Throws if it is called. A draw that isn't needed would shift the sequence of a seeded random
    // source.
    const neverDrawn = () => {
      throw new Error("drawn");
    };
    const result = dealDamage(hero, fighter("enemy", { hp: 1 }), feeble, 0, neverDrawn);
    expect(result).toMatchObject({ amount: 1, critical: false, defeated: true });
  });

  it("describes a rate in words and returns an element's color", () => {
    expect([1.25, 1, 0.76, -1].map(effectivenessOf)).toEqual(["weak", "normal", "normal", "immune"]);
    // An unknown key, even one that every object inherits, gets the physical color. An empty list
    // leaves only the built-in color, which is the same.
    expect([elementColor("fire"), elementColor("constructor"), elementColor("x", [])]).toEqual([
      "#f07a3c",
      "#d8d3c6",
      "#d8d3c6",
    ]);
  });
});

it("charges MP for a skill only if it can be used", () => {
  const hero = { name: "hero", alive: true, mp: 5, cooldowns: {} };
  const bolt = skillWith({ name: "Bolt", resourceCost: 5, cooldownMs: 100 });
  activateSkill(hero, bolt, 0);
  expect(hero.mp).toBe(0);
  // At 99 the MP are missing as well, but the cooldown is reported, so it is checked first. At 100
  // it is over and the lack of MP shows.
  expect(() => activateSkill(hero, bolt, 99)).toThrow("Bolt is still on cooldown.");
  expect(() => activateSkill(hero, bolt, 100)).toThrow("hero does not have enough MP.");
  Object.assign(hero, { alive: false, mp: 5 });
  expect(() => activateSkill(hero, bolt, 100)).toThrow("hero cannot act while defeated.");
  // The refused attempt must not have taken the cost.
  expect(hero.mp).toBe(5);
});

describe("a battle", () => {
  const battle = (heroFields: Partial<Combatant> = {}, slimeFields: Partial<Combatant> = {}) =>
    new CombatSimulation([fighter("hero", heroFields), fighter("enemy", slimeFields)]);

  // In a step of 16 ms, 7 damage per second is only 0.112 HP. Fractions have to be carried over,
  // or short steps would do no damage at all.
  it.each([16, 33, 1000])("deals the same damage per second in steps of %d ms", (stepMs) => {
    const burning = createCombatStatus(statusWith({ damagePerSecond: 7, durationMs: 60_000 }));
    const fight = battle({ statuses: [burning] });
    // The last step is shortened to end at exactly 3000 ms, because neither 16 nor 33 divides it.
    while (fight.timeMs < 3000) fight.update(Math.min(stepMs, 3000 - fight.timeMs));
    expect(fight.combatants[0]!.hp).toBe(100 - 21);
  });

  it("ends status effects, limits the length of a step, and treats a draw as a defeat", () => {
    const fight = battle({ statuses: [createCombatStatus(statusWith({ durationMs: 0 }))] });
    fight.update(5000);
    // A step of 5000 ms moves the clock by only 1000.
    expect([fight.timeMs, fight.combatants[0]!.statuses]).toEqual([1000, []]);
    expect(fight.outcome).toBe("ongoing");
    fight.combatants[1]!.alive = false;
    expect(fight.outcome).toBe("victory");
    fight.combatants[0]!.alive = false;
    expect(fight.outcome).toBe("defeat");
  });

  it("rewards the player for every enemy", () => {
    const [slime] = enemies;
    // The same enemy twice counts twice, and its item is listed twice instead of being merged.
    expect(collectRewards([slime!, slime!])).toEqual({
      experience: 100,
      currency: 24,
      itemIds: ["item-antidote", "item-antidote"],
    });
  });
});
