/*
 * Exercises the item rules on records from the small project: which uses are refused and with what
 * sentence, how HP is limited, how cures and inflicted statuses combine, and what may be used
 * quickly or discarded. Each case passes an item, vitals, the first actor's stats and a count to
 * the rules and compares the returned result. Items are copies with some fields replaced, so no
 * case changes the records of another.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { Item } from "../model/items";
import { canDiscard, describeRefusal, isQuickUsable, useItem } from "./item-use";

const { actors, items } = createSmallProject().database;
const stats = actors[0]!.stats;
const itemOf = (id: string, fields: Partial<Item> = {}) => ({
  ...items.find((item) => item.id === id)!,
  ...fields,
});
const potion = itemOf("item-potion");
const antidote = itemOf("item-antidote");
/**
 * The HP must equal the actor's maximum, or the potion would have an effect and its "no-effect"
 * row would fail.
 */
const healthy = { hp: 100, mp: 30, statusEffectIds: [] };

// The first row also fixes the order of the checks: the sword isn't consumable, but a count of 0
// is reported first. Likewise, a target at 0 HP is refused as defeated although the potion could
// raise its HP.
it.each([
  ["none-left", itemOf("item-sword"), healthy, 0, "No Iron Sword left."],
  ["not-consumable", itemOf("item-sword"), healthy, 1, "Iron Sword cannot be used."],
  ["target-defeated", potion, { ...healthy, hp: 0 }, 1, "Potion has no effect on the defeated."],
  ["no-effect", potion, healthy, 1, "Potion would have no effect right now."],
  ["no-effect", antidote, healthy, 1, "Antidote would have no effect right now."],
] as const)('rejects an item with the reason "%s"', (reason, item, vitals, count, sentence) => {
  const target = { ...vitals, statusEffectIds: [] };
  const result = useItem(item, target, stats, count);
  expect(result).toMatchObject({ used: false, refusedBecause: reason, hpRestored: 0 });
  // A refusal returns the caller's own vitals object, so this compares identity, not just
  // contents.
  expect(result.vitals).toBe(target);
  expect(describeRefusal(item, reason)).toBe(sentence);
});

it("restores up to the maximum and harms down to 0", () => {
  expect(useItem(potion, { ...healthy, hp: 80 }, stats, 1)).toMatchObject({ used: true, hpRestored: 20 });
  const poison = itemOf("item-potion", { hpRecovery: -500 });
  // 100 - 500 is raised to 0, and the result reports the real change of -100, not the item's -500.
  expect(useItem(poison, healthy, stats, 1)).toMatchObject({ hpRestored: -100, vitals: { hp: 0 } });
});

it("cures status effects before it inflicts them", () => {
  const tonic = itemOf("item-antidote", {
    curesStatusEffectIds: ["burn", "status-poison"],
    statusEffectIds: ["status-poison", "haste", "slow"],
  });
  // "burn" isn't carried, so it isn't reported as cured. Curing poison leaves only "slow", then
  // poison and "haste" are added behind it. "slow" is already there, so it isn't reported as
  // applied.
  const result = useItem(tonic, { ...healthy, statusEffectIds: ["status-poison", "slow"] }, stats, 1);
  expect(result).toMatchObject({
    statusesCured: ["status-poison"],
    statusesApplied: ["status-poison", "haste"],
  });
  expect(result.vitals.statusEffectIds).toEqual(["slow", "status-poison", "haste"]);
});

it("offers only consumables for quick use", () => {
  expect([potion, itemOf("item-sword"), itemOf("item-charm")].map(isQuickUsable)).toEqual([
    true,
    false,
    false,
  ]);
});

it("doesn't let players discard keys and quest items, even if they are sellable", () => {
  const categories = ["consumable", "key", "quest", "material"] as const;
  const discarded = categories.filter((category) => canDiscard(itemOf("item-potion", { category })));
  expect(discarded).toEqual(["consumable", "material"]);
  expect(canDiscard(itemOf("item-potion", { sellable: false }))).toBe(false);
});
