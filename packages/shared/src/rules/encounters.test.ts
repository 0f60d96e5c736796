/*
 * Checks the random encounter rules with fixed draws in place of real randomness: how many steps
 * are rolled, which battle is picked, and which cells count a step.
 */
import { expect, it } from "vitest";
import { createMap } from "../maps/create-map";
import type { GameMap } from "../model/maps";
import { pickEncounter, regionAt, rollEncounterSteps, stepEncounterCounter } from "./encounters";

const encounter = (troopId: string, weight: number, regionIds: number[] = []) => ({
  troopId,
  weight,
  regionIds,
});
/**
 * Hands out the draws in order, so a test also fixes the sequence in which they are used.
 */
const drawsOf =
  (...draws: number[]) =>
  () =>
    draws.shift()!;

/**
 * In the top row, the first cell has encounters, the second is encounter-free and the third has no
 * region. The remaining cells have no entry at all.
 */
const forest: GameMap = {
  ...createMap("Forest", 4, 4),
  encounterSteps: 30,
  encounters: [encounter("wolves", 10, [1]), encounter("bears", 30, [1])],
  encounterFreeRegionIds: [2],
  regions: [1, 2, 0],
};

it.each([
  [30, 0, 15],
  [30, 0.5, 30],
  [30, 0.9999, 45],
  [1, 0, 1],
  [0, 0.5, 0],
])("rolls an average of %d with draws of %d as %d steps", (average, draw, steps) => {
  expect(rollEncounterSteps(average, () => draw)).toBe(steps);
});

it("picks encounters by weight", () => {
  const rows = [encounter("a", 10), encounter("b", 30), encounter("c", 60)];
  // The weights add up to 100. A draw of 0.1 lands exactly on the border at 10 and belongs to "b".
  const picks = [0, 0.05, 0.1, 0.4, 0.9999].map((draw) => pickEncounter(rows, () => draw)?.troopId);
  expect(picks).toEqual(["a", "a", "b", "c", "c"]);
  expect(pickEncounter([])).toBeUndefined();
});

it("counts steps only where a battle can start, then picks a battle and rolls the next number of steps", () => {
  expect(stepEncounterCounter(forest, 0, 0, 5)).toEqual({ stepsRemaining: 4 });
  expect(stepEncounterCounter(forest, 1, 0, 1)).toEqual({ stepsRemaining: 1 });
  expect(stepEncounterCounter(forest, 2, 0, 1)).toEqual({ stepsRemaining: 1 });
  // 0.5 of the total weight 40 is 20, past the 10 of the wolves. The two zeros then roll the
  // shortest distance, 15.
  expect(stepEncounterCounter(forest, 0, 0, 1, drawsOf(0.5, 0, 0))).toEqual({
    stepsRemaining: 15,
    triggered: forest.encounters[1],
  });
  expect(stepEncounterCounter({ ...forest, encounterSteps: 0 }, 0, 0, 9)).toEqual({ stepsRemaining: 0 });
  expect(regionAt(forest, 3, 3)).toBe(0);
});
