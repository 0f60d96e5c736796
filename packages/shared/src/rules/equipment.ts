import type { Actor } from "../model/actors";
import type { Item } from "../model/items";
import { EQUIPPABLE_ITEM_CATEGORIES, type EquipSlot } from "../model/manifest";
import { ownValue } from "../model/own-value";
import { STAT_KEYS, type StatKey, type Stats } from "../model/stats";
import { clampStat, statsAtLevel } from "./levels";

/** Item ids by equip slot id. A missing or empty entry is an empty slot. */
export type Loadout = Readonly<Record<string, string | undefined>>;

/** The two kinds of attacks that equipment can change. */
export type ActionSlot = "melee" | "ranged";

export interface StatsComparison {
  before: Stats;
  after: Stats;
  /** The changes, in the usual order of the stats. Unchanged stats are missing. */
  delta: Partial<Record<StatKey, number>>;
}

export function isEquippable(item: Item): boolean {
  return (EQUIPPABLE_ITEM_CATEGORIES as readonly string[]).includes(item.category);
}

/** An item with an equip slot of its own fits no other slot. */
export function itemFitsSlot(item: Item, slot: EquipSlot): boolean {
  if (item.equipSlotId) return item.equipSlotId === slot.id;
  return (slot.acceptedItemCategories as readonly string[]).includes(item.category);
}

export function itemsForSlot(items: readonly Item[], slot: EquipSlot): Item[] {
  return items.filter((item) => itemFitsSlot(item, slot));
}

/**
 * Whether the item is part of the actor's starting equipment. Players can always put it back on, even if the
 * inventory has none or the actor has no pictures for it.
 */
export function isStartingItem({ startingEquipment }: Actor, slot: EquipSlot, item: Item): boolean {
  return ownValue(startingEquipment, slot.id) === item.id;
}

/** Returns the worn items in the order of the slots. Unknown slots and items are skipped. */
export function equippedItems(slots: readonly EquipSlot[], loadout: Loadout, items: readonly Item[]): Item[] {
  return slots.flatMap((slot) => {
    const itemId = ownValue(loadout, slot.id);
    const item = itemId ? items.findLast((candidate) => candidate.id === itemId) : undefined;
    return item ? [item] : [];
  });
}

/** The actor's stats with equipment. All bonuses are added before the result is clamped. */
export function effectiveStats(actor: Actor, level: number, equipment: readonly Item[]): Stats {
  const stats = statsAtLevel(actor, level);
  if (equipment.length === 0) return stats;
  for (const stat of STAT_KEYS) {
    const bonus = equipment.reduce((sum, item) => sum + (item.statModifiers[stat] ?? 0), 0);
    stats[stat] = clampStat(stat, stats[stat] + bonus);
  }
  return stats;
}

/** Returns how the stats change when one slot gets a different item or becomes empty. */
export function statsDelta(
  actor: Actor,
  level: number,
  slots: readonly EquipSlot[],
  loadout: Loadout,
  items: readonly Item[],
  slotId: string,
  nextItemId?: string,
): StatsComparison {
  const statsWith = (worn: Loadout) => effectiveStats(actor, level, equippedItems(slots, worn, items));
  const before = statsWith(loadout);
  const after = statsWith({ ...loadout, [slotId]: nextItemId });
  const delta: StatsComparison["delta"] = {};
  for (const stat of STAT_KEYS) {
    if (after[stat] !== before[stat]) delta[stat] = after[stat] - before[stat];
  }
  return { before, after, delta };
}

/** Returns the skills that the items grant, each once. */
export function equipmentActionSkillIds(items: readonly Item[]): string[] {
  const granted = items.flatMap((item) => [item.meleeSkillId, item.rangedSkillId]);
  return [...new Set(granted.filter((id) => id !== undefined))];
}

/** Returns the skill for this kind of attack from the first item that has one. */
export function equipmentActionSkillId(items: readonly Item[], slot: ActionSlot): string | undefined {
  const skillOf = (item: Item) => (slot === "melee" ? item.meleeSkillId : item.rangedSkillId);
  return items.map(skillOf).find((id) => id !== undefined);
}
