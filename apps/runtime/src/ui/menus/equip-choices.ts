import { itemAnimationCompatible } from "@halvane/shared/combat/action-skills";
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Item } from "@halvane/shared/model/items";
import type { EquipSlot } from "@halvane/shared/model/manifest";
import { ownValue } from "@halvane/shared/model/own-value";
import { STAT_KEYS } from "@halvane/shared/model/stats";
import {
  cameWith,
  equipmentActionSkillIds,
  equippedItems,
  itemFitsSlot,
  type Loadout,
  type StatsComparison,
  statsDelta,
} from "@halvane/shared/rules/equipment";
import { t } from "../../core/runtime-text";
import { formatDelta } from "./stat-changes";

/** A member of the party before the wardrobe. */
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

/** What the item would do for the wearer; without an item, what the empty slot would. */
export function statChange(
  { bundle, actor, level, worn }: Wearer,
  slot: EquipSlot,
  itemId?: string,
): StatChange {
  const { equipSlots } = bundle.manifest.settings;
  return statsDelta(actor, level, equipSlots, worn, bundle.database.items, slot.id, itemId).delta;
}

/** In words: the numbers that change, else the blows and shots that the item brings. */
export function describeEffect({ bundle }: Wearer, item: Item, change: StatChange): string {
  const skillIds = equipmentActionSkillIds([item]);
  const skills = bundle.database.skills.filter(({ id }) => skillIds.includes(id)).map(({ name }) => name);
  return formatDelta(change) || skills.join(", ") || t("menu.equip.noStatChange", "no stat change");
}

/** What the wearer came with, and whatever he has on or the party carries, as far as he is drawn with it. */
export function wearableItems(wearer: Wearer, slot: EquipSlot): Item[] {
  const { bundle, actor, inventory } = wearer;
  const wornId = wornItem(wearer, slot)?.id;
  const isAtHand = ({ id }: Item) => id === wornId || (ownValue(inventory, id) ?? 0) > 0;
  return bundle.database.items.filter(
    (item) =>
      cameWith(actor, slot, item) ||
      (itemFitsSlot(item, slot) && isAtHand(item) && itemAnimationCompatible(item, actor, bundle)),
  );
}

/** The item with the greatest gain over what is worn; none when nothing gains. */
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
