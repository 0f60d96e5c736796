/*
 * Checks which items fit which slots, how worn items change an actor's stats, and which skills
 * they grant. The items are variations of the sample project's sword, so fields that a test
 * doesn't override keep the sword's values.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { Item } from "../model/items";
import { DEFAULT_EQUIP_SLOTS } from "../model/manifest";
import {
  effectiveStats,
  equipmentActionSkillId,
  equipmentActionSkillIds,
  equippedItems,
  itemsForSlot,
  statsDelta,
} from "./equipment";

const { actors, items } = createSmallProject().database;
const mira = actors[0]!;
const sword = items.find((item) => item.id === "item-sword")!;
const itemWith = (fields: Partial<Item>): Item => ({ ...sword, ...fields });

it("offers an item with an equip slot only in that slot, and other items wherever their category fits", () => {
  const shield = itemWith({ id: "shield", category: "armor", equipSlotId: "slot-offhand" });
  const ring = itemWith({ id: "ring", category: "armor", equipSlotId: undefined });
  const offered = DEFAULT_EQUIP_SLOTS.map((slot) =>
    itemsForSlot([shield, ring], slot).map((item) => item.id),
  );
  // The shield appears in its own slot alone, though its category would fit others. The ring goes
  // by category, so just the weapon slot refuses it.
  expect(offered).toEqual([[], ["shield", "ring"], ["ring"], ["ring"], ["ring"]]);
});

it("returns known items in known slots, in slot order", () => {
  // Lists the accessory before the weapon to show that slot order decides. "cape" is no known slot
  // and "x" no known item.
  const loadout = {
    "slot-accessory": "item-charm",
    cape: "item-charm",
    "slot-weapon": "item-sword",
    "slot-head": "x",
  };
  const worn = equippedItems(DEFAULT_EQUIP_SLOTS, loadout, items);
  expect(worn.map((item) => item.id)).toEqual(["item-sword", "item-charm"]);
  // Even an empty loadout inherits a property with this name, which must not count as a worn item.
  const oddSlot = { ...DEFAULT_EQUIP_SLOTS[0]!, id: "constructor" };
  expect(equippedItems([oddSlot], {}, items)).toEqual([]);
});

it("clamps stats once, after adding everything up", () => {
  // Attack is 12 - 20 + 15 = 7. Clamping after each item would instead leave a critical chance of
  // 0.5, since the curse's loss would stop at 0 before the blessing is added.
  const curse = itemWith({ statModifiers: { criticalChance: -1, attack: -20, movementSpeed: 0.5 } });
  const blessing = itemWith({ statModifiers: { criticalChance: 0.5, attack: 15, movementSpeed: 0.25 } });
  const stats = effectiveStats(mira, 1, [curse, blessing]);
  expect(stats).toMatchObject({ criticalChance: 0, attack: 7, movementSpeed: 96.75 });
});

it("returns only the stats that new equipment changes", () => {
  // Leaving out `next` empties the weapon slot.
  const change = (next?: string, worn = {}) =>
    statsDelta(mira, 1, DEFAULT_EQUIP_SLOTS, worn, items, "slot-weapon", next).delta;
  expect(change("item-sword")).toEqual({ attack: 5 });
  expect(change("item-sword", { "slot-weapon": "item-sword" })).toEqual({});
  expect(change(undefined, { "slot-weapon": "item-sword" })).toEqual({ attack: -5 });
});

it("grants the skills of worn items", () => {
  // The explicit `undefined` removes the melee skill inherited from the sword, so a melee lookup
  // must pass over the bow.
  const bow = itemWith({ meleeSkillId: undefined, rangedSkillId: "shoot" });
  expect(equipmentActionSkillIds([sword, bow, sword])).toEqual(["skill-slash", "shoot"]);
  expect(equipmentActionSkillId([bow, sword], "melee")).toBe("skill-slash");
  expect(equipmentActionSkillId([sword], "ranged")).toBeUndefined();
});
