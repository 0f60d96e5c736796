import type { Actor } from "@halvane/shared/model/actors";
import type { Item } from "@halvane/shared/model/items";
import { ownValue } from "@halvane/shared/model/own-value";
import { removeFromInventory } from "@halvane/shared/rules/inventory";
import { describeRefusal, type ItemUseResult, useItem } from "@halvane/shared/rules/item-use";
import { DEFAULT_SOUNDS } from "../core/default-sounds";
import { type EntitySprite, presentFollowers } from "../core/game-world";
import { t } from "../core/runtime-text";
import { nameOf, setKeyOf, statsOf } from "./actors";
import { showNumber } from "./battle/floating-numbers";
import { showEffect } from "./battle/skill-effects";
import { aboveHead } from "./figures/figure-extras";
import type { GameScene } from "./game-scene";
import { playFirstSfx } from "./sounds";
import { setVitals, vitalsOf } from "./vitals";

const VOLUME = 0.8;
/** Height of the effect: 0 is at the feet, 1 at the head. */
const EFFECT_HEIGHT = 0.5;

const NOT_WHILE = ["walk", "run", "defeat"];

/** Uses an item on an actor, for players and events. Returns false if no item was used up. */
export function useItemOn(scene: GameScene, itemId: string, actorId?: string): boolean {
  const { records, state, world } = scene;
  const item = records.items.get(itemId);
  const actor = records.actors.get(actorId ?? world.controlledActorId);
  if (!item || !actor) return false;
  const carried = ownValue(state.inventory, itemId) ?? 0;
  const result = useItem(item, vitalsOf(scene, actor), statsOf(scene, actor), carried);
  if (!result.used) {
    if (result.refusedBecause) scene.ui.showToast(describeRefusal(item, result.refusedBecause));
    return false;
  }
  removeFromInventory(state.inventory, itemId, 1);
  setVitals(scene, actor, result.vitals);
  presentUse(scene, item, actor, result);
  scene.dependencies.onStateChanged(state);
  return true;
}

function presentUse(scene: GameScene, item: Item, actor: Actor, { hpRestored, mpRestored }: ItemUseResult) {
  const { world } = scene;
  const controlled = actor.id === world.controlledActorId;
  const follower = presentFollowers(world).find(({ actorId }) => actorId === actor.id);
  const sprite = (!controlled && follower?.object) || world.player;
  if (sprite) {
    if (item.useEffectAssetId) {
      showEffect(scene, item.useEffectAssetId, sprite.x, aboveHead(scene, sprite, EFFECT_HEIGHT));
    }
    if (hpRestored !== 0)
      showNumber(scene, sprite, hpRestored > 0 ? "healed" : "harmed", Math.abs(hpRestored));
    if (mpRestored > 0) showNumber(scene, sprite, "refreshed", mpRestored);
    if (item.useAnimationAction && controlled) playGesture(scene, actor, sprite, item.useAnimationAction);
  }
  const own = item.useSoundAssetId ? [item.useSoundAssetId] : [];
  playFirstSfx(scene, [...own, DEFAULT_SOUNDS.healing, DEFAULT_SOUNDS.confirmation], VOLUME);
  scene.ui.showToast(
    t("game.item.used", "{actor} used {item}.", { actor: nameOf(scene, actor), item: item.name }),
    "success",
  );
}

/** Plays the animation of using an item, unless the hero is walking or doing something else. */
function playGesture(scene: GameScene, actor: Actor, player: EntitySprite, action: string): void {
  const { world, time } = scene;
  const { animations, playerSwing, playerCast, guarding, actionLockedUntil, playerDirection } = world;
  if (playerSwing || playerCast || guarding || time.now < actionLockedUntil) return;
  const shown = animations?.currentClipFrame(player)?.clip.action;
  if (shown && NOT_WHILE.includes(shown)) return;
  const setKey = setKeyOf(scene, actor) ?? player.texture.key;
  if (!animations?.clip(setKey, action, playerDirection)) return;
  const clip = animations.play(player, setKey, action, playerDirection, true);
  player.anims.setRepeat(0);
  world.playerGestureClipId = clip?.id;
}
