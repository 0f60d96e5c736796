import { itemAnimationCompatible } from "@halvane/shared/combat/action-skills";
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Item } from "@halvane/shared/model/items";
import type { EquipSlot } from "@halvane/shared/model/manifest";
import { ownValue } from "@halvane/shared/model/own-value";
import { STAT_KEYS } from "@halvane/shared/model/stats";
import {
  equipmentActionSkillIds,
  equippedItems,
  isStartingItem,
  itemFitsSlot,
  type Loadout,
  type StatsComparison,
  statsDelta,
} from "@halvane/shared/rules/equipment";
import { t } from "../../core/runtime-text";
import { formatDelta } from "./stat-changes";

/** A party member whose equipment is shown, with the items to choose from. */
export interface Wearer {
  bundle: ProjectBundle;
  actor: Actor;
  level: number;
  worn: Loadout;
  inventory: Readonly<Record<string, number>>;
}

export type StatChange = StatsComparison["delta"];

export function wornItem({ bundle, worn }: Wearer, slot: EquipSlot): Item | undefined {
  return equippedItems([slot], worn, bundle.database.items)[0];
}

/** Returns how the item would change the wearer's stats. Without an item, returns the change for an empty slot. */
export function statChange(
  { bundle, actor, level, worn }: Wearer,
  slot: EquipSlot,
  itemId?: string,
): StatChange {
  const { equipSlots } = bundle.manifest.settings;
  return statsDelta(actor, level, equipSlots, worn, bundle.database.items, slot.id, itemId).delta;
}

/** Returns the changed stats as text, or else the names of the item's attack skills. */
export function describeEffect({ bundle }: Wearer, item: Item, change: StatChange): string {
  const skillIds = equipmentActionSkillIds([item]);
  const skills = bundle.database.skills.filter(({ id }) => skillIds.includes(id)).map(({ name }) => name);
  return formatDelta(change) || skills.join(", ") || t("menu.equip.noStatChange", "no stat change");
}

/**
 * Returns the items for a slot: the actor's initial equipment, and worn or carried items that fit the actor's
 * animations.
 */
export function wearableItems(wearer: Wearer, slot: EquipSlot): Item[] {
  const { bundle, actor, inventory } = wearer;
  const wornId = wornItem(wearer, slot)?.id;
  const isAtHand = ({ id }: Item) => id === wornId || (ownValue(inventory, id) ?? 0) > 0;
  return bundle.database.items.filter(
    (item) =>
      isStartingItem(actor, slot, item) ||
      (itemFitsSlot(item, slot) && isAtHand(item) && itemAnimationCompatible(item, actor, bundle)),
  );
}

/** Returns the item with the largest gain over the current one, or undefined if none is better. */
export function bestItem(wearer: Wearer, slot: EquipSlot): Item | undefined {
  let best: Item | undefined;
  let highest = 0;
  for (const item of wearableItems(wearer, slot)) {
    const change = statChange(wearer, slot, item.id);
    const gain = STAT_KEYS.reduce((sum, stat) => sum + (change[stat] ?? 0), 0);
    if (gain <= highest) continue;
    best = item;
    highest = gain;
  }
  return best;
}
