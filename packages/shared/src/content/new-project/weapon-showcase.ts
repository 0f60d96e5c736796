/*
 * Adds practice weapons to a project bundle, changing the bundle in place. One table row describes
 * a weapon family, and from it come a skill and an item that are linked by ids built from the same
 * preset. The installer first checks that the bundle has what the weapons need, then adds the
 * missing records, and last turns an event on the village map into the rack that gives the items
 * away. Running it again adds no second copy, because existing ids are skipped and the rack's
 * commands are replaced.
 */
import type { ProjectBundle } from "../../model/bundle";
import type { EventCommand } from "../../model/commands";
import { SAMPLE_HERO_NAME } from "../../model/engine";
import { type Item, ItemSchema } from "../../model/items";
import type { Skill } from "../../model/skills";
import { applySkillPreset, type SkillPreset } from "../../rules/skill-presets";

/**
 * One row feeds both the skill and the weapon, which share the description and the icon.
 */
interface WeaponFamily {
  readonly preset: SkillPreset;
  readonly skillName: string;
  readonly weaponName: string;
  readonly description: string;
  /**
   * The asset id without its prefix: "weapon-bow" is looked up as "asset-icon-weapon-bow".
   */
  readonly icon: string;
  /**
   * Its presence makes the weapon a ranged one. A family whose projectile is missing from the
   * bundle is left out.
   */
  readonly projectileAssetId?: string;
}

const FAMILIES: readonly WeaponFamily[] = [
  {
    preset: "greatsword",
    skillName: "Greatsword sweep",
    weaponName: "Greatsword",
    description: "A slow, wide cut that hits everyone in front of you.",
    icon: "weapon-greatsword",
  },
  {
    preset: "spear",
    skillName: "Spear thrust",
    weaponName: "Spear",
    description: "A narrow thrust with a long reach.",
    icon: "weapon-spear",
  },
  {
    preset: "dagger",
    skillName: "Dagger cut",
    weaponName: "Dagger",
    description: "Fast cuts at close range.",
    icon: "weapon-dagger",
  },
  {
    preset: "hammer",
    skillName: "Hammer smash",
    weaponName: "Hammer",
    description: "A slow, heavy blow that throws enemies back.",
    icon: "weapon-repair-hammer",
  },
  {
    preset: "bow",
    skillName: "Longbow shot",
    weaponName: "Longbow",
    description: "Shoots an arrow far ahead, until it hits something.",
    icon: "weapon-bow",
    projectileAssetId: "asset-projectile-arrow",
  },
  {
    preset: "spell",
    skillName: "Arcane bolt",
    weaponName: "Arcane staff",
    description: "Shoots a magic bolt straight ahead for 6 MP.",
    icon: "weapon-staff",
    projectileAssetId: "asset-projectile-magic-bolt",
  },
];

/**
 * The weapon refers to its skill by this id, so both have to come from the same preset: "bow"
 * gives "skill-verdant-bow" and "item-verdant-bow".
 */
const skillId = ({ preset }: WeaponFamily) => `skill-verdant-${preset}`;
const itemId = ({ preset }: WeaponFamily) => `item-verdant-${preset}`;

/**
 * The later entries win: the preset is applied to the base skill first, then the family's own id,
 * name and description replace those of the base.
 */
function trainingSkill(base: Skill, family: WeaponFamily, icon: { iconAssetId?: string }): Skill {
  const { preset, skillName, description, projectileAssetId } = family;
  return {
    ...applySkillPreset(base, preset, projectileAssetId),
    id: skillId(family),
    name: skillName,
    description,
    ...icon,
    // Long weapons use the hit boxes of their animations.
    ...((preset === "spear" || preset === "greatsword") && { contactGeometry: "animation" as const }),
  };
}

