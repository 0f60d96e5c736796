import { skillFitsAction } from "../../combat/action-skills";
import type { Item } from "../../model/items";
import { isEquippable } from "../../rules/equipment";
import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";

export function* checkItems(project: CheckedProject): Issues {
  for (const item of project.database.items) {
    const location = `Item: ${item.name}`;
    yield* checkActionSkills(item, project);
    yield* checkAssetReference(project.records.assets, item.iconAssetId, location, "Item icon");
    for (const statusId of [...item.statusEffectIds, ...item.curesStatusEffectIds]) {
      if (project.records.statusEffects.has(statusId)) continue;
      yield error(
        `item-status:${item.id}:${statusId}`,
        location,
        `Status effect "${statusId}" does not exist.`,
        "Remove the reference or create the status effect.",
      );
    }
    yield* checkEquipSlot(item, location, project);
  }
}

function* checkActionSkills(item: Item, { database }: CheckedProject): Issues {
  const location = `Items / ${item.name}`;
  for (const slot of ["melee", "ranged"] as const) {
    const skillId = slot === "melee" ? item.meleeSkillId : item.rangedSkillId;
    if (!skillId) continue;
    const skill = database.skills.find((candidate) => candidate.id === skillId);
    if (!skill) {
      yield error(
        `equipment-skill:${item.id}:${slot}`,
        location,
        `Equipment action "${skillId}" does not exist.`,
        "Choose an existing skill in Items & Equipment.",
      );
    } else if (!skillFitsAction(skill, slot)) {
      yield error(
        `equipment-action-kind:${item.id}:${slot}`,
        location,
        `${skill.name} is incompatible with the ${slot} action slot.`,
        "Use a directional projectile for ranged, or a contact action for melee.",
      );
    }
  }
}

function* checkEquipSlot(item: Item, location: string, { records }: CheckedProject): Issues {
  const { id, category, equipSlotId } = item;
  if (!equipSlotId) {
    if (!isEquippable(item)) return;
    yield error(
      `item-equip-slot-missing:${id}`,
      location,
      `${category === "weapon" ? "Weapons" : "Armor"} must name the equip slot they occupy.`,
      "Choose an equip slot on the item, or change its category.",
    );
    return;
  }
  const slot = records.equipSlots.get(equipSlotId);
  if (!slot) {
    yield error(
      `item-equip-slot-unknown:${id}`,
      location,
      `Equip slot "${equipSlotId}" is not defined by this project.`,
      "Choose another slot.",
    );
  } else if (!(slot.acceptedItemCategories as readonly string[]).includes(category)) {
    yield warning(
      `item-equip-slot-category:${id}`,
      location,
      `The ${slot.name} slot does not accept ${category} items, so pickers will not offer this one.`,
      "Change the item's category, or choose another slot.",
    );
  }
}
