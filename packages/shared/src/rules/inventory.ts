import { ownValue } from "../model/own-value";

/** Takes so many of an item out of the bag, or all that are left. An item that is gone has no entry. */
export function takeItem(inventory: Record<string, number>, itemId: string, amount: number): void {
  const left = (ownValue(inventory, itemId) ?? 0) - amount;
  if (left > 0) inventory[itemId] = left;
  else delete inventory[itemId];
}
