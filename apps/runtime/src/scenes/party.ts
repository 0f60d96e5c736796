import { ownValue } from "@halvane/shared/model/own-value";
import { HOTBAR_SIZE } from "../core/action-slots";
import type { GameScene } from "./game-scene";
import { reportQuestEvent } from "./quests";

export function grantItem(scene: GameScene, itemId: string, amount: number): void {
  const { inventory } = scene.state;
  inventory[itemId] = (ownValue(inventory, itemId) ?? 0) + amount;
  reportQuestEvent(scene, { kind: "collect-item", itemId, count: amount });
}

export function assignHotbarSlot(scene: GameScene, index: number, itemId: string | null): void {
  if (index < 0 || index >= HOTBAR_SIZE) return;
  scene.state.hotbarItemIds[index] = itemId;
  scene.dependencies.onStateChanged(scene.state);
}

// Party switching and the hotbar do nothing yet.

export function switchCharacter(_scene: GameScene): void {}

export function useHotbarSlot(_scene: GameScene, _index: number): void {}
