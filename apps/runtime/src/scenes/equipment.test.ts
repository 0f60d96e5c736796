import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { ownValue } from "@halvane/shared/model/own-value";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { bestItem, wearableItems } from "../ui/menus/equip-choices";
import { equipItem } from "./equipment";

/** Mateo has no attack animation for his starting sword, but can still equip it. */
it.each(["actor-tobble", "actor-mateo"])(
  "%s can take off the starting equipment and put it on again",
  async (id) => {
    const bundle = createSampleProjectBundle();
    const { scene, debug } = await startWithoutWindow(bundle);
    if (!scene.state.partyActorIds.includes(id)) debug.recruit([id]);
    const actor = scene.records.actors.get(id)!;
    const { inventory, actorEquipment } = scene.state;
    const bag = { ...inventory };
    const belongings = Object.entries(actor.startingEquipment);
    expect(belongings.length).toBeGreaterThan(0);
    for (const [slotId] of belongings) equipItem(scene, id, slotId);
    expect(ownValue(actorEquipment, id)).toEqual({});
    for (const [slotId, itemId] of belongings) {
      const slot = bundle.manifest.settings.equipSlots.find((candidate) => candidate.id === slotId)!;
      // The starting item is listed once, even if the inventory has another one.
      const wearer = { bundle, actor, level: 1, worn: {}, inventory: { [itemId!]: 1 } };
      expect(wearableItems(wearer, slot).map((item) => item.id)).toEqual([itemId]);
      expect(bestItem({ ...wearer, inventory: {} }, slot)?.id).toBe(itemId);
      equipItem(scene, id, slotId, itemId);
    }
    expect(ownValue(actorEquipment, id)).toEqual(actor.startingEquipment);
    expect(inventory).toEqual(bag);
  },
);
