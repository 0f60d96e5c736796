import { itemAnimationCompatible } from "@halvane/shared/combat/action-skills";
import { ownValue } from "@halvane/shared/model/own-value";
import { type ActionSlot, isStartingItem, itemFitsSlot } from "@halvane/shared/rules/equipment";
import { formatMessage } from "@halvane/shared/text/translation";
import { loadoutOf } from "../core/actor-progress";
import { nameOf } from "./actors";
import type { GameScene } from "./game-scene";
import { clampVitals } from "./vitals";

/** Equips an item, or empties the slot if none is given. Equipped items stay in the inventory. */
export function equipItem(scene: GameScene, actorId: string, slotId: string, itemId?: string): void {
  const { records, bundle, state } = scene;
  const actor = records.actors.get(actorId);
  const slot = bundle.manifest.settings.equipSlots.find(({ id }) => id === slotId);
  const item = itemId ? records.items.get(itemId) : undefined;
  if (!actor || !slot || (itemId && !item)) return;
  const isForeign = item !== undefined && !isStartingItem(actor, slot, item);
  if (isForeign && !itemFitsSlot(item, slot)) return;
  if (isForeign && !itemAnimationCompatible(item, actor, bundle)) {
    scene.ui.showToast(
      formatMessage("{actor} needs a matching weapon animation to use {item}.", {
        actor: nameOf(scene, actor),
        item: item.name,
      }),
      "error",
    );
    return;
  }
  const loadout: Record<string, string> = {};
  for (const [worn, id] of Object.entries(loadoutOf(state, actor))) if (id) loadout[worn] = id;
  if (item) loadout[slotId] = item.id;
  else delete loadout[slotId];
  state.actorEquipment[actor.id] = loadout;
  clampVitals(scene, actor);
  scene.dependencies.onStateChanged(state);
}

/** Assigns a skill to an action key. Without a skill, the game chooses one. */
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
