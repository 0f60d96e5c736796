import { ownValue } from "@halvane/shared/model/own-value";
import { isQuickUsable } from "@halvane/shared/rules/item-use";
import { HOTBAR_SIZE } from "../core/action-slots";
import { t } from "../core/runtime-text";
import { nameOf } from "./actors";
import type { GameScene } from "./game-scene";
import { useItemOn } from "./item-use";
import { createFollowers, rebuildPlayer } from "./spawning";
import { vitalsOf } from "./vitals";

export function assignHotbarSlot(scene: GameScene, index: number, itemId: string | null): void {
  if (index < 0 || index >= HOTBAR_SIZE) return;
  scene.state.hotbarItemIds[index] = itemId;
  scene.dependencies.onStateChanged(scene.state);
}

/** Hands the controls to the next member of the party who still stands; he goes on where the last one stood. */
export function switchCharacter(scene: GameScene): void {
  const { world, state, records, bundle, battle } = scene;
  const { partyActorIds } = state;
  if (!bundle.manifest.settings.gameplay.characterSwitching || !world.player) return;
  const following = partyActorIds.indexOf(world.controlledActorId) + 1;
  const actor = [...partyActorIds.slice(following), ...partyActorIds.slice(0, following)]
    .flatMap((actorId) => records.actors.get(actorId) ?? [])
    .find((member) => member.id !== world.controlledActorId && vitalsOf(scene, member).hp > 0);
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
