/*
 * Checks the text helpers of the menu screens by their exact English output. The cases share no
 * state, and those that need game data build a new small project and override only the fields
 * under test.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { describeItem } from "./inventory-screen";
import { nextPartyMember } from "./party-switcher";
import { describeSkill } from "./skills-screen";
import { formatDelta } from "./stat-changes";
import { formatPlayTime, formatTimestamp } from "./times";

// The order comes from the formatter, not the object: attack is printed first although it is given
// second. 1.5 HP is rounded to 2, while 0.05 keeps its decimals.
it.each([
  [{}, ""],
  [{ criticalChance: 0.05, attack: 3 }, "+3 ATK, +0.05 CRT"],
  [{ defense: -2, maxHp: 1.5 }, "+2 HP, -2 DEF"],
])("formats the stat changes %j as %j", (delta, text) => {
  expect(formatDelta(delta)).toBe(text);
});

it("describes a skill's cost, cooldown and range", () => {
  const [skill] = createSmallProject().database.skills;
  // Both values are halfway cases that round up: 1250 ms is 1.25 s, and the range is 27.5.
  expect(describeSkill({ ...skill!, resourceCost: 0, cooldownMs: 1250, range: 27.5 })).toBe(
    "no cost · 1.3s cooldown · range 28",
  );
  expect(describeSkill({ ...skill!, resourceCost: 4, cooldownMs: 0, range: 9 })).toBe(
    "4 MP · no cooldown · range 9",
  );
});

it("shows a keepsake's description, and why a potion can't be used now", () => {
  const { actors, items } = createSmallProject().database;
  const { name, stats } = actors[0]!;
  const potion = { ...items.find(({ id }) => id === "item-potion")!, description: "Heals." };
  // With HP and MP at their maximum, the potion has nothing to recover.
  const healthy = { name, stats, hp: stats.maxHp, mp: stats.maxMp, statusEffectIds: [] };
  expect(describeItem({ ...potion, hpRecovery: 0 }, healthy, false)).toBe("Heals.");
  expect(describeItem(potion, healthy, false)).toBe("Potion would have no effect right now.");
});

// Leftover seconds are dropped: 3661 is 3600 + 60 + 1.
it.each([
  [59, "0m"],
  [3661, "1h 1m"],
])("formats %d seconds of play time as %s", (seconds, text) => {
  expect(formatPlayTime(seconds)).toBe(text);
});

it("shows an invalid time unchanged", () => {
  expect(formatTimestamp("yesterday")).toBe("yesterday");
});

it("switches to the next party member, wrapping around", () => {
  const party = [{ id: "a" }, { id: "b" }, { id: "c" }];
  expect([nextPartyMember(party, "a", -1), nextPartyMember(party, "c", 1)]).toEqual(["c", "a"]);
  // An empty party has nobody to switch to, so the given id comes back.
  expect(nextPartyMember([], "a", 1)).toBe("a");
});
