import { ownValue } from "@halvane/shared/model/own-value";
import { isQuickUsable } from "@halvane/shared/rules/item-use";
import { HOTBAR_SIZE } from "../core/action-slots";
import { t } from "../core/runtime-text";
import { nameOf } from "./actors";
import type { GameScene } from "./game-scene";
import { useItemOn } from "./item-use";
import { createFollowers, rebuildPlayer } from "./spawning";

export function assignHotbarSlot(scene: GameScene, index: number, itemId: string | null): void {
  if (index < 0 || index >= HOTBAR_SIZE) return;
  scene.state.hotbarItemIds[index] = itemId;
  scene.dependencies.onStateChanged(scene.state);
}

/** Hands the controls to the next member of the party, who goes on where the last one stood. */
export function switchCharacter(scene: GameScene): void {
  const { world, state, records, bundle, battle } = scene;
  const { partyActorIds } = state;
  const { characterSwitching } = bundle.manifest.settings.gameplay;
  if (!characterSwitching || partyActorIds.length < 2 || !world.player) return;
  const next = (partyActorIds.indexOf(world.controlledActorId) + 1) % partyActorIds.length;
  const actor = records.actors.get(partyActorIds[next]!);
  if (!actor) return;
  state.controlledActorId = actor.id;
  world.controlledActorId = actor.id;
  rebuildPlayer(scene);
  battle.changeLeader();
  createFollowers(scene);
  scene.ui.showToast(
    t("game.party.nowControlling", "Now controlling {name}.", { name: nameOf(scene, actor) }),
    "success",
  );
}

export function useHotbarSlot(scene: GameScene, index: number): void {
  const itemId = scene.state.hotbarItemIds[index] ?? carriedForQuickUse(scene)[index];
  if (itemId) useItemOn(scene, itemId);
}

/** What empty slots are filled with, in the order of the database. */
function carriedForQuickUse({ state, bundle }: GameScene): string[] {
  return bundle.database.items
    .filter((item) => isQuickUsable(item) && (ownValue(state.inventory, item.id) ?? 0) > 0)
    .map(({ id }) => id);
}
