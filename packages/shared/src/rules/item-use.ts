import type { Item } from "../model/items";
import type { Stats } from "../model/stats";
import { isolateBidi } from "../text/isolate-bidi";

type RefusalReason = "not-consumable" | "none-left" | "target-defeated" | "no-effect";

/** The values that an item can change. Status effects are in the order in which they were gained. */
export interface Vitals {
  hp: number;
  mp: number;
  statusEffectIds: string[];
}

export interface ItemUseCheck {
  usable: boolean;
  reason?: RefusalReason;
}

export interface ItemUseResult {
  used: boolean;
  refusedBecause?: RefusalReason;
  /** The change in HP: negative if the item harms. */
  hpRestored: number;
  mpRestored: number;
  statusesApplied: string[];
  statusesCured: string[];
  vitals: Vitals;
}

const QUICK_CATEGORIES: readonly Item["category"][] = ["consumable", "battle", "field"];

export function canUseItem(item: Item, vitals: Vitals, stats: Stats): ItemUseCheck {
  if (!item.consumable) return { usable: false, reason: "not-consumable" };
  if (vitals.hp <= 0) return { usable: false, reason: "target-defeated" };
  const carries = (statusId: string) => vitals.statusEffectIds.includes(statusId);
  const hasEffect =
    (item.hpRecovery > 0 && vitals.hp < stats.maxHp) ||
    (item.mpRecovery > 0 && vitals.mp < stats.maxMp) ||
    item.hpRecovery < 0 ||
    item.mpRecovery < 0 ||
    item.curesStatusEffectIds.some(carries) ||
    item.statusEffectIds.some((statusId) => !carries(statusId));
  return hasEffect ? { usable: true } : { usable: false, reason: "no-effect" };
}

/** Whether the item can ever have an effect. A letter or a keepsake can't. */
export function canHaveEffect(item: Item): boolean {
  const { consumable, hpRecovery, mpRecovery, statusEffectIds, curesStatusEffectIds } = item;
  return (
    consumable &&
    (hpRecovery !== 0 || mpRecovery !== 0 || statusEffectIds.length > 0 || curesStatusEffectIds.length > 0)
  );
}

/** Keys and quest items can't be discarded, because the story may need them. */
export const canDiscard = ({ sellable, category }: Item): boolean =>
  sellable && category !== "key" && category !== "quest";

/** Uses an item on the target. The caller removes the item from the inventory. */
export function useItem(item: Item, vitals: Vitals, stats: Stats, count: number): ItemUseResult {
  if (count <= 0) return refuse("none-left", vitals);
  const { reason } = canUseItem(item, vitals, stats);
  if (reason) return refuse(reason, vitals);

  const hp = Math.min(stats.maxHp, Math.max(0, vitals.hp + item.hpRecovery));
  const mp = Math.min(stats.maxMp, Math.max(0, vitals.mp + item.mpRecovery));
  const statuses = new Set(vitals.statusEffectIds);
  // Cures come first, so that an item which cures and inflicts the same status restarts it.
  const statusesCured = item.curesStatusEffectIds.filter((id) => statuses.delete(id));
  const statusesApplied = [...new Set(item.statusEffectIds)].filter((id) => !statuses.has(id));
  for (const id of statusesApplied) statuses.add(id);
  return {
    used: true,
    hpRestored: hp - vitals.hp,
    mpRestored: mp - vitals.mp,
    statusesApplied,
    statusesCured,
    vitals: { hp, mp, statusEffectIds: [...statuses] },
  };
}

function refuse(reason: RefusalReason, vitals: Vitals): ItemUseResult {
  return {
    used: false,
    refusedBecause: reason,
    hpRestored: 0,
    mpRestored: 0,
    statusesApplied: [],
    statusesCured: [],
    vitals,
  };
}

export function describeRefusal({ name }: Item, reason: RefusalReason): string {
  const item = isolateBidi(name);
  switch (reason) {
    case "not-consumable":
      return `${item} cannot be used.`;
    case "none-left":
      return `No ${item} left.`;
    case "target-defeated":
      return `${item} has no effect on the defeated.`;
    case "no-effect":
      return `${item} would have no effect right now.`;
  }
}

/** Whether the item can be used from the hotbar. */
export function isQuickUsable(item: Item): boolean {
  return item.consumable && QUICK_CATEGORIES.includes(item.category);
}
