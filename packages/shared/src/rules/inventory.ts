import { ownValue } from "../model/own-value";

/** Removes up to `amount` of an item from the inventory. At 0, the item's entry is deleted. */
export function removeFromInventory(inventory: Record<string, number>, itemId: string, amount: number): void {
  const left = (ownValue(inventory, itemId) ?? 0) - amount;
  if (left > 0) inventory[itemId] = left;
  else delete inventory[itemId];
}
