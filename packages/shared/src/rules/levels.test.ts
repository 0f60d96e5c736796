/*
 * Checks the level rules with one actor of the small project and with variants of it. The cases go
 * from clamping single stats through the experience curve and its inverse to stats and skills at a
 * level, and end with awards to one actor and to a party. Several expected numbers depend on the
 * fixture's curve and maximum level, so changing that actor changes them too.
 */
import { describe, expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { Actor } from "../model/actors";
import {
  applyExperience,
  clampStat,
  distributeExperience,
  experienceForLevel,
  experienceToNextLevel,
  levelForExperience,
  levelProgress,
  skillsAtLevel,
  statsAtLevel,
} from "./levels";

const [mira] = createSmallProject().database.actors;
const actorWith = (fields: Partial<Actor>): Actor => ({ ...mira!, ...fields });

// The rows cover a rounded stat, an upper bound, a stat that keeps its fraction and a lower bound.
it.each([
  ["attack", 12.5, 13],
  ["criticalChance", 1.7, 1],
  ["movementSpeed", 140.25, 140.25],
  ["maxHp", 0, 1],
] as const)("clamps %s %d to %d", (stat, value, expected) => {
  expect(clampStat(stat, value)).toBe(expected);
});

describe("the experience curve", () => {
  it("returns known totals for each level", () => {
    expect([1, 2, 3, 4, 5, 6, 11].map((level) => experienceForLevel(mira!, level))).toEqual([
      0, 50, 162, 366, 696, 1181, 7035,
    ]);
    // A level is reached at exactly its total: 49 is still level 1, 50 is level 2. Negative totals
    // stay at the starting level.
    expect([-5, 0, 49, 50, 161, 162].map((total) => levelForExperience(mira!, total))).toEqual([
      1, 1, 1, 2, 2, 3,
    ]);
    // Levels beyond the actor's maximum are clamped to it, so both calls give the same total.
    expect(experienceForLevel(mira!, 999)).toBe(experienceForLevel(mira!, 50));
    // Level 2 starts at 50 and level 3 at 162, so 106 is 56 of 112 points into the step.
    expect(levelProgress(mira!, 106)).toBe(0.5);
  });

  it("never falls, whatever its settings", () => {
    // The binary search in levelForExperience relies on totals that never fall. The lowest, middle
    // and highest accelerations are combined with a small base and no extra, which leaves little
    // growth to hide a drop.
    for (const accelerationA of [1, 50, 100]) {
      for (const accelerationB of [1, 50, 100]) {
        const experienceCurve = { base: 1, extra: 0, accelerationA, accelerationB };
        const actor = actorWith({ maximumLevel: 999, experienceCurve });
        for (let level = 2; level <= 999; level += 1) {
          expect(experienceToNextLevel(actor, level - 1)).toBeGreaterThanOrEqual(0);
        }
      }
    }
  });

  it("has no next level for an actor that can't gain levels", () => {
    const curve = { atMinimum: 5, atMaximum: 80, exponent: 1 };
    // The maximum of 3 is below the starting level, so the starting level 10 counts as the maximum
    // and no level can be gained.
    const fixed = actorWith({ startingLevel: 10, maximumLevel: 3, statCurves: { attack: curve } });
    expect([
      experienceForLevel(fixed, 50),
      experienceToNextLevel(fixed, 10),
      levelProgress(fixed, 0),
    ]).toEqual([0, 0, 1]);
    // With no levels between start and maximum, the curve is taken at its end, which avoids
    // dividing 0 by 0.
    expect(statsAtLevel(fixed, 50).attack).toBe(80);
  });
});

it("rounds growth once at the end, and lets a curve replace it", () => {
  const actor = actorWith({
    statGrowth: { attack: 2.5, defense: 1 },
    statCurves: { defense: { atMinimum: 0, atMaximum: 98, exponent: 1 } },
  });
  // Ten levels at 2.5 add exactly 25, whereas rounding at each level would drift. For defense, the
  // curve wins over the growth of 1: 10 of 49 levels times 98 is 20.
  expect(statsAtLevel(actor, 11)).toMatchObject({ attack: mira!.stats.attack + 25, defense: 20 });
});

it("learns skills in the order of their levels, each once", () => {
  const actor = actorWith({
    skillIds: ["a"],
    learnedSkills: [
      { level: 5, skillId: "c" },
      { level: 2, skillId: "b" },
      { level: 3, skillId: "a" },
    ],
  });
  // "a" is both a starting skill and learned at level 3, but keeps its first place and isn't
  // repeated.
  expect(skillsAtLevel(actor, 4)).toEqual(["a", "b"]);
  expect(skillsAtLevel(actor, 5)).toEqual(["a", "b", "c"]);
});

it("reports all levels and skills of a large award, and never removes experience", () => {
  const progress = { level: 1, experience: 0 };
  // 366.9 is rounded down to 366, which is exactly the total for level 4.
  expect(applyExperience(progress, mira!, 366.9)).toMatchObject({
    level: 4,
    levelsGained: 3,
    leveledUp: true,
    learned: ["skill-mend"],
  });
  // This call continues from the progress changed by the one before. The negative amount counts as
  // 0, so the experience stays at 366.
  expect(applyExperience(progress, mira!, -50)).toMatchObject({ leveledUp: false, learned: [] });
  expect(progress).toEqual({ level: 4, experience: 366 });
});

it("gives active members the full experience and the reserve its share", () => {
  const reserve = { actorIds: ["b", "c"], rate: 0.5 };
  // "b" is active and in reserve, and keeps the full award. Half of 99 is 49.5, rounded down to 49
  // for "c".
  expect([...distributeExperience(["a", "b"], 99.9, reserve)]).toEqual([
    ["a", 99],
    ["b", 99],
    ["c", 49],
  ]);
  // A share of 0.99 rounds down to 0, and then the reserve is left out instead of being listed
  // with 0.
  expect([...distributeExperience(["a"], 99, { ...reserve, rate: 0.01 }).keys()]).toEqual(["a"]);
});