function trainingWeapon(family: WeaponFamily, icon: { iconAssetId?: string }): Item {
  const { preset, weaponName, description, projectileAssetId } = family;
  // The computed key fills one of two attack slots: the bow sets rangedSkillId, the dagger
  // meleeSkillId.
  return ItemSchema.parse({
    id: itemId(family),
    name: weaponName,
    description,
    ...icon,
    category: "weapon",
    equipSlotId: "slot-weapon",
    [projectileAssetId ? "rangedSkillId" : "meleeSkillId"]: skillId(family),
    price: 0,
    maximumStack: 1,
    sellable: false,
    consumable: false,
    hpRecovery: 0,
    mpRecovery: 0,
    tags: ["renaissance", "training", preset],
  });
}

const rackSays = (text: string): EventCommand => ({ type: "showText", speaker: "Practice rack", text });

/**
 * The choice gives one of each item in the set, then explains the keys. Declining runs no
 * commands.
 */
const rackCommands = (practiceSet: readonly string[]): EventCommand[] => [
  rackSays(
    `Take the practice weapons, then choose Equip in the pause menu. ${SAMPLE_HERO_NAME} fights with the greatsword, the spear, the bow and the staff, Lyra with the dagger, and Rosa with the hammer.`,
  ),
  {
    type: "showChoices",
    prompt: "Prepare for practice?",
    choices: [
      {
        text: "Take the practice weapon set",
        commands: [
          ...practiceSet.map((id): EventCommand => ({ type: "giveItem", itemId: id, amount: 1 })),
          rackSays(
            "Space attacks up close, and Q from afar. Both use the weapon that you have equipped, unless you have chosen another attack for them in Skills.",
          ),
        ],
      },
      { text: "Keep exploring", commands: [] },
    ],
  },
];

/** Adds a training skill and a weapon of each type, and a rack in the village that hands them out. */
export function installWeaponShowcase(bundle: ProjectBundle): void {
  const { skills, items } = bundle.database;
  // All training skills start as copies of this one. Without the sword slash, the first skill that
  // has no projectile takes its place.
  const base =
    skills.find(({ id }) => id === "skill-sword-slash") ?? skills.find((skill) => !skill.projectileAssetId);
  // Leaves before anything has changed, so a bundle without a base skill or without these
  // animations stays as it was.
  if (!base || !bundle.animations.some(({ ownerId }) => ownerId === "tobble")) return;

  const assetIds = new Set(bundle.assets.map(({ id }) => id));
  // The rack uses this filtered list too. Without the arrow asset, there is no bow skill, no bow
  // and no attempt to give one.
  const families = FAMILIES.filter(
    ({ projectileAssetId }) => !projectileAssetId || assetIds.has(projectileAssetId),
  );
  for (const family of families) {
    const iconAssetId = `asset-icon-${family.icon}`;
    // An empty object, not an undefined id, because an undefined value would overwrite the icon
    // when it is spread into the skill.
    const icon = assetIds.has(iconAssetId) ? { iconAssetId } : {};
    // Skill and item are checked separately, so a bundle that has one of them gets just the other.
    // Existing records aren't updated.
    if (!skills.some(({ id }) => id === skillId(family))) skills.push(trainingSkill(base, family, icon));
    if (!items.some(({ id }) => id === itemId(family))) items.push(trainingWeapon(family, icon));
  }

  const villageSword = items.find(({ id }) => id === "item-village-sword");
  if (villageSword) villageSword.meleeSkillId = "skill-sword-slash";
  const forgeHammer = items.find(({ id }) => id === "item-forge-hammer");
  // Has to match the id that skillId builds for the "hammer" preset. That family has no
  // projectile, so it is never filtered out.
  if (forgeHammer) forgeHammer.meleeSkillId = "skill-verdant-hammer";

  const village = bundle.maps.find(({ id }) => id === "map-village");
  const rack = village?.events.find(({ id }) => id === "prop-village-dummy");
  const page = rack?.pages[0];
  // Without the rack, the skills and items added above still stay in the bundle.
  if (!rack || !page) return;
  rack.name = "Weapon practice rack";
  // Replaces all commands of the first page. Any further pages keep theirs.
  page.commands = rackCommands(families.map(itemId));
}
