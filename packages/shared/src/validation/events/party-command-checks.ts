import type { CommandOfType } from "../../model/commands";
import { itemFitsSlot } from "../../rules/equipment";
import { error, warning } from "../issue";
import type { CommandPlace, MaybeIssue } from "./command-place";

export function checkUseItem({ itemId, actorId }: CommandOfType<"useItem">, at: CommandPlace): MaybeIssue {
  const { items, actors } = at.project.records;
  if (!items.get(itemId)?.consumable) {
    return warning(
      `event-use-item:${at.scope}:${itemId}`,
      at.location,
      `"${itemId}" is not consumable, so Use Item does nothing.`,
      "Mark the item consumable, or use a different command.",
    );
  }
  if (!actorId || actors.has(actorId)) return undefined;
  return error(
    `event-use-item-actor:${at.scope}:${actorId}`,
    at.location,
    `Use Item targets actor "${actorId}", which does not exist.`,
    "Choose an existing actor or target the party leader.",
  );
}

export function checkRemoval(actorId: string, at: CommandPlace): MaybeIssue {
  if (actorId !== at.project.manifest.settings.startingActorId) return undefined;
  return warning(
    `event-remove-starting-actor:${at.scope}`,
    at.location,
    "This removes the starting actor, which the runtime refuses when they are the last party member.",
    "Add another party member first, or remove a different actor.",
  );
}

export function checkActorGraphic(
  command: CommandOfType<"changeActorGraphic">,
  at: CommandPlace,
): MaybeIssue {
  const { assets } = at.project.records;
  const graphics = [command.spriteAssetId, command.portraitAssetId];
  if (graphics.every((assetId) => !assetId || assets.has(assetId))) return undefined;
  return error(
    `event-actor-graphic:${at.scope}:${command.actorId}`,
    at.location,
    "This command sets an actor graphic to an asset that does not exist.",
    "Choose an existing sprite or portrait asset.",
  );
}

export function checkEquipment(
  { slotId, itemId }: CommandOfType<"changeEquipment">,
  at: CommandPlace,
): MaybeIssue {
  const slot = at.project.records.equipSlots.get(slotId);
  if (!slot) {
    return error(
      `event-equip-slot:${at.scope}:${slotId}`,
      at.location,
      `Equipment slot "${slotId}" does not exist.`,
      "Choose a slot the project defines.",
    );
  }
  if (!itemId) return undefined;
  const item = at.project.records.items.get(itemId);
  if (!item) {
    return error(
      `event-equip-item:${at.scope}:${itemId}`,
      at.location,
      `Item "${itemId}" does not exist.`,
      "Choose an existing item, or leave it empty to unequip.",
    );
  }
  if (itemFitsSlot(item, slot)) return undefined;
  return error(
    `event-equip-fit:${at.scope}:${itemId}`,
    at.location,
    `"${itemId}" cannot go in the "${slotId}" slot.`,
    "Choose an item that fits the slot, or change the slot.",
  );
}
