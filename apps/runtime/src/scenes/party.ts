import type { Actor } from "@halvane/shared/model/actors";
import { ownValue } from "@halvane/shared/model/own-value";
import { isQuickUsable } from "@halvane/shared/rules/item-use";
import { HOTBAR_SIZE } from "../core/action-slots";
import { t } from "../core/runtime-text";
import { nameOf } from "./actors";
import type { GameScene } from "./game-scene";
import { useItemOn } from "./item-use";
import { bufferPress } from "./press-buffer";
import { createFollowers, rebuildPlayer } from "./spawning";
import { vitalsOf } from "./vitals";

export function assignHotbarSlot(scene: GameScene, index: number, itemId: string | null): void {
  if (index < 0 || index >= HOTBAR_SIZE) return;
  scene.state.hotbarItemIds[index] = itemId;
  scene.dependencies.onStateChanged(scene.state);
}

/** Switches the controlled character for the player, with a cooldown. */
export function switchCharacter(scene: GameScene): void {
  const { characterSwitching, switchingCooldownMs } = scene.bundle.manifest.settings.gameplay;
  if (!characterSwitching || bufferPress(scene, scene.canSwitchAt, "switch")) return;
  const { now } = scene.time;
  if (now < scene.canSwitchAt) return;
  if (switchToNext(scene)) scene.canSwitchAt = now + switchingCooldownMs;
  else reportFallenFollower(scene);
}

/** Says why there is no one to switch to. */
function reportFallenFollower(scene: GameScene): void {
  const [follower] = othersInTurn(scene);
  if (!follower) return;
  scene.ui.showToast(
    t("battle.memberFallen", "{name} has fallen.", { name: nameOf(scene, follower) }),
    "error",
  );
}

/**
 * Switches to another party member if an event has defeated the controlled one. Returns false if no one is standing.
 */
export function replaceFallenLeader(scene: GameScene): boolean {
  const { state, world } = scene;
  return (ownValue(state.actorHp, world.controlledActorId) ?? 1) > 0 || switchToNext(scene);
}

/** Switches to the next standing party member. Returns false if there is none. */
function switchToNext(scene: GameScene): boolean {
  const actor = nextStanding(scene);
  if (!actor || !scene.world.player) return false;
  takeControl(scene, actor);
  scene.ui.showToast(
    t("game.party.nowControlling", "Now controlling {name}.", { name: nameOf(scene, actor) }),
    "success",
  );
  return true;
}

export function nextStanding(scene: GameScene): Actor | undefined {
  return othersInTurn(scene).find((member) => vitalsOf(scene, member).hp > 0);
}

function othersInTurn({ world, state, records }: GameScene): Actor[] {
  const { partyActorIds } = state;
  const following = partyActorIds.indexOf(world.controlledActorId) + 1;
  return [...partyActorIds.slice(following), ...partyActorIds.slice(0, following)]
    .filter((actorId) => actorId !== world.controlledActorId)
    .flatMap((actorId) => records.actors.get(actorId) ?? []);
}

/** Makes an actor the controlled character, at the position of the previous one. */
export function takeControl(scene: GameScene, { id }: Actor): void {
  scene.state.controlledActorId = id;
  scene.world.controlledActorId = id;
  rebuildPlayer(scene);
  scene.battle.changeLeader();
  createFollowers(scene);
}

export function useHotbarSlot(scene: GameScene, index: number): void {
  const itemId = scene.state.hotbarItemIds[index] ?? carriedForQuickUse(scene)[index];
  if (itemId) useItemOn(scene, itemId);
}

/** Default items for empty hotbar slots, in the database's order. */
function carriedForQuickUse({ state, bundle }: GameScene): string[] {
  return bundle.database.items
    .filter((item) => isQuickUsable(item) && (ownValue(state.inventory, item.id) ?? 0) > 0)
    .map(({ id }) => id);
}
