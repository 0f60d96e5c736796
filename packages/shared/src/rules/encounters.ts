/*
 * Decides when a random battle starts as the player walks, and which one. Each step looks up the
 * cell's region, narrows the map's encounters to those allowed there, and counts down. When the
 * count runs out, a battle is drawn by weight and a new distance is rolled. The caller keeps the
 * count between steps.
 */
import { mapIndex, NO_REGION } from "../maps/cells";
import type { GameMap, MapEncounter } from "../model/maps";
import type { RandomSource } from "./random";

export interface EncounterStep {
  stepsRemaining: number;
  /** The battle that starts now, if any. */
  triggered?: MapEncounter;
}

/** Rolls the steps until the next random encounter: 0.5 to 1.5 times the average, usually close to it. */
export function rollEncounterSteps(average: number, random: RandomSource = Math.random): number {
  if (average <= 0) return 0;
  const draws = random() + random();
  // The sum of two draws clusters around 1, which favors the average: 30 with draws of 0.5 gives
  // 15 + 15 = 30.
  return Math.max(1, Math.round(average * 0.5 + (average * draws) / 2));
}

export function isEncounterFreeRegion(map: GameMap, regionId: number): boolean {
  return map.encounterFreeRegionIds.includes(regionId);
}

export function regionAt(map: GameMap, x: number, y: number): number {
  return map.regions[mapIndex(map, x, y)] ?? NO_REGION;
}

export function encountersForRegion(map: GameMap, regionId: number): MapEncounter[] {
  if (isEncounterFreeRegion(map, regionId)) return [];
  // An encounter without regions can happen anywhere that isn't encounter-free.
  return map.encounters.filter(({ regionIds }) => regionIds.length === 0 || regionIds.includes(regionId));
}

export function pickEncounter(
  encounters: readonly MapEncounter[],
  random: RandomSource = Math.random,
): MapEncounter | undefined {
  const total = encounters.reduce((sum, encounter) => sum + encounter.weight, 0);
  if (total <= 0) return undefined;
  let remainder = random() * total;
  for (const encounter of encounters) {
    remainder -= encounter.weight;
    if (remainder < 0) return encounter;
  }
  // Reached if rounding leaves the remainder at zero or just above.
  return encounters.at(-1);
}

/** Counts a step onto a cell. Steps where no battle can start don't count. */
export function stepEncounterCounter(
  map: GameMap,
  x: number,
  y: number,
  stepsRemaining: number,
  random: RandomSource = Math.random,
): EncounterStep {
  if (map.encounterSteps <= 0 || map.encounters.length === 0) return { stepsRemaining: 0 };
  const applicable = encountersForRegion(map, regionAt(map, x, y));
  if (applicable.length === 0) return { stepsRemaining };
  // A count of 1 or 0 means the battle is due on this step.
  if (stepsRemaining - 1 > 0) return { stepsRemaining: stepsRemaining - 1 };
  const triggered = pickEncounter(applicable, random);
  const next = rollEncounterSteps(map.encounterSteps, random);
  return triggered ? { stepsRemaining: next, triggered } : { stepsRemaining: next };
}
