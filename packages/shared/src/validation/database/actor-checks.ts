import type { Actor } from "../../model/actors";
import { STAT_BOUNDS, STAT_KEYS } from "../../model/stats";
import { itemFitsSlot } from "../../rules/equipment";
import { maximumLevel, statsAtLevel } from "../../rules/levels";
import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";

export function* checkActors(project: CheckedProject): Issues {
  for (const actor of project.database.actors) {
    const location = `Actor: ${actor.name}`;
    const { assets } = project.records;
    yield* checkAssetReference(assets, actor.spriteAssetId, location, "Actor sprite");
    yield* checkAssetReference(assets, actor.portraitAssetId, location, "Actor portrait");
    yield* checkAssetReference(assets, actor.shadowAssetId, location, "Actor shadow");
    yield* checkSkills(actor, location, project);
    yield* checkEquipment(actor, location, project);
    yield* checkStats(actor, location);
  }
}

function* checkSkills(actor: Actor, location: string, { records }: CheckedProject): Issues {
  for (const skillId of actor.skillIds) {
    if (records.skills.has(skillId)) continue;
    yield error(
      `actor-skill:${actor.id}:${skillId}`,
      location,
      `Skill "${skillId}" does not exist.`,
      "Remove the reference or create the skill.",
    );
  }
  if (actor.maximumLevel < actor.startingLevel) {
    const levels = `Maximum level ${actor.maximumLevel} is below the starting level ${actor.startingLevel}`;
    yield warning(
      `actor-level-range:${actor.id}`,
      location,
      `${levels}, so this actor can never gain a level.`,
      "Raise the maximum level or lower the starting level.",
    );
  }
  for (const { skillId, level } of actor.learnedSkills) {
    if (!records.skills.has(skillId)) {
      yield error(
        `actor-learned-skill:${actor.id}:${skillId}`,
        location,
        `Learned skill "${skillId}" does not exist.`,
        "Remove the row or create the skill.",
      );
    }
    if (level > maximumLevel(actor)) {
      const above = `above this actor's maximum of ${actor.maximumLevel}`;
      yield warning(
        `actor-learned-skill-level:${actor.id}:${skillId}`,
        location,
        `"${skillId}" is learned at level ${level}, ${above}, so it is never learned.`,
        "Lower the learn level or raise the maximum level.",
      );
    }
  }
}

function* checkEquipment(actor: Actor, location: string, { records }: CheckedProject): Issues {
  for (const [slotId, itemId] of Object.entries(actor.startingEquipment)) {
    if (!itemId) continue;
    const slot = records.equipSlots.get(slotId);
    const item = records.items.get(itemId);
    if (!slot) {
      yield error(
        `actor-equipment-slot:${actor.id}:${slotId}`,
        location,
        `Starting equipment names slot "${slotId}", which this project does not define.`,
        "Move the item to an existing slot.",
      );
    } else if (!item) {
      yield error(
        `actor-equipment-item:${actor.id}:${itemId}`,
        location,
        `Starting equipment item "${itemId}" does not exist.`,
        "Clear the slot or create the item.",
      );
    } else if (!itemFitsSlot(item, slot)) {
      yield error(
        `actor-equipment-fit:${actor.id}:${slotId}`,
        location,
        `"${item.name}" cannot be worn in the ${slot.name} slot.`,
        `Choose a ${slot.acceptedItemCategories.join(" or ")} item, or change the item's equip slot.`,
      );
    }
  }
}

function* checkStats(actor: Actor, location: string): Issues {
  const stats = statsAtLevel(actor, maximumLevel(actor));
  for (const stat of STAT_KEYS) {
    const ceiling = STAT_BOUNDS[stat].maximum;
    if (stats[stat] < ceiling) continue;
    yield warning(
      `actor-stat-overflow:${actor.id}:${stat}`,
      location,
      `${stat} reaches its maximum of ${ceiling} before level ${actor.maximumLevel}, so growth stops having an effect.`,
      "Lower the growth for this stat or lower the maximum level.",
    );
  }
}
