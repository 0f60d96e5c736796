import { ownValue } from "@halvane/shared/model/own-value";
import type { ActionSlot } from "@halvane/shared/rules/equipment";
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

/** A slot without a skill picks one by itself. */
export function assignActionSkill(
  scene: GameScene,
  actorId: string,
  slot: ActionSlot,
  skillId?: string,
): void {
  const { state } = scene;
  const bound = { ...ownValue(state.actorActionSkills, actorId) };
  if (skillId) bound[slot] = skillId;
  else delete bound[slot];
  state.actorActionSkills[actorId] = bound;
  scene.dependencies.onStateChanged(state);
}

// Party switching, items and equipment do nothing yet.

export function switchCharacter(_scene: GameScene): void {}

export function useItemOn(_scene: GameScene, _itemId: string, _actorId?: string): boolean {
  return false;
}

export function useHotbarSlot(_scene: GameScene, _index: number): void {}

export function equipItem(_scene: GameScene, _actorId: string, _slotId: string, _itemId?: string): void {}
